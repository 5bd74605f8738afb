import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { NativeDevice } from '../../core/device/native-device';
import { walletOf } from '../../core/payment/digital-wallet';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { OrderSubmission, Payment } from '../order-submission.service';
import { OwnCheckout } from '../payment/own-checkout/own-checkout';
import { PaymentLines } from '../payment/payment-lines';
import { PhoneWalletComponent } from '../wallets/phone-wallet.component';
import type { WalletPayment } from '../wallets/wallet-payment';
import { WebWalletComponent } from '../wallets/web-wallet.component';
import { CheckoutBag } from './checkout-bag';
import { CheckoutGuest } from './checkout-guest';

/** Offers the wallet of the phone or the browser, which pays the whole sum by itself. */
@Component({
  selector: 'app-checkout-wallet',
  template: `
    @let basket = bag.shown();
    @if (basket && isOwnDevice && paymentLines.wallets().length) {
      <div class="wallet">
        <p class="form__separator">{{ 'Account.or' | translate }}</p>
        <div [inert]="!guest.isComplete() || submission.busy()">
          @if (isNative) {
            <app-phone-wallet [basket]="basket" (paid)="pay($event)" />
          } @else {
            <app-web-wallet [basket]="basket" (paid)="pay($event)" />
          }
        </div>
        @if (!guest.isComplete()) {
          <button
            type="button"
            class="blocker"
            [attr.aria-label]="'Order.Checkout.buy_with_wallet' | translate"
            (click)="guest.check()"
          ></button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    .wallet {
      position: relative;
      display: grid;
      gap: var(--space-standard);
    }

    /* Lies over the wallet's button until the wallet may open. */
    .blocker {
      position: absolute;
      border: 0;
      background: none;
      cursor: pointer;
      inset: 0;
    }
  `,
  imports: [PhoneWalletComponent, TranslatePipe, WebWalletComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutWalletComponent {
  private readonly ownCheckout = inject(OwnCheckout);
  protected readonly isNative = inject(NativeDevice).isNative;
  protected readonly isOwnDevice = inject(UtilitiesService).isOwnDevice();
  protected readonly bag = inject(CheckoutBag);
  protected readonly guest = inject(CheckoutGuest);
  protected readonly paymentLines = inject(PaymentLines);
  protected readonly submission = inject(OrderSubmission);

  readonly agreed = output<Payment>();

  protected pay({ wallet, card }: WalletPayment): void {
    const basket = this.bag.basket();
    if (!basket || !this.guest.check()) return;
    const scheme = this.paymentLines.wallets().find((scheme) => walletOf(scheme) === wallet);
    const agreed = { ...this.guest.payer(), ...card, billingschemeid: scheme?.id };
    this.agreed.emit(this.ownCheckout.walletPayment(basket, wallet, agreed));
  }
}
