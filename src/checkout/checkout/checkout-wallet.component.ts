import { Component, computed, ElementRef, inject, output, viewChild } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { BagChangedError } from '../../api/failure';
import type { Basket } from '../../core/basket/basket';
import { NativeDevice } from '../../core/device/native-device';
import { isOrderOf } from '../../core/order/last-session-order';
import { walletOf } from '../../core/payment/digital-wallet';
import { StoreHandle } from '../../core/state/root-state';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { PageStack } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { OrderSubmission, Payment } from '../order-submission.service';
import { ProviderCheckout } from '../payment/provider-checkout/provider-checkout';
import { PaymentMethods } from '../payment/payment-methods';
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
    @if (basket && isAvailable && paymentMethods.wallets().length) {
      <div class="wallet">
        @if (hasButton()) {
          <p class="form__separator">{{ 'Account.or' | translate }}</p>
        }
        <div [inert]="!guest.isComplete() || submission.busy()">
          @if (isNative) {
            <app-phone-wallet [basket]="basket" [pay]="pay" />
          } @else {
            <app-web-wallet [basket]="basket" [pay]="pay" />
          }
        </div>
        @if (hasButton() && !guest.isComplete()) {
          <button
            type="button"
            class="blocker"
            [attr.aria-label]="'Order.Checkout.buy_with_wallet' | translate"
            (click)="guest.checkForms()"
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
      inset: 0;
    }
  `,
  imports: [PhoneWalletComponent, TranslatePipe, WebWalletComponent],
})
export class CheckoutWalletComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly pages = inject(PageStack);
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly providerCheckout = inject(ProviderCheckout);
  protected readonly isNative = inject(NativeDevice).isNative;
  /** On phones, the wallet needs a plug-in that not every brand has. */
  protected readonly isAvailable = this.isNative
    ? Capacitor.isPluginAvailable('OloPaySDK')
    : inject(UtilitiesService).isPersonalDevice();
  protected readonly bag = inject(CheckoutBag);
  protected readonly guest = inject(CheckoutGuest);
  protected readonly paymentMethods = inject(PaymentMethods);
  protected readonly submission = inject(OrderSubmission);

  private readonly webWallet = viewChild(WebWalletComponent);
  /** The browser may have no wallet, but its library needs the container to find out. */
  protected readonly hasButton = computed(() => this.isNative || !!this.webWallet()?.hasWallet());

  /** The wallet's payment, and the bag that the guest agreed to pay for. */
  readonly agreed = output<{ payment: Payment; bag: Basket }>();

  protected readonly pay = ({ basket, wallet, card }: WalletPayment): void => {
    if (!this.isStillPaying(basket)) return this.explainIgnoredPayment(basket);
    if (!this.guest.checkForms()) return;
    const scheme = this.paymentMethods.wallets().find((scheme) => walletOf(scheme) === wallet);
    const agreed = { ...this.guest.paymentContact(), ...card, billingschemeid: scheme?.id };
    const payment = this.providerCheckout.walletPayment(wallet, agreed);
    this.agreed.emit({ payment, bag: basket });
  };

  /** A link can open another page or bag while the wallet's sheet is open. */
  private isStillPaying({ id }: Basket): boolean {
    const isOnTop = this.pages.top()?.contains(this.element);
    return !!isOnTop && id === this.bag.basket()?.id && !this.submission.busy();
  }

  private explainIgnoredPayment(basket: Basket): void {
    const { lastSessionOrder, unansweredPayment } = this.store.getValue().appState;
    // An earlier payment succeeded, and the guest sees its confirmation.
    if (isOrderOf(basket, lastSessionOrder)) return;
    const isUnanswered = unansweredPayment?.basketId === basket.id;
    const message = isUnanswered ? 'Order.Checkout.not_known' : 'Order.Checkout.not_sent';
    void this.overlays.alertFailure(new BagChangedError(message));
  }
}
