/*
 * Runs the checks between the bag and checkout in a fixed order, and navigates once they have all
 * passed. Pending quantities and the promo code are saved first, then come the minimum for
 * delivery, the time of the order and the platform's validation. Each check that fails returns
 * false after its own dialog, which ends the run with the guest still in the bag. The basket is
 * read from the store at every step, because the steps before may have replaced it.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { BagChangedError, readFailure } from '../../api/failure';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { InFlightCalls } from '../../api/store-actions/in-flight-calls';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { setOrderVolumeErrorMoment } from '../../core/state/app-state/app-state.actions';
import { CheckoutClickedEvent, linesOf } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { AvailabilityService } from '../../handoff/availability.service';
import { SharedComponentService } from '../../handoff/shared-component.service';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { customFieldsComplete } from '../../shared/guards/basket.guards';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { BagService } from '../bag.service';
import { TipService } from '../tip.service';
import { LineQuantities } from './line-quantities';

/** The number of the refusal that means: too much at once for "as soon as possible". */
const tooMuchForNow = 210;

/** Leads from the bag to checkout, once the order could be placed as it is. */
@Injectable({ providedIn: 'root' })
export class WayToCheckout {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly basketActions = inject(BasketActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly availability = inject(AvailabilityService);
  private readonly sharedComponentService = inject(SharedComponentService);
  private readonly bagService = inject(BagService);
  private readonly lineQuantities = inject(LineQuantities);
  private readonly tipService = inject(TipService);
  private readonly runs = new InFlightCalls();

  /**
   * Opens checkout, or stays in the bag once the guest has been told why. `applyCode` applies a typed
   * promo code and returns false if the guest has to read something first.
   */
  go(applyCode: () => Promise<boolean>): Promise<void> {
    // Failures that the checks don't handle themselves, such as one from saving quantities or from
    // navigating, end in the alert below, so the caller gets no rejection from them.
    return this.runs.share([], async () => {
      try {
        if (await this.isReady(applyCode)) await this.leave();
      } catch (failure) {
        await this.overlays.alertFailure(failure);
      }
    });
  }

  private async isReady(applyCode: () => Promise<boolean>): Promise<boolean> {
    // The code isn't applied unless the quantities have settled, and the minimum is checked after
    // both, against the subtotal they lead to.
    const saveEntries = async () => (await this.lineQuantities.settled()) && (await applyCode());
    if (!(await this.busyScreen.showDuring(saveEntries))) return false;
    if (!(await this.meetsMinimum())) return false;
    // Asked outside `showDuring`, so this step doesn't put the busy screen over the question.
    if (this.lacksTime() && !(await this.sharedComponentService.showTimeModeSelection())) {
      return false;
    }
    try {
      await this.busyScreen.showDuring(() => this.validate());
      return true;
    } catch (failure) {
      // Remembered before `explain`, which may open the time chooser that depends on it.
      if (readFailure(failure).code === tooMuchForNow) this.rememberRush();
      await this.explain(failure);
      return false;
    }
  }

  /**
   * Throws if the order can't stand as it is; `isReady` handles its own BagChangedError like a
   * refusal by the platform. The tip goes first so that the validation covers it.
   */
  private async validate(): Promise<void> {
    await this.tipService.applyTyped();
    await this.basketActions.validateBasket();
    // An offer can have been used up on another device.
    if (!this.store.getValue().appState.basketWasValidated) {
      throw new BagChangedError('Order.total_changed');
    }
  }

  /** A dish that has become unavailable is the reason. It is removed, and the guest is told its name. */
  private async explain(failure: unknown): Promise<void> {
    // Once a dish has been removed, the original failure isn't shown as well. The guest can then
    // look at the changed bag and start again.
    if (await this.busyScreen.showDuring(() => this.availability.removeUnavailable())) return;
    await this.overlays.alertFailure(failure);
    if (this.basket?.isWantedTooSoon()) await this.sharedComponentService.changeOrderTime();
  }

  /**
   * With a minimum of 15, a subtotal of 12.50 brings up the dialog and returns false, while
   * exactly 15 passes. A missing or zero minimum, a handoff other than delivery, or a switched-off
   * setting passes without a question.
   */
  private async meetsMinimum(): Promise<boolean> {
    const { basket } = this;
    const min = basket?.restaurant?.minimumdeliveryorder;
    const applies = this.environment.validateMinimumDelivery && basket?.isDelivery();
    if (!basket || !applies || !min || basket.subtotal >= min) return true;
    await this.overlays.ask({
      title: 'Error.something_wrong',
      description: translate('Error.total_does_not_meet_requirement', { min }),
    });
    return false;
  }

  /**
   * True if the guest has to choose a time first: "later" without a time, "as soon as possible"
   * for an in-house delivery that must be ordered in advance, or a basket for which `getOpening`
   * returns something.
   */
  private lacksTime(): boolean {
    const { basket } = this;
    if (!basket) return false;
    const mustBeLater = this.environment.deliveryMustBeAdvance && basket.isInHouseDelivery();
    return (
      (basket.inLaterMode() && !basket.timewanted) ||
      (mustBeLater && basket.inASAPMode()) ||
      !!basket.getOpening()
    );
  }

  private async leave(): Promise<void> {
    const { basket } = this;
    if (!basket) return;
    this.eventStateActions.checkoutClicked(new CheckoutClickedEvent({ products: linesOf(basket) }));
    // Incomplete curbside details open the modal instead of checkout, and `thenCheckout` tells it
    // what the guest was about to do.
    if (basket.isCurbside() && !customFieldsComplete(basket)) {
      await this.bagService.openCurbsideModal({ thenCheckout: true });
    } else {
      await this.busyScreen.showDuring(() => this.router.navigateByUrl('/order/checkout'));
    }
  }

  /** The time chooser offers "as soon as possible" again only after that. */
  private rememberRush(): void {
    // For example, a wanted time of 12:00 stores 12:15. Without a basket, undefined is stored.
    const busyUntil = this.basket?.getTimeWanted().add(15, 'minute');
    this.store.dispatch(setOrderVolumeErrorMoment(busyUntil));
  }

  /**
   * A getter and not a field: a copy kept from before an `await` could be out of date after it.
   */
  private get basket(): Basket | undefined {
    return this.store.getValue().appState.basket;
  }
}
