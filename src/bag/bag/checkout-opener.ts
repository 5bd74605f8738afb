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
import { LineQuantities } from '../line-quantities';
import { TipService } from '../tip.service';

/** The platform's error code if the restaurant is too busy for an ASAP order. */
const tooBusyForAsap = 210;

/** Opens checkout after checking that the bag can be ordered. */
@Injectable({ providedIn: 'root' })
export class CheckoutOpener {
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
  private readonly inFlightCalls = new InFlightCalls();

  /**
   * Opens checkout, or stays in the bag and tells the guest why. `applyCode` applies a typed promo
   * code. If it returns false, for example because the code is wrong, the bag stays open.
   */
  openCheckout(applyCode: () => Promise<boolean>): Promise<void> {
    return this.inFlightCalls.share([], async () => {
      try {
        if (await this.isReady(applyCode)) await this.leaveBag();
      } catch (failure) {
        await this.overlays.alertFailure(failure);
      }
    });
  }

  private async isReady(applyCode: () => Promise<boolean>): Promise<boolean> {
    const shownBag = this.basket;
    const saveEntries = async () =>
      (await this.lineQuantities.waitUntilSaved()) && (await applyCode());
    if (!(await this.busyScreen.showDuring(saveEntries))) return false;
    if (!(await this.meetsMinimum())) return false;
    if (this.lacksTime() && !(await this.askForTime())) return false;
    try {
      await this.busyScreen.showDuring(() => this.validate(shownBag));
      return true;
    } catch (failure) {
      if (readFailure(failure).code === tooBusyForAsap) this.storeBusyTime();
      await this.explainFailure(failure);
      return false;
    }
  }

  private async validate(shownBag: Basket | undefined): Promise<void> {
    await this.tipService.applyTyped();
    await this.basketActions.validateBasket();
    // The total has changed, for example because an offer was used on another device.
    if (!this.store.getValue().appState.basketWasValidated || this.hasNewPrice(shownBag)) {
      throw new BagChangedError('Order.total_changed');
    }
  }

  /**
   * Whether a product no longer costs what the guest has read. The validation doesn't notice this if
   * a typed code or tip was applied first, because that response already had the new price.
   */
  private hasNewPrice(shownBag: Basket | undefined): boolean {
    const { basket } = this;
    // The lines of a copied bag have new ids, which can belong to other lines of the old one.
    if (basket?.id !== shownBag?.id) return false;
    const prices = new Map(shownBag?.products.map((line) => [line.id, line.costperproduct]));
    return !!basket?.products.some(
      ({ id, costperproduct }) => prices.has(id) && prices.get(id) !== costperproduct,
    );
  }

  /** Asks about unavailable products. If there are none, shows the error. */
  private async explainFailure(failure: unknown): Promise<void> {
    if (await this.busyScreen.showDuring(() => this.availability.askAboutUnavailable())) return;
    await this.overlays.alertFailure(failure);
    if (this.basket?.isWantedTooSoon()) await this.sharedComponentService.changeOrderTime();
  }

  private async meetsMinimum(): Promise<boolean> {
    const { basket } = this;
    const min = basket?.restaurant?.minimumdeliveryorder;
    const applies = this.environment.validateMinimumDelivery && basket?.isDelivery();
    if (!basket || !applies || !min || basket.subtotal >= min) return true;
    await this.overlays.confirm({
      title: 'Error.something_wrong',
      description: translate('Error.total_does_not_meet_requirement', { min }),
    });
    return false;
  }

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

  private askForTime(): Promise<boolean> {
    return this.sharedComponentService.showTimeModeSelection({ thenCheckout: true });
  }

  private async leaveBag(): Promise<void> {
    const { basket } = this;
    if (!basket) return;
    this.eventStateActions.checkoutClicked(new CheckoutClickedEvent({ products: linesOf(basket) }));
    if (basket.isCurbside() && !customFieldsComplete(basket)) {
      await this.bagService.openCurbsideModal({ thenCheckout: true });
    } else {
      await this.busyScreen.showDuring(() => this.router.navigateByUrl('/order/checkout'));
    }
  }

  /** Stores the time until which guests can't choose ASAP. */
  private storeBusyTime(): void {
    const busyUntil = this.basket?.getTimeWanted().add(15, 'minute');
    this.store.dispatch(setOrderVolumeErrorMoment(busyUntil));
  }

  private get basket(): Basket | undefined {
    return this.store.getValue().appState.basket;
  }
}
