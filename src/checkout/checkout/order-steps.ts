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
import { ProviderCheckout, wasCancelled } from '../payment/provider-checkout/provider-checkout';
import { PaymentMethods } from '../payment/payment-methods';
import { CheckoutBag } from './checkout-bag';
import { CheckoutEntry } from './checkout-entry';
import { CheckoutGuest } from './checkout-guest';

/** What the guest has read when they agree to pay. */
export interface Agreement {
  bag: Basket;
  /** Who pays how much. Empty if the guest tapped before the payment methods were there. */
  shares: string;
}

/**
 * Takes the guest from "Place Order" to the confirmation. If a step stops the order, the guest has been
 * told why or is taken to what needs fixing.
 */
@Injectable()
export class OrderSteps {
  /** The page that provides it. */
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly windows = inject(SharedComponentService);
  private readonly basketActions = inject(BasketActions);
  private readonly checkoutActions = inject(CheckoutActions);
  private readonly submission = inject(OrderSubmission);
  private readonly providerCheckout = inject(ProviderCheckout);
  private readonly entry = inject(CheckoutEntry);
  private readonly bag = inject(CheckoutBag);
  private readonly guest = inject(CheckoutGuest);
  private readonly paymentMethods = inject(PaymentMethods);
  private readonly runs = new InFlightCalls();

  /** Why an order was rejected, if no field says it. Disappears when the bag or the payment changes. */
  readonly refusal = linkedSignal({
    source: () => [this.paymentMethods.chosen(), this.bag.basket()],
    computation: (): string | undefined => undefined,
  });

  async placeOrder(read: Agreement): Promise<void> {
    if (!(await this.waitUntilLoaded())) return;
    if (!(await this.checkAgreement(read))) return;
    if (!this.checkFields()) return;
    const line = this.paymentMethods.providerCheckout();
    if (line) await this.payAhead(line, read.bag);
    else await this.submitOrder(read.bag, () => this.collectPayment());
  }

  /** Waits for the bag and the payment methods, because a quick guest taps before they are there. */
  private waitUntilLoaded(): Promise<boolean> {
    return this.busyScreen.showDuring(() => this.entry.isDone());
  }

  /** Checks that the bag, and who pays how much, is still what the guest has read. */
  private async checkAgreement({ bag, shares }: Agreement): Promise<boolean> {
    if (!(await this.bag.isStill(bag))) return false;
    if (!shares || shares === this.paymentMethods.shares()) return true;
    await this.overlays.ask({
      title: 'Common.Labels.heads_up',
      description: translate('Order.Checkout.shares_changed'),
    });
    return false;
  }

  /** Checks that no field is empty or wrong. Otherwise they say so, and the first one gets the focus. */
  private checkFields(): boolean {
    const missing = this.paymentMethods.check();
    if (!this.guest.check()) return false;
    leadTo(missing);
    return !missing;
  }

  /** Gets what pays for the order, such as a saved card or the token of a new one. */
  private async collectPayment(): Promise<Payment | undefined> {
    const payment = await this.paymentMethods.prepare(this.guest.payer());
    if (!('missing' in payment)) return payment;
    leadTo(payment.missing);
    return undefined;
  }

  /** Lets a provider collect the payment in its own modal, before there is an order. */
  private payAhead(line: PaymentMethod, read: Basket): Promise<void> {
    return this.runs.share([], async () => {
      try {
        if (line.kind === PaymentType.Prepaid) await this.expectAccepted(read);
        const submit = (payment: Payment) => this.submitPaid(payment, read);
        await this.providerCheckout.pay(read, line, this.guest.payer(), submit);
      } catch (failure) {
        this.paymentMethods.takeOff(line.id);
        if (!wasCancelled(failure)) await this.overlays.alertFailure(failure);
      }
    });
  }

  /** Fails if the platform would reject the order: a prepaid provider is about to take the money. */
  private async expectAccepted(read: Basket): Promise<void> {
    await this.busyScreen.showDuring(() => this.basketActions.validateBasket());
    this.submission.expectUnchanged(read);
  }

  /** For a payment of the whole sum, to which the guest has agreed in a modal that showed `read`. */
  submitPaid(payment: Payment, read: Basket): Promise<void> {
    return this.submitOrder(read, async () => {
      // The payment names no sum, and another tab may have changed it.
      await this.checkoutActions.renewBasket();
      return payment;
    });
  }

  private async submitOrder(read: Basket, pay: () => Promise<Payment | undefined>): Promise<void> {
    this.refusal.set(undefined);
    const rejection = await this.submission.place(read, async () => {
      await this.guest.save();
      return pay();
    });
    if (!rejection) return;
    if (rejection.reason) this.showRefusal(rejection.reason);
    const basket = this.bag.basket();
    if (basket?.getOpening() || basket?.isWantedTooSoon()) await this.windows.changeOrderTime();
  }

  private showRefusal(reason: string): void {
    // If this fails, the saved cards stay as they are.
    this.paymentMethods.renewSaved().catch(() => undefined);
    const field = this.guest.refusedField() ?? this.paymentMethods.showRefusal(reason);
    if (!field) this.refusal.set(reason);
    leadTo(field ?? this.page.querySelector<HTMLElement>('.payment'));
  }
}

function leadTo(element: HTMLElement | null | undefined): void {
  scrollToMiddle(element);
  element?.focus({ preventScroll: true });
}
