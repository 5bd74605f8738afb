import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { OrderCostsComponent } from '../../bag/order-costs.component';
import { OrderFactsComponent } from '../../bag/order-facts.component';
import { dishesIn } from '../../core/basket/dishes';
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

/** Who gets the order, how it is paid, and what it costs: then it is placed. */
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
    '(input)': 'hasInput = true',
    // Whatever it hits, it ends the press: what was read as that began counts no longer.
    '(click)': 'read = undefined',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomCheckoutComponent {
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly connected = inject(NetworkService).connected;
  protected readonly submission = inject(OrderSubmission);
  protected readonly bag = inject(CheckoutBag);
  protected readonly steps = inject(OrderSteps);
  private readonly guest = inject(CheckoutGuest);
  private readonly paymentMethods = inject(PaymentMethods);

  protected readonly lines = computed(() => dishesIn(this.bag.shown()));
  protected hasInput = false;
  /** What the guest has read as the finger comes down; before it lifts, an answer can change it. */
  protected read?: Agreement;

  constructor() {
    describePage();
  }

  /** Whether something would be lost with the page. */
  get isFilledIn(): boolean {
    const isBegun = this.hasInput || this.guest.contactForm.dirty || this.paymentMethods.isBegun();
    return isBegun && this.bag.isPayable();
  }

  protected look(): void {
    const bag = this.bag.shown();
    this.read = bag && { bag, shares: this.paymentMethods.shares() };
  }

  protected async submit(): Promise<void> {
    // Keys and screen readers press without a finger.
    if (!this.read) this.look();
    if (this.read) await this.steps.placeOrder(this.read);
  }
}
