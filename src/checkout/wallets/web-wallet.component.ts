import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  output,
} from '@angular/core';
import { TemplateService } from '../../api/scripts/template.service';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { DigitalWallet } from '../../core/payment/digital-wallet';
import { translate } from '../../core/texts/translate';
import { ToastService } from '../../shared/toasts/toast.service';
import type { OloPayMethod } from '../payment/card/olo-pay-fields';
import { displayItems, toCents, WalletPayment } from './wallet-payment';

const logger = new LoggerService('WebWalletComponent');

/** What Olo's web library offers, as far as we use it. */
interface OloPay {
  DigitalWallet: new (environment: 'production' | 'development') => {
    canMakePayment?: { applePay?: boolean } | null;
    initialize(options: object): Promise<void>;
    mountButton(pay: (method?: OloPayMethod) => void): void;
    completePaymentEvent(): void;
  };
}

/** The button of the browser's own wallet; the library hides it where there is none. */
@Component({
  selector: 'app-web-wallet',
  template: `<div data-olo-pay-payment-button></div>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WebWalletComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);
  private readonly toasts = inject(ToastService);

  readonly basket = input.required<Basket>();
  readonly paid = output<WalletPayment>();

  /** Equal as long as the sheet would show the same. */
  private readonly bill = computed(
    () => ({ total: toCents(this.basket().total), displayItems: displayItems(this.basket()) }),
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );

  constructor() {
    effect((onCleanup) => {
      const { total, displayItems } = this.bill();
      const options = {
        options: {
          country: 'US',
          currency: 'usd',
          total: { label: translate('Common.Labels.Total'), amount: total },
          displayItems,
          requestPayerName: true,
          requestPayerEmail: false,
          disableWallets: ['link', 'browserCard'],
        },
        style: { type: 'buy', theme: 'dark', height: '56.13px', borderRadius: '30px' },
      };
      let isCurrent = true;
      onCleanup(() => (isCurrent = false));
      this.draw(options, () => isCurrent).catch((failure) => logger.error('no wallet: ', failure));
    });
  }

  private async draw(options: object, isCurrent: () => boolean): Promise<void> {
    if (!(await this.templateService.loadScript(this.environment.oloPayJs)) || !isCurrent()) return;
    const { OloPay } = window as unknown as { OloPay: OloPay };
    const { production } = this.environment;
    const wallet = new OloPay.DigitalWallet(production ? 'production' : 'development');
    await wallet.initialize(options);
    if (!isCurrent()) return;
    wallet.mountButton((method) => {
      wallet.completePaymentEvent();
      if (!method) return;
      if (!isCurrent()) {
        // The sheet was opened before the bag has changed, and shows another sum.
        this.toasts.presentFailure(translate('Order.Checkout.total_changed'));
        return;
      }
      const { brand, last4, exp_year, exp_month } = method.card;
      this.paid.emit({
        wallet: wallet.canMakePayment?.applePay ? DigitalWallet.ApplePay : DigitalWallet.GooglePay,
        card: {
          token: method.id,
          cardtype: brand,
          cardlastfour: last4,
          expiryyear: exp_year,
          expirymonth: exp_month,
          zip: method.billing_details?.address?.postal_code,
        },
      });
    });
  }
}
