import { ElementRef, inject, Injectable, linkedSignal } from '@angular/core';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { CheckoutActions } from '../../api/store-actions/checkout-actions';
import { InFlightCalls } from '../../api/store-actions/in-flight-calls';
import type { Basket } from '../../core/basket/basket';
import { PaymentType } from '../../core/payment/payment-type';
import { translate } from '../../core/texts/translate';
import { SharedComponentService } from '../../handoff/shared-component.service';
import { scrollToMiddle } from '../../shared/animation/reduced-motion';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { OrderSubmission, Payment } from '../order-submission.service';
import type { PaymentMethod } from '../payment/offered-methods';
import { ProviderCheckout, isCancellation } from '../payment/provider-checkout/provider-checkout';
import { PaymentMethods } from '../payment/payment-methods';
import { CheckoutBag } from './checkout-bag';
import { CheckoutEntry } from './checkout-entry';
import { CheckoutGuest } from './checkout-guest';

/** What the page showed when the guest tapped "Place Order". */
export interface Agreement {
  bag: Basket;
  /** The sum of each payment method. Empty if the guest tapped before the methods were loaded. */
  shares: string;
}

/**
 * Takes the guest from "Place Order" to the confirmation. If a step stops the order, the guest has
 * been told why or is taken to what needs fixing.
 */
@Injectable()
export class OrderSteps {
  /** The checkout page, which provides this service. */
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly sharedComponentService = inject(SharedComponentService);
  private readonly basketActions = inject(BasketActions);
  private readonly checkoutActions = inject(CheckoutActions);
  private readonly submission = inject(OrderSubmission);
  private readonly providerCheckout = inject(ProviderCheckout);
  private readonly entry = inject(CheckoutEntry);
  private readonly bag = inject(CheckoutBag);
  private readonly guest = inject(CheckoutGuest);
  private readonly paymentMethods = inject(PaymentMethods);
  private readonly inFlightCalls = new InFlightCalls();

  /**
   * Why an order was rejected, if no field says it. Disappears when the bag or the payment changes.
   */
  readonly rejectionReason = linkedSignal({
    source: () => [this.paymentMethods.chosenIds(), this.bag.basket()],
    computation: (): string | undefined => undefined,
  });

  async placeOrder(agreement: Agreement): Promise<void> {
    if (!(await this.waitUntilLoaded())) return;
    if (!(await this.checkAgreement(agreement))) return;
    if (!this.checkFields()) return;
    const method = this.paymentMethods.providerMethod();
    if (method) await this.payWithProvider(method, agreement.bag);
    else await this.submitOrder(agreement.bag, () => this.collectPayment());
  }

  /**
   * Waits for the bag and the payment methods, because a guest can tap before they have loaded.
   */
  private waitUntilLoaded(): Promise<boolean> {
    return this.busyScreen.showDuring(() => this.entry.waitUntilLoaded());
  }

  /** Checks that the bag, and who pays how much, is still what the guest has read. */
  private async checkAgreement({ bag, shares }: Agreement): Promise<boolean> {
    if (!(await this.bag.checkUnchanged(bag))) return false;
    if (!shares || shares === this.paymentMethods.shares()) return true;
    await this.overlays.confirm({
      title: 'Common.Labels.heads_up',
      description: translate('Order.Checkout.shares_changed'),
    });
    return false;
  }

  /** Returns whether all fields are valid. Otherwise shows the errors and focuses the first one. */
  private checkFields(): boolean {
    const missing = this.paymentMethods.checkInput();
    if (!this.guest.checkForms()) return false;
    scrollAndFocus(missing);
    return !missing;
  }

  /**
   * Returns the payment, such as a saved card or the token of a new one. If input is missing,
   * focuses that field and returns undefined.
   */
  private async collectPayment(): Promise<Payment | undefined> {
    const payment = await this.paymentMethods.preparePayment(this.guest.paymentContact());
    if (!('missing' in payment)) return payment;
    scrollAndFocus(payment.missing);
    return undefined;
  }

  /** Lets a provider collect the payment in its own modal, before there is an order. */
  private payWithProvider(method: PaymentMethod, agreedBag: Basket): Promise<void> {
    return this.inFlightCalls.share([], async () => {
      try {
        if (method.kind === PaymentType.Prepaid) await this.runFinalChecks(agreedBag);
        const submit = (payment: Payment) => this.submitWithPayment(payment, agreedBag);
        await this.providerCheckout.pay(agreedBag, method, this.guest.paymentContact(), submit);
      } catch (failure) {
        this.paymentMethods.deselect(method.id);
        if (!isCancellation(failure)) await this.overlays.alertFailure(failure);
      }
    });
  }

  /** Fails if the platform would reject the order, before a prepaid provider takes the money. */
  private async runFinalChecks(agreedBag: Basket): Promise<void> {
    await this.busyScreen.showDuring(() => this.basketActions.validateBasket());
    this.submission.requireUnchangedBag(agreedBag);
  }

  /**
   * Submits the order with a payment from a wallet or provider. It covers the total that the guest
   * confirmed in a modal. `agreedBag` is the bag shown there.
   */
  submitWithPayment(payment: Payment, agreedBag: Basket): Promise<void> {
    return this.submitOrder(agreedBag, async () => {
      // The payment includes no amount, so check that another tab hasn't changed the total.
      await this.checkoutActions.refreshBasket();
      return payment;
    });
  }

  private async submitOrder(
    agreedBag: Basket,
    getPayment: () => Promise<Payment | undefined>,
  ): Promise<void> {
    this.rejectionReason.set(undefined);
    const rejection = await this.submission.submit(agreedBag, async () => {
      await this.guest.saveDetails();
      return getPayment();
    });
    if (!rejection) return;
    if (rejection.reason) this.showRejection(rejection.reason);
    const basket = this.bag.basket();
    if (basket?.getOpening() || basket?.isWantedTooSoon())
      await this.sharedComponentService.changeOrderTime();
  }

  private showRejection(reason: string): void {
    // If this fails, the saved cards stay as they are.
    this.paymentMethods.refreshSavedMethods().catch(() => undefined);
    const field = this.guest.rejectedField() ?? this.paymentMethods.showRejection(reason);
    if (!field) this.rejectionReason.set(reason);
    scrollAndFocus(field ?? this.page.querySelector<HTMLElement>('.payment'));
  }
}

function scrollAndFocus(element: HTMLElement | null | undefined): void {
  scrollToMiddle(element);
  element?.focus({ preventScroll: true });
}
