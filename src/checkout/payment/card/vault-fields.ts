import { inject, Injectable } from '@angular/core';
import { OloOrderingService } from '../../../api/ordering/olo-ordering.service';
import { ENVIRONMENT } from '../../../core/config/environment';
import { translate } from '../../../core/texts/translate';
import { withTimeout } from '../../../core/with-timeout';
import { PaymentScripts } from '../../../shared/payment/payment-scripts';
import type { CollectedPayment } from '../payment-form';
import { CardErrors, CardFields, CardPlaces } from './card-fields';

interface Validation {
  hasErrors: boolean;
  fields: Partial<Record<'cardNumber' | 'cvv', { valid: boolean }>>;
}

declare const Inline: {
  initTokenize(merchantId: string, fields: object): void;
  on(event: 'ready', handler: () => void): void;
  on(event: 'validate', handler: (validation: Validation) => void): void;
  on(event: 'success', handler: (success: { transactionId?: string }) => void): void;
  setStyle(field: string, css: string): void;
  setPlaceholder(field: string, text: string): void;
  submit(): void;
};

/** Card fields of the vault, which stores the card and returns tokens. */
@Injectable()
export class VaultFields implements CardFields {
  private readonly environment = inject(ENVIRONMENT);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly scripts = inject(PaymentScripts);

  readonly label = 'Payment-PCI';

  load(): Promise<void> {
    return this.scripts.load('PCI_PROXY');
  }

  async draw({ number, cvv }: CardPlaces): Promise<void> {
    Inline.initTokenize(this.environment.pciProxyMerchantId, {
      cardNumber: { placeholderElementId: number.id, inputType: 'tel' },
      cvv: { placeholderElementId: cvv.id, inputType: 'tel' },
    });
    await new Promise<void>((resolve) => Inline.on('ready', resolve));
    const placeholders = {
      cardNumber: translate('Common.Labels.card_number'),
      cvv: translate('Common.Labels.Payment.cvv'),
    };
    for (const [field, text] of Object.entries(placeholders)) {
      Inline.setStyle(
        field,
        'color: rgb(83, 78, 76); font: 1rem sans-serif; height: 100vh; outline: 0; padding: 0;',
      );
      Inline.setStyle(`${field}::placeholder`, 'color: rgb(89, 89, 89);');
      Inline.setPlaceholder(field, text);
    }
  }

  async collectCard(): Promise<CollectedPayment | { errors: CardErrors }> {
    const response = await withTimeout(30, this.tokenize());
    if (typeof response !== 'string') return { errors: response };
    const tokens = await this.oloOrderingService.getTokenizedTransaction(response);
    const token = tokens.find(({ transactionId }) => transactionId === response);
    if (!token) throw new Error('The vault returned no token for the card');
    return { account: { cardnumber: token.aliasCC, cvv: token.aliasCVV } };
  }

  /** Returns the id of the stored card, or what is wrong with it. */
  private tokenize(): Promise<string | CardErrors> {
    return new Promise((resolve) => {
      Inline.on('validate', ({ hasErrors, fields }) => {
        if (!hasErrors) return;
        resolve({
          ...(fields.cardNumber?.valid === false && { number: 'Error.card.number_invalid' }),
          ...(fields.cvv?.valid === false && { cvv: 'Error.invalid_cvv' }),
        });
      });
      Inline.on('success', ({ transactionId }) => transactionId && resolve(transactionId));
      Inline.submit();
    });
  }
}
