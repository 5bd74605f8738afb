import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { BagChangedError, isConnectionError, isRejection } from '../api/failure';
import { LocationActions } from '../api/store-actions/location-actions';
import { InFlightCalls } from '../api/store-actions/in-flight-calls';
import { ENVIRONMENT } from '../core/config/environment';
import { GeocodeResponse } from '../core/geocode/geocode-response';
import { UserDeliveryAddress } from '../core/order/delivery-address';
import type { Restaurant } from '../core/restaurant/restaurant';
import { setCategoryRedirect, setProductRedirect } from '../core/state/app-state/app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { translate } from '../core/texts/translate';
import { ModeSelectionSettings, SharedComponentService } from '../handoff/shared-component.service';
import { BusyScreen } from '../shared/busy/busy-screen';
import { BagCannotMoveError, BeginOrder } from '../shared/order/begin-order';
import { OverlayService } from '../shared/overlays/overlay.service';
import { menuPage } from '../shared/shell/menu-page';
import { createPageCheck } from '../shared/shell/page-check';
import { ToastService } from '../shared/toasts/toast.service';
import { DeliverySearch } from './delivery/delivery-search';
import { BagMove } from './order-start/bag-move';
import { HandoffPrompt, HandoffPromptOptions } from './order-start/handoff-prompt';

export interface OrderAttempt {
  /** Tried in this order until one accepts the order. */
  restaurants: Restaurant[];
  /** The delivery address; undefined for pickup. */
  address?: UserDeliveryAddress;
  /** The product or category to open once the order has started. */
  productSlug?: string | null;
  /** Options of the modal that asks for handoff mode and order time. */
  modeSelection?: ModeSelectionSettings;
}

/**
 * - "stopped": the guest canceled, or an alert told them why the order can't start.
 * - "undeliverable": no restaurant delivers to the address. The caller tells the guest.
 */
export type OrderStart = 'started' | 'stopped' | 'undeliverable';

/**
 * Starts orders in three steps:
 *
 * 1. `BagMove` moves the bag to the restaurant or creates one there. If a restaurant rejects it,
 *    the next one is tried. If all do, the result is "undeliverable", or "stopped" with an alert.
 * 2. `HandoffPrompt` asks for the handoff mode and order time. If the guest closes the modal, the
 *    result is "stopped" and the bag stays at the new restaurant.
 * 3. The requested product, the menu or the bag opens: "started".
 *
 * The returned promise resolves once all modals are closed. It never rejects, and always hides the
 * busy screen.
 */
