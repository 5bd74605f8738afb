import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../../core/config/environment';
import { translate } from '../../../core/texts/translate';
import { withTimeout } from '../../../core/with-timeout';
import { PaymentScripts } from '../../../shared/payment/payment-scripts';
import type { CollectedPayment } from '../payment-form';
import { findCardErrors } from './card-errors';
import { CardErrors, CardFields } from './card-fields';

interface CardElements {
  create(options: object): Promise<void>;
  createPaymentMethod(): Promise<{ paymentMethod?: OloPayMethod; error?: { message?: string } }>;
}

/** Olo Pay's token and details of a card. */
export interface OloPayMethod {
  id: string;
  card: { brand: string; last4: string; exp_month: number; exp_year: number };
  billing_details?: { address?: { postal_code?: string | null } | null };
}

declare const OloPay: { CardElements: new (env: string) => CardElements };

/** Olo Pay's card fields, which include the expiration date. */
@Injectable()
export class OloPayFields implements CardFields {
  private readonly environment = inject(ENVIRONMENT);
  private readonly scripts = inject(PaymentScripts);
  private elements?: CardElements;

  readonly label = 'OloPay';

  load(): Promise<void> {
    return this.scripts.load('OLO_PAY');
  }

  async draw(): Promise<void> {
    const elements = new OloPay.CardElements(this.environment.olopayEnv);
    await elements.create({
      cardElementOptions: { style: { base: { fontSize: '16px', color: '#534e4c' } } },
      placeholders: {
        number: translate('Common.Labels.card_number'),
        expiry: translate('Common.Labels.exp_date'),
        cvv: translate('Common.Labels.Payment.cvv'),
      },
    });
    this.elements = elements;
  }

  async collectCard(): Promise<CollectedPayment | { errors: CardErrors }> {
    if (!this.elements) throw new Error('The card fields have not loaded yet');
    const { paymentMethod, error } = await withTimeout(30, this.elements.createPaymentMethod());
    if (!paymentMethod) {
      const message = error?.message ?? 'Error.card.number_invalid';
      return { errors: findCardErrors(message) ?? { number: message } };
    }
    const { id, card } = paymentMethod;
    return {
      account: {
        billingmethod: 'creditcardtoken',
        token: id,
        cardtype: card.brand,
        cardlastfour: card.last4,
        expirymonth: String(card.exp_month),
        expiryyear: String(card.exp_year),
      },
    };
  }
}
