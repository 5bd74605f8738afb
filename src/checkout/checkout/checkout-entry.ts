import { computed, inject, Injectable, untracked } from '@angular/core';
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

/**
 * Loads bag, contact and payment methods each time the page comes on top, and when the user changes.
 */
@Injectable()
export class CheckoutEntry {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly sharedComponentService = inject(SharedComponentService);
  private readonly submission = inject(OrderSubmission);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly bag = inject(CheckoutBag);
  private readonly guest = inject(CheckoutGuest);
  private readonly paymentMethods = inject(PaymentMethods);

  /** Resolves to whether a guest who tapped "Place Order" during loading can continue. */
  private loaded = Promise.resolve(true);
  /** Some brands ask for the order time at checkout, once. */
  private asksForTime = inject(ENVIRONMENT).timeSelectionAtCheckout;

  private readonly isOnTop = whileOnTop(() => {
    const subscription = fromEvent(window, 'online').subscribe(() => void this.resumeWhenOnline());
    subscription.add(
      fromEvent<PageTransitionEvent>(window, 'pageshow').subscribe(({ persisted }) => {
        // The browser restored the page from its cache. Lock the group order again, because leaving
        // the page unlocked it.
        if (persisted) this.loaded = this.startLoading(() => this.bag.validateBag());
      }),
    );
    return () => subscription.unsubscribe();
  });

  constructor() {
    const userId = computed(() => this.guest.user()?.userguid);
    // Another user has other cards and another name.
    effectOnTop(() => {
      userId();
      untracked(() => {
        this.loaded = this.startLoading(() => this.loadCheckout());
      });
    });
    effectOnTop(() => {
      if (this.submission.busy()) return;
      if (this.bag.isGone()) void this.router.navigateByUrl('/');
      else if (!this.bag.isPayable()) void this.router.navigateByUrl('/order/my-bag');
    });
  }

  private async startLoading(load: () => Promise<unknown>): Promise<boolean> {
    if (await this.submission.tryRecoverOrder()) return false;
    try {
      await load();
      return true;
    } catch (failure) {
      // The guest sees this error now, so it must not stop the next tap on "Place Order".
      this.loaded = Promise.resolve(true);
      // A guest who left the page can't fix it.
      if (this.isOnTop()) await this.overlays.alertFailure(failure);
      return false;
    } finally {
      this.askForTime();
    }
  }

  private async loadCheckout(): Promise<void> {
    if (!this.bag.basket()) return;
    await Promise.all([
      this.guest.prefillForms(),
      this.paymentMethods.load(),
      this.bag.validateBag(),
    ]);
  }

  private askForTime(): void {
    if (!this.asksForTime || !this.bag.basket()?.inASAPMode()) return;
    this.asksForTime = false;
    void this.sharedComponentService.showTimeModeSelection({ hideHandOffSelection: true });
  }

  /** After a lost connection, looks for a submitted order or reloads the payment methods. */
  private async resumeWhenOnline(): Promise<void> {
    if (await this.submission.tryRecoverOrder()) return;
    if (this.paymentMethods.progress() === 'failed') await this.paymentMethods.load();
  }

  /** Waits until the page has loaded. Returns whether the order can be placed. */
  async waitUntilLoaded(): Promise<boolean> {
    const isEntered = await this.loaded;
    // Signing in can replace the bag. If that fails, the next steps show the error.
    await this.currentBasket.waitForChanges().catch(() => undefined);
    if (this.paymentMethods.progress() !== 'ready') await this.paymentMethods.load();
    return isEntered;
  }
}
