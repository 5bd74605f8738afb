import { ChangeDetectionStrategy, Component, computed, effect, inject, input } from '@angular/core';
import { TemplateService } from '../../api/scripts/template.service';
import type { Basket } from '../../core/basket/basket';
import { changedTerms } from '../../core/basket/agreed-terms';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { DigitalWallet } from '../../core/payment/digital-wallet';
import { translate } from '../../core/texts/translate';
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

  readonly basket = input.required<Basket>();
  /** Takes what the guest agrees to. The page can be gone by then. */
  readonly pay = input.required<(payment: WalletPayment) => void>();

  /** Asking for a bag again changes nothing: its button stays where the guest is about to tap it. */
  private readonly read = computed(this.basket, { equal: readsLike });

  constructor() {
    effect((onCleanup) => {
      const basket = this.read();
      let isCurrent = true;
      onCleanup(() => (isCurrent = false));
      this.draw(basket, () => isCurrent).catch((failure) => logger.error('no wallet: ', failure));
    });
  }

  /** A button for each state of the bag: its sheet shows no other. */
  private async draw(basket: Basket, isCurrent: () => boolean): Promise<void> {
    if (!(await this.templateService.loadScript(this.environment.oloPayJs)) || !isCurrent()) return;
    const { OloPay } = window as unknown as { OloPay: OloPay };
    const { production } = this.environment;
    const wallet = new OloPay.DigitalWallet(production ? 'production' : 'development');
    await wallet.initialize(sheetFor(basket));
    if (!isCurrent()) return;
    wallet.mountButton((method) => {
      wallet.completePaymentEvent();
      if (!method) return;
      const { brand, last4, exp_year, exp_month } = method.card;
      this.pay()({
        basket,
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

function readsLike(one: Basket, other: Basket): boolean {
  const [shown, next] = [one, other].map((basket) => JSON.stringify(sheetFor(basket)));
  return one.id === other.id && shown === next && !changedTerms(one, other);
}

function sheetFor(basket: Basket) {
  return {
    options: {
      country: 'US',
      currency: 'usd',
      total: { label: translate('Common.Labels.Total'), amount: toCents(basket.total) },
      displayItems: displayItems(basket),
      requestPayerName: true,
      requestPayerEmail: false,
      disableWallets: ['link', 'browserCard'],
    },
    style: { type: 'buy', theme: 'dark', height: '56.13px', borderRadius: '30px' },
  };
}
