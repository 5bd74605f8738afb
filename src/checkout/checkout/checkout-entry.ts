import { computed, effect, inject, Injectable, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { fromEvent } from 'rxjs';
import { CurrentBasket } from '../../api/store-actions/current-basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { SharedComponentService } from '../../handoff/shared-component.service';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { OrderSubmission } from '../order-submission.service';
import { PaymentMethods } from '../payment/payment-methods';
import { CheckoutBag } from './checkout-bag';
import { CheckoutGuest } from './checkout-guest';

/** Gets all that a guest pays for and with, each time that they come to the page or another one does. */
@Injectable()
export class CheckoutEntry {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly windows = inject(SharedComponentService);
  private readonly submission = inject(OrderSubmission);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly bag = inject(CheckoutBag);
  private readonly guest = inject(CheckoutGuest);
  private readonly paymentMethods = inject(PaymentMethods);

  /** Whether who has pressed meanwhile can go on. */
  private entered = Promise.resolve(true);
  /** Nobody has asked for a time on the way here. */
  private asksForTime = inject(ENVIRONMENT).timeSelectionAtCheckout;

  private readonly isOnTop = whileOnTop(() => {
    const returns = fromEvent(window, 'online').subscribe(() => void this.catchUp());
    returns.add(
      fromEvent<PageTransitionEvent>(window, 'pageshow').subscribe(({ persisted }) => {
        // Friends were let in again when the host left the site.
        if (persisted) this.entered = this.enter(() => this.bag.check());
      }),
    );
    return () => returns.unsubscribe();
  });

  constructor() {
    const userId = computed(() => this.guest.user()?.userguid);
    // Whoever signs in or out here has other cards and another name.
    effect(() => {
      userId();
      if (!this.isOnTop()) return;
      untracked(() => {
        this.entered = this.enter(() => this.load());
      });
    });
    effectOnTop(() => {
      if (this.submission.busy()) return;
      if (this.bag.isGone()) void this.router.navigateByUrl('/');
      else if (!this.bag.isPayable()) void this.router.navigateByUrl('/order/my-bag');
    });
  }

  private async enter(load: () => Promise<unknown>): Promise<boolean> {
    if (await this.submission.resume()) return false;
    try {
      await load();
      return true;
    } catch (failure) {
      // Who has pressed already reads this first, and presses again.
      this.entered = Promise.resolve(true);
      // Who has left can do nothing about it.
      if (this.isOnTop()) await this.overlays.alertFailure(failure);
      return false;
    } finally {
      this.askForTime();
    }
  }

  private async load(): Promise<void> {
    if (!this.bag.basket()) return;
    await Promise.all([this.guest.fill(), this.paymentMethods.load(), this.bag.check()]);
  }

  private askForTime(): void {
    if (!this.asksForTime || !this.bag.basket()?.inASAPMode()) return;
    this.asksForTime = false;
    void this.windows.showTimeModeSelection({ hideHandOffSelection: true });
  }

  /** Goes on with what the lost connection has cut off: an order that was sent, or the ways to pay. */
  private async catchUp(): Promise<void> {
    if (await this.submission.resume()) return;
    if (this.paymentMethods.progress() === 'failed') await this.paymentMethods.load();
  }

  /** Waits for everything that is loading. Returns whether a guest who has tapped can go on. */
  async isDone(): Promise<boolean> {
    const isEntered = await this.entered;
    // Signing in can replace the bag. If that fails, the steps after this one say so.
    await this.currentBasket.waitForChanges().catch(() => undefined);
    if (this.paymentMethods.progress() !== 'ready') await this.paymentMethods.load();
    return isEntered;
  }
}