@Injectable({ providedIn: 'root' })
export class FinderService {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly overlays = inject(OverlayService);
  private readonly toasts = inject(ToastService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly sharedComponentService = inject(SharedComponentService);
  private readonly deliverySearch = inject(DeliverySearch);
  private readonly locationActions = inject(LocationActions);
  private readonly beginOrder = inject(BeginOrder);
  private readonly bagMove = inject(BagMove);
  private readonly handoffPrompt = inject(HandoffPrompt);
  private readonly inFlightCalls = new InFlightCalls();

  /** Starts a delivery to a searched place or a saved address. */
  deliverTo(
    place: GeocodeResponse | UserDeliveryAddress,
    productSlug?: string | null,
  ): Promise<OrderStart> {
    return this.joinPendingStart(async () => {
      const isOnPage = createPageCheck(this.router);
      const address =
        place instanceof GeocodeResponse
          ? this.deliverySearch.toAddress(place)
          : await this.busyScreen.showDuring(() => this.deliverySearch.findCoordinates(place));
      const restaurants = await this.busyScreen
        .showDuring(() => this.deliverySearch.findRestaurantsNear(address.geocode!))
        .catch((failure) => {
          if (isOnPage()) throw failure;
          // The order start stops below, without a message.
          return [];
        });
      return this.tryRestaurants({ restaurants, address, productSlug, isInFinder: true }, isOnPage);
    });
  }

  /** Starts an order at a restaurant from the finder. */
  basketAttempt(attempt: OrderAttempt): Promise<OrderStart> {
    return this.joinPendingStart(() => this.tryRestaurants({ ...attempt, isInFinder: true }));
  }

  /** Starts an order at the kiosk's own restaurant. */
  startAtKiosk(): Promise<OrderStart> {
    return this.joinPendingStart(async () => {
      const { kioskLocationId } = this.environment;
      const restaurant = await this.busyScreen.showDuring(() =>
        this.locationActions.find(kioskLocationId),
      );
      return this.tryRestaurants({ restaurants: [restaurant] });
    });
  }

  /** Starts an order at the selected restaurant. If it no longer exists, opens the finder. */
  startAtSelected(attempt: Omit<OrderAttempt, 'restaurants'> = {}): Promise<OrderStart> {
    return this.joinPendingStart(async () => {
      const restaurant = await this.busyScreen.showDuring(() =>
        this.locationActions.refreshLocation(),
      );
      if (restaurant) return this.tryRestaurants({ ...attempt, restaurants: [restaurant] });
      await this.busyScreen.showDuring(() => this.router.navigateByUrl('/order/change'));
      this.toasts.presentFailure(translate('Error.restaurant_not_found'));
      return 'stopped';
    });
  }

  /** Makes a second tap join the pending order start. */
  private joinPendingStart(start: () => Promise<OrderStart>): Promise<OrderStart> {
    return this.inFlightCalls.share([], async () => {
      const outcome = await start().catch((failure) => this.reportError(failure));
      // Otherwise the next menu would open the product of this canceled order.
      if (outcome !== 'started') this.clearRedirects();
      return outcome;
    });
  }

  private async tryRestaurants(
    attempt: OrderAttempt & HandoffPromptOptions,
    /** A slow order start must not open its modals over another page. */
    isOnPage = createPageCheck(this.router),
  ): Promise<OrderStart> {
    this.sharedComponentService.preload();
    const { restaurants, productSlug, isInFinder } = attempt;
    const address = attempt.address?.toDeliveryAddress();
    const requestedHandoff = address ?? (isInFinder ? 'pickup' : undefined);
    const failures: unknown[] = [];
    let newBagOffer: { restaurant: Restaurant; reason: BagCannotMoveError } | undefined;
    for (const restaurant of restaurants) {
      if (!isOnPage()) return 'stopped';
      try {
        const hasMoved = await this.busyScreen.showDuring(() =>
          this.bagMove.moveTo(restaurant, requestedHandoff, productSlug),
        );
        if (!hasMoved || !isOnPage()) return 'stopped';
      } catch (failure) {
        // These errors would be the same at every other restaurant.
        if (failure instanceof BagChangedError || isConnectionError(failure)) throw failure;
        if (failure instanceof BagCannotMoveError) newBagOffer ??= { restaurant, reason: failure };
        failures.push(failure);
        continue;
      }
      return this.continueOrder(restaurant, attempt);
    }

    if (!isOnPage()) return 'stopped';
    if (address && newBagOffer) {
      const { restaurant, reason } = newBagOffer;
      const isNew = await this.busyScreen.showDuring(() =>
        this.beginOrder.offerNewBag(restaurant, address, productSlug, reason),
      );
      return isNew ? this.continueOrder(restaurant, attempt) : 'stopped';
    }
    // A restaurant with a problem of its own may still deliver to the address.
    const problem = failures.find((failure) => !isRejection(failure));
    return address && !problem
      ? this.reportUndeliverable()
      : this.reportError(problem ?? failures.at(-1));
  }

  private async continueOrder(
    restaurant: Restaurant,
    options: HandoffPromptOptions,
  ): Promise<OrderStart> {
    const next = await this.handoffPrompt.askIfNeeded(restaurant, options);
    if (!next) return 'stopped';
    await this.busyScreen.showDuring(() =>
      next === 'bag' ? this.router.navigateByUrl('/order/my-bag') : this.openMenu(restaurant),
    );
    return 'started';
  }

  /** Opens the requested product or category, otherwise the whole menu. */
  private openMenu({ slug, menu }: Restaurant): Promise<boolean> {
    const { productRedirect, categoryRedirect } = this.store.getValue().appState;
    this.clearRedirects();
    const [firstCategory] = (this.environment.redirectToFirstCategory && menu?.categories) || [];
    const page = productRedirect
      ? [productRedirect.category_slug, productRedirect.product_slug]
      : [categoryRedirect?.category_slug ?? firstCategory?.slug];
    return this.router.navigate(menuPage(slug, ...page));
  }

  private clearRedirects(): void {
    this.store.dispatch(setProductRedirect());
    this.store.dispatch(setCategoryRedirect());
  }

  private async reportUndeliverable(): Promise<OrderStart> {
    if (this.environment.displayDeliveryUnavailableModal) {
      await this.overlays.confirm({
        title: 'Common.Labels.delivery_unavailable',
        description: 'Error.delivery_is_unavailable',
        okButtonText: 'Common.Labels.Okay',
        showXCloseBtn: false,
      });
    }
    return 'undeliverable';
  }

  private async reportError(failure: unknown): Promise<OrderStart> {
    if (failure) await this.overlays.alertFailure(failure);
    return 'stopped';
  }
}
