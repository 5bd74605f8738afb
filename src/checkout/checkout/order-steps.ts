import { ElementRef, inject, Injectable, linkedSignal } from '@angular/core';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { CheckoutActions } from '../../api/store-actions/checkout-actions';
import { SharedRuns } from '../../api/store-actions/shared-runs';
import type { Basket } from '../../core/basket/basket';
import { PaymentType } from '../../core/payment/payment-type';
import { translate } from '../../core/texts/translate';
import { SharedComponentService } from '../../handoff/shared-component.service';
import { scrollToMiddle } from '../../shared/animation/reduced-motion';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { OrderSubmission, Outcome, Payment } from '../order-submission.service';
import type { PaymentLine } from '../payment/offered-lines';
import { OwnCheckout, wasCancelled } from '../payment/own-checkout/own-checkout';
import { PaymentLines } from '../payment/payment-lines';
import { CheckoutBag } from './checkout-bag';
import { CheckoutEntry } from './checkout-entry';
import { CheckoutGuest } from './checkout-guest';

/** What the guest has read when they agree to pay. */
export interface Agreement {
  bag: Basket;
  /** Who pays how much. Who was too quick for the ways to pay has read none. */
  shares: string;
}

/**
 * The road from "Place Order" to the thanks. Each step answers whether it goes on. Where it does not,
 * the guest has been told why by then, or stands before what they have to mend.
 */
@Injectable()
export class OrderSteps {
  /** The one that provides it. */
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly windows = inject(SharedComponentService);
  private readonly basketActions = inject(BasketActions);
  private readonly checkoutActions = inject(CheckoutActions);
  private readonly submission = inject(OrderSubmission);
  private readonly ownCheckout = inject(OwnCheckout);
  private readonly entry = inject(CheckoutEntry);
  private readonly bag = inject(CheckoutBag);
  private readonly guest = inject(CheckoutGuest);
  private readonly paymentLines = inject(PaymentLines);
  private readonly runs = new SharedRuns();

  /** Why an order was refused, where no field says it; until the bag or what pays for it changes. */
  readonly refusal = linkedSignal({
    source: () => [this.paymentLines.chosen(), this.bag.basket()],
    computation: (): string | undefined => undefined,
  });

  async placeOrder(read: Agreement): Promise<void> {
    if (!(await this.ready())) return;
    if (!(await this.agreed(read))) return;
    if (!this.complete()) return;
    const line = this.paymentLines.ownCheckout();
    if (line) return this.letPay(line);
    if (!(await this.accepted(read.bag))) return;
    await this.placed(read.bag, () => this.paid());
  }

  /** All is there that the guest pays for and with. Quick ones press before that. */
  private ready(): Promise<boolean> {
    return this.busyScreen.covered(() => this.entry.isDone());
  }

  /** The bag is still what the guest has read, and so is who pays how much. */
  private async agreed({ bag, shares }: Agreement): Promise<boolean> {
    if (!(await this.bag.isStill(bag))) return false;
    if (!shares || shares === this.paymentLines.shares()) return true;
    await this.overlays.ask({
      title: 'Common.Labels.heads_up',
      description: translate('Order.Checkout.shares_changed'),
    });
    return false;
  }

  /** No field is empty or wrong. All that are show it at once, and the guest begins at the top. */
  private complete(): boolean {
    const missing = this.paymentLines.check();
    if (!this.guest.check()) return false;
    leadTo(missing);
    return !missing;
  }

  /** Only the money is missing. `ask` has the platform say so, where it does not with the payment. */
  private async accepted(read: Basket, ask?: () => Promise<unknown>): Promise<boolean> {
    this.refusal.set(undefined);
    const outcome = await this.submission.accept(read, async () => {
      await this.guest.save();
      await ask?.();
    });
    await this.leadBack(outcome);
    return outcome.is === 'accepted';
  }

  /** What pays is in our hands, such as a saved card or the token of a new one. */
  private async paid(): Promise<Payment | undefined> {
    const payment = await this.paymentLines.prepare(this.guest.payer());
    if (!('missing' in payment)) return payment;
    leadTo(payment.missing);
    return undefined;
  }

  /** The platform has made an order of the bag, and the guest is on the way to the thanks. */
  private async placed(read: Basket, pay: () => Promise<Payment | undefined>): Promise<void> {
    const outcome = await this.submission.place(read, async () => {
      const payment = await pay();
      if (payment) await this.ownCheckout.makeWayFor(payment);
      return payment;
    });
    await this.leadBack(outcome);
  }

  /** Lets those take the money who do so in a window of their own, before there is an order. */
  private letPay(line: PaymentLine): Promise<void> {
    return this.runs.share([], async () => {
      const basket = this.bag.basket();
      if (!basket) return;
      try {
        // It is taken at once: nothing should refuse the order after that.
        const validate = () => this.basketActions.validateBasket();
        if (line.kind === PaymentType.Prepaid && !(await this.accepted(basket, validate))) return;
        const place = (payment: Payment) => this.placePaid(payment, basket);
        await this.ownCheckout.pay(basket, line, this.guest.payer(), place);
      } catch (failure) {
        this.paymentLines.takeOff(line.id);
        if (!wasCancelled(failure)) await this.overlays.alertFailure(failure);
      }
    });
  }

  /** One way pays the whole sum, and the guest has agreed to it in a window that showed `read`. */
  async placePaid(payment: Payment, read: Basket): Promise<void> {
    const renew = () => this.checkoutActions.renewBasket();
    if (await this.accepted(read, renew)) await this.placed(read, async () => payment);
  }

  /** Leads a guest whose order was refused to where they can mend it. */
  private async leadBack(outcome: Outcome): Promise<void> {
    if (outcome.is !== 'refused') return;
    if (outcome.reason) this.showRefusal(outcome.reason);
    const basket = this.bag.basket();
    if (basket?.getOpening() || basket?.isWantedTooSoon()) await this.windows.changeOrderTime();
  }

  private showRefusal(reason: string): void {
    // The old ones stay when they can't be learned.
    this.paymentLines.renewSaved().catch(() => undefined);
    const field = this.guest.refusedField() ?? this.paymentLines.showRefusal(reason);
    if (!field) this.refusal.set(reason);
    leadTo(field ?? this.page.querySelector<HTMLElement>('.payment'));
  }
}

function leadTo(element: HTMLElement | null | undefined): void {
  scrollToMiddle(element);
  element?.focus({ preventScroll: true });
}
