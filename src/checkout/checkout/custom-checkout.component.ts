import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { OrderCostsComponent } from '../../bag/order-costs.component';
import { OrderFactsComponent } from '../../bag/order-facts.component';
import { foodLines } from '../../core/basket/food-lines';
import { ENVIRONMENT } from '../../core/config/environment';
import { CustomBasketCardComponent } from '../../shared/basket-card/custom-basket-card.component';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { NetworkService } from '../../shared/shell/network.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import { OrderSubmission } from '../order-submission.service';
import { DeviceFrameComponent } from '../payment/device-frame.component';
import { PaymentMethodsComponent } from '../payment/methods/payment-methods.component';
import { PaymentMethods } from '../payment/payment-methods';
import { CheckoutBag } from './checkout-bag';
import { CheckoutEntry } from './checkout-entry';
import { CheckoutGuest } from './checkout-guest';
import { CheckoutGuestComponent } from './checkout-guest.component';
import { CheckoutWalletComponent } from './checkout-wallet.component';
import { Agreement, OrderSteps } from './order-steps';

@Component({
  selector: 'app-custom-checkout',
  templateUrl: './custom-checkout.component.html',
  styleUrls: ['./checkout-sections.scss', './custom-checkout.component.scss'],
  imports: [
    CheckoutGuestComponent,
    CheckoutWalletComponent,
    CustomFooterComponent,
    CustomBasketCardComponent,
    DeviceFrameComponent,
    IonContent,
    OrderCostsComponent,
    OrderFactsComponent,
    PaymentMethodsComponent,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
    UsdDirective,
  ],
  providers: [CheckoutBag, CheckoutEntry, CheckoutGuest, OrderSteps, PaymentMethods],
  host: {
    // A click ends the press, on any element, so the captured agreement no longer counts.
    '(click)': 'agreement = undefined',
  },
})
export class CustomCheckoutComponent {
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly connected = inject(NetworkService).connected;
  protected readonly submission = inject(OrderSubmission);
  protected readonly bag = inject(CheckoutBag);
  protected readonly steps = inject(OrderSteps);
  private readonly guest = inject(CheckoutGuest);
  private readonly paymentMethods = inject(PaymentMethods);

  protected readonly lines = computed(() => foodLines(this.bag.shown()));
  /** The guest has entered or chosen something in the payment section. */
  private hasPaymentInput = false;
  /** Captured on pointer down, because a response can change the page before the click. */
  protected agreement?: Agreement;

  constructor() {
    describePage();
  }

  /** Whether leaving the page would lose the guest's input. The other sections have drafts. */
  get hasUnsavedInput(): boolean {
    const hasInput = this.hasPaymentInput || this.paymentMethods.hasInput();
    return hasInput && this.bag.isPayable();
  }

  protected notePaymentInput(): void {
    this.hasPaymentInput = true;
    // An idle kiosk asks sooner once this draft exists, even if it's empty.
    this.guest.saveContactDraftIfSignedOut();
  }

  protected captureAgreement(): void {
    const bag = this.bag.shown();
    this.agreement = bag && { bag, shares: this.paymentMethods.shares() };
  }

  protected async submit(): Promise<void> {
    // Keyboards and screen readers send no pointer event.
    if (!this.agreement) this.captureAgreement();
    if (this.agreement) await this.steps.placeOrder(this.agreement);
  }
}
