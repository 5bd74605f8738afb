import { Component, computed, effect, inject, input, signal } from '@angular/core';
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

/** The button of the browser's wallet. The library hides it if there is no wallet. */
@Component({
  selector: 'app-web-wallet',
  template: `<div data-olo-pay-payment-button></div>`,
})
export class WebWalletComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);

  readonly basket = input.required<Basket>();
  /** Called when the guest has confirmed. The page may be closed by then. */
  readonly pay = input.required<(payment: WalletPayment) => void>();

  /** Whether the browser has a wallet. False until the library has loaded. */
  readonly hasWallet = signal(false);

  /** Only changes with the bag's content, so a refresh doesn't redraw the button under a tap. */
  private readonly shownBasket = computed(this.basket, { equal: looksSame });

  constructor() {
    effect((onCleanup) => {
      const basket = this.shownBasket();
      let isCurrent = true;
      onCleanup(() => (isCurrent = false));
      this.draw(basket, () => isCurrent).catch((failure) => logger.error('no wallet: ', failure));
    });
  }

  /** Draws a new button for each change, because its sheet can't be updated. */
  private async draw(basket: Basket, isCurrent: () => boolean): Promise<void> {
    if (!(await this.templateService.loadScript(this.environment.oloPayJs)) || !isCurrent()) return;
    const { OloPay } = window as unknown as { OloPay: OloPay };
    const { production } = this.environment;
    const wallet = new OloPay.DigitalWallet(production ? 'production' : 'development');
    await wallet.initialize(sheetFor(basket));
    if (!isCurrent()) return;
    this.hasWallet.set(!!wallet.canMakePayment);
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

function looksSame(one: Basket, other: Basket): boolean {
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
