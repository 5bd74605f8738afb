import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { PluginListenerHandle } from '@capacitor/core';
import { firstValueFrom, from, timeout } from 'rxjs';
import { TemplateService } from '../../api/scripts/template.service';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { NativeDevice } from '../../core/device/native-device';
import { LoggerService } from '../../core/logger/logger.service';
import { DigitalWallet } from '../../core/payment/digital-wallet';
import { translate } from '../../core/texts/translate';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ToastService } from '../../shared/toasts/toast.service';
import type { OloPayPlugin, WalletCard } from './olo-pay-sdk';
import type { WalletPayment } from './wallet-payment';

const logger = new LoggerService('PhoneWalletComponent');

/** How long the wallet may take to get ready, in milliseconds. */
const patience = 20_000;

/** In milliseconds. Some sheets never answer, but whoever taps the button later than that sees none. */
const untilSheetCovers = 2000;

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
        (click)="pay()"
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhoneWalletComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);
  private readonly toasts = inject(ToastService);
  protected readonly isApple = inject(NativeDevice).platformName === 'ios';
  private readonly buttonContainer = viewChild<ElementRef<HTMLElement>>('googlePayButtonContainer');
  private isOpen = false;

  readonly basket = input.required<Basket>();
  readonly paid = output<WalletPayment>();

  constructor() {
    afterNextRender(() => {
      if (this.isApple) return;
      this.drawGooglePay().catch((failure) => logger.error('no Google Pay: ', failure));
    });
  }

  /** A second tap waits for the wallet of the first. */
  protected async pay(): Promise<void> {
    if (this.isOpen) return;
    this.isOpen = true;
    let listener: PluginListenerHandle | undefined;
    let covered: ReturnType<typeof setTimeout> | undefined;
    try {
      const { OloPaySDK } = await import('./olo-pay-sdk');
      const ready = new Promise<void>((resolve, reject) => {
        OloPaySDK.addListener('digitalWalletReadyEvent', resolve).then(
          (handle) => (listener = handle),
          reject,
        );
      });
      const opened = Promise.all([ready, this.initialize(OloPaySDK)]);
      await firstValueFrom(from(opened).pipe(timeout(patience)));
      const amount = this.basket().total;
      const sheet = OloPaySDK.getDigitalWalletPaymentMethod({ amount });
      covered = setTimeout(() => (this.isOpen = false), untilSheetCovers);
      const answer = await sheet;
      if (!answer?.paymentMethod) return;
      if (amount === this.basket().total) this.paid.emit(this.paymentOf(answer.paymentMethod));
      else this.toasts.presentFailure(translate('Order.Checkout.total_changed'));
    } catch (failure) {
      logger.error('the wallet did not open: ', failure);
      this.toasts.presentFailure(translate('Error.not_loaded'));
    } finally {
      clearTimeout(covered);
      this.isOpen = false;
      void listener?.remove();
    }
  }

  private paymentOf(card: WalletCard): WalletPayment {
    const { id, cardType, last4, expYear, expMonth, postalCode } = card;
    return {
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

  private async initialize(sdk: OloPayPlugin): Promise<void> {
    const { production, merchantIdentifier, vendorName } = this.environment;
    const productionEnvironment = production;
    if (this.isApple) {
      await sdk.initialize({
        productionEnvironment,
        applePayMerchantId: merchantIdentifier,
        applePayCompanyLabel: vendorName,
      });
      return;
    }
    await sdk.initialize({ productionEnvironment });
    await sdk.initializeGooglePay({
      googlePayProductionEnvironment: production,
      merchantName: vendorName,
      existingPaymentMethodRequired: false,
      countryCode: 'us',
    });
  }

  private async drawGooglePay(): Promise<void> {
    const { googlePayJs, googlePayEnv, production } = this.environment;
    if (!(await this.templateService.loadScript(googlePayJs))) return;
    const { google } = window as unknown as { google: GooglePay };
    const environment = googlePayEnv ?? (production ? 'PRODUCTION' : 'TEST');
    const button = new google.payments.api.PaymentsClient({ environment }).createButton({
      buttonColor: 'black',
      buttonType: 'buy',
      buttonRadius: 50,
      buttonSizeMode: 'fill',
      onClick: () => void this.pay(),
    });
    this.buttonContainer()?.nativeElement.replaceChildren(button);
  }
}
