/*
 * Shows the button of the phone's wallet and turns a tap into a payment. On iOS the template
 * brings its own button, otherwise Google's script draws one after the first render, and both lead
 * to `buy`. It opens the sheet under a busy screen, then waits for the guest's answer without one.
 * The chosen card goes to `pay` together with the bag for which the sheet was opened.
 */
import { afterNextRender, Component, ElementRef, inject, input, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { TemplateService } from '../../api/scripts/template.service';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { NativeDevice } from '../../core/device/native-device';
import { LoggerService } from '../../core/logger/logger.service';
import { DigitalWallet } from '../../core/payment/digital-wallet';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ToastService } from '../../shared/toasts/toast.service';
import type { WalletCard } from './olo-pay-sdk';
import { PhoneWalletService } from './phone-wallet.service';
import type { WalletPayment } from './wallet-payment';

const logger = new LoggerService('PhoneWalletComponent');

/** Milliseconds until the busy screen ends. The wallet's sheet covers the page by then. */
const SHEET_OPENING_TIME = 2000;

/** The wallet's sheet, and the bag that it shows. */
interface Sheet {
  basket: Basket;
  /**
   * Stays a promise inside this object. If `open` returned it directly, the async function would
   * wait for it, and the busy screen would last until the guest answers.
   */
  answer: Promise<{ paymentMethod?: WalletCard } | undefined>;
}

/** Google's script, as far as we use it. */
interface GooglePay {
  payments: {
    api: {
      PaymentsClient: new (options: { environment: string }) => {
        createButton(options: object): HTMLElement;
      };
    };
  };
}

/** The button of the phone's wallet: Apple Pay or Google Pay. */
@Component({
  selector: 'app-phone-wallet',
  template: `
    @if (isApple) {
      <button
        type="button"
        class="apple-pay"
        [attr.aria-label]="'Order.Checkout.buy_with_apple_pay' | translate"
        (click)="buy()"
      ></button>
    } @else {
      <div #googlePayButtonContainer></div>
    }
  `,
  styles: `
    .apple-pay {
      width: 100%;
      height: 56px;
      border-radius: 30px;
      appearance: -apple-pay-button;
      -apple-pay-button-style: black;
      -apple-pay-button-type: buy;
    }
  `,
  imports: [TranslatePipe],
})
export class PhoneWalletComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly router = inject(Router);
  private readonly store = inject(StoreHandle);
  private readonly templateService = inject(TemplateService);
  private readonly phoneWallet = inject(PhoneWalletService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly toasts = inject(ToastService);
  protected readonly isApple = inject(NativeDevice).platformName === 'ios';
  /**
   * Undefined on iOS, where the template has no container.
   */
  private readonly buttonContainer = viewChild<ElementRef<HTMLElement>>('googlePayButtonContainer');

  readonly basket = input.required<Basket>();
  /** Called when the guest has confirmed. The page may be closed by then. */
  readonly pay = input.required<(payment: WalletPayment) => void>();

  constructor() {
    // The container for Google's button exists only after the template has been rendered.
    afterNextRender(() => {
      if (this.isApple) return;
      this.drawGooglePay().catch((failure) => logger.error('no Google Pay: ', failure));
    });
  }

  protected async buy(): Promise<void> {
    // Ignore a double tap.
    if (this.store.getValue().localAppState.loading) return;
    try {
      const sheet = await this.busyScreen.showDuring(() => this.open());
      const response = await sheet?.answer;
      // Without a sheet the guest has left the page, and without a payment method the guest has
      // closed the sheet. Both end quietly, with neither a payment nor an error message.
      if (sheet && response?.paymentMethod) {
        this.pay()(this.paymentOf(sheet.basket, response.paymentMethod));
      }
    } catch (failure) {
      logger.error('the wallet did not open: ', failure);
      this.toasts.presentFailure(translate('Error.not_loaded'));
    }
  }

  /** Opens no sheet if a link from outside has led to another page meanwhile. */
  private async open(): Promise<Sheet | undefined> {
    // Remembered before the first wait, to notice below whether the guest has moved on while the
    // wallet got ready.
    const { url } = this.router;
    const { OloPaySDK } = await import('./olo-pay-sdk');
    await this.phoneWallet.prepare(OloPaySDK);
    if (this.router.url !== url) return undefined;
    // Read after the waits, so the sheet shows the latest total. The same object is returned with
    // the answer, so a change of the input under the open sheet doesn't alter what the guest
    // agreed to.
    const basket = this.basket();
    const response = OloPaySDK.getDigitalWalletPaymentMethod({ amount: basket.total });
    const covers = new Promise((resolve) => setTimeout(resolve, SHEET_OPENING_TIME));
    // Ends with whatever comes first: the guest's answer, a failure or the 2000 milliseconds. A
    // failure after that still reaches `buy`, which awaits `answer`.
    await Promise.race([response, covers]);
    return { basket, answer: response };
  }

  private paymentOf(basket: Basket, card: WalletCard): WalletPayment {
    const { id, cardType, last4, expYear, expMonth, postalCode } = card;
    return {
      basket,
      wallet: this.isApple ? DigitalWallet.ApplePay : DigitalWallet.GooglePay,
      card: {
        token: id,
        cardtype: cardType,
        cardlastfour: last4,
        expiryyear: expYear,
        expirymonth: expMonth,
        zip: postalCode,
      },
    };
  }

  private async drawGooglePay(): Promise<void> {
    const { googlePayJs, googlePayEnv, production } = this.environment;
    // If the script doesn't load, the container stays empty.
    if (!(await this.templateService.loadScript(googlePayJs))) return;
    const { google } = window as unknown as { google: GooglePay };
    // An explicit `googlePayEnv` wins over `production`. Without it, `production: false` gives
    // "TEST".
    const environment = googlePayEnv ?? (production ? 'PRODUCTION' : 'TEST');
    const button = new google.payments.api.PaymentsClient({ environment }).createButton({
      buttonColor: 'black',
      buttonType: 'buy',
      buttonRadius: 50,
      buttonSizeMode: 'fill',
      onClick: () => void this.buy(),
    });
    this.buttonContainer()?.nativeElement.replaceChildren(button);
  }
}
