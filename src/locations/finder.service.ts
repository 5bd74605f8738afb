import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { BagNews, isLost, isRefusal } from '../api/failure';
import { LocationActions } from '../api/store-actions/location-actions';
import type { BasketProduct } from '../core/basket/basket-product';
import { ENVIRONMENT } from '../core/config/environment';
import { GeocodeResponse } from '../core/geocode/geocode-response';
import { isInvited } from '../core/group-order/group-order';
import { DeliveryAddress, UserDeliveryAddress } from '../core/order/delivery-address';
import type { Restaurant } from '../core/restaurant/restaurant';
import type { AppState } from '../core/state/app-state/app-state';
import { setCategoryRedirect, setProductRedirect } from '../core/state/app-state/app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { translate } from '../core/texts/translate';
import type { Dayjs } from '../core/time/dayjs';
import { restaurantNow } from '../core/time/restaurant-time';
import { AvailabilityService, validateTimeIsFuture } from '../handoff/availability.service';
import { opensToday } from '../handoff/opening-hours';
import { OrderTimeService } from '../handoff/order-time.service';
import { isServedAt } from '../handoff/order-times';
import { ModeSelectionSettings, SharedComponentService } from '../handoff/shared-component.service';
import { BusyScreen } from '../shared/busy/busy-screen';
import { BeginOrder } from '../shared/order/begin-order';
import { OverlayService, Question } from '../shared/overlays/overlay.service';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { Deliveries } from './delivery/deliveries';

/** An order that a guest wants to begin. */
export interface OrderAttempt {
  /** Tried one after the other, until one takes the order. */
  restaurants: Restaurant[];
  /** Where it is to be delivered; without one the guest comes for it. */
  address?: UserDeliveryAddress;
  /** The product or category to open then. */
  productSlug?: string | null;
  /** How the window asks for handoff mode and order time. */
  modeSelection?: ModeSelectionSettings;
}

/**
 * How it went. "stopped": the guest chose not to go on, or has been told why it cannot.
 * "undeliverable": no restaurant brings food to that address; the caller says so.
 */
export type OrderStart = 'started' | 'stopped' | 'undeliverable';

/**
 * Begins orders. An order start goes through these states:
 *
 * - checking: does the restaurant take orders, and has it what is in the bag at the bag's time? A
 *   guest who keeps what it lacks has "stopped", and the bag stays where it was.
 * - beginning: the bag moves there, or a new one starts. Who refuses makes room for the next
 *   restaurant; after the last one it is "undeliverable", or "stopped" with an alert.
 * - asking: closed today? How and when? The time chosen before is asked again only if it does not
 *   fit. Who leaves the window has "stopped"; the bag waits at the new restaurant.
 * - arriving: the product asked for, the menu or the bag opens: "started".
 *
 * Callers wait for the one promise of `basketAttempt`. It settles when all windows are closed, never
 * fails, and takes the busy screen away on every way out.
 */
@Injectable({ providedIn: 'root' })
export class FinderService {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly utilities = inject(UtilitiesService);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly availabilityService = inject(AvailabilityService);
  private readonly orderTimes = inject(OrderTimeService);
  private readonly sharedComponentService = inject(SharedComponentService);
  private readonly beginOrder = inject(BeginOrder);
  private readonly deliveries = inject(Deliveries);
  private readonly locationActions = inject(LocationActions);
  private running?: Promise<OrderStart>;
  /** Orders that begin outside of the finder ask for their time, or not, as the finder did last. */
  private requiresTime = this.environment.alwaysRequireTimeSelection;

  /** An order brought to a place that was searched, or to a saved address. */
  deliverTo(
    place: GeocodeResponse | UserDeliveryAddress,
    productSlug?: string | null,
  ): Promise<OrderStart> {
    return this.once(async () => {
      const address =
        place instanceof GeocodeResponse
          ? this.deliveries.addressOf(place)
          : await this.deliveries.locate(place);
      const restaurants = address && (await this.deliveries.restaurantsNear(address.geocode!));
      return restaurants?.length
        ? this.attempt({ restaurants, address, productSlug }, true)
        : this.tellUndeliverable();
    });
  }

  basketAttempt(attempt: OrderAttempt): Promise<OrderStart> {
    return this.once(() => this.attempt(attempt, true));
  }

  /** An order at the restaurant in which this kiosk stands. */
  beginAtKiosk(): Promise<OrderStart> {
    return this.once(async () => {
      const restaurant = await this.locationActions.find(this.environment.kioskLocationId);
      return this.attempt({ restaurants: [restaurant] });
    });
  }

  /** An order at the restaurant that is selected. */
  beginHere(attempt: Omit<OrderAttempt, 'restaurants'> = {}): Promise<OrderStart> {
    return this.once(async () => {
      const restaurant = await this.locationActions.refreshLocation();
      return this.attempt({ ...attempt, restaurants: restaurant ? [restaurant] : [] });
    });
  }

  /** A second tap joins the order start that is under way. */
  private once(start: () => Promise<OrderStart>): Promise<OrderStart> {
    return this.busyScreen.covered(() => {
      this.running ??= start()
        .catch((failure) => this.tellFailure(failure))
        .finally(() => (this.running = undefined));
      return this.running;
    });
  }

  private async attempt(attempt: OrderAttempt, isInFinder = false): Promise<OrderStart> {
    this.sharedComponentService.readAhead();
    const hasLeft = this.watchPage();
    const isNewBag = !this.state.basket;
    const address = attempt.address?.toDeliveryAddress();
    let failure: unknown;
    for (const restaurant of attempt.restaurants) {
      try {
        if (!(await this.beginAt(restaurant, address, attempt.productSlug)) || hasLeft())
          return 'stopped';
      } catch (refusal) {
        // No other restaurant could help.
        if (refusal instanceof BagNews || isLost(refusal)) return this.tellFailure(refusal);
        failure = refusal;
        continue;
      }
      // At a kiosk and among friends, how and when is settled.
      const isSettled = !this.utilities.canChoosePlace() || isInvited(this.store.getValue());
      if (isSettled) return this.openMenu(restaurant);
      const timeFits = !isNewBag && this.chosenTimeFits(restaurant);
      if (isInFinder) this.requiresTime = !timeFits;
      const canGoOn = timeFits || (!this.requiresTime && this.isServed(restaurant));
      return canGoOn ? this.goOn(restaurant) : this.askForTime(restaurant, attempt, isInFinder);
    }

    if (hasLeft()) return 'stopped';
    return address && isRefusal(failure) ? this.tellUndeliverable() : this.tellFailure(failure);
  }

  /** Answers false when the guest would rather keep the bag as it is. */
  private async beginAt(
    restaurant: Restaurant,
    address: DeliveryAddress | undefined,
    productSlug: string | null | undefined,
  ): Promise<boolean> {
    const missing = this.beginOrder.canBringTo(restaurant) ? await this.missingAt(restaurant) : [];
    if (missing.length) {
      const agreed = await this.waitFor(this.availabilityService.confirmRemoval(missing));
      if (agreed === false) await this.router.navigateByUrl('/menu');
      if (!agreed) return false;
    }
    const arrival = await this.beginOrder.begin(restaurant, address, productSlug);
    if (!arrival) return false;
    // Only now: a bag that could not move is still whole.
    if (missing.length)
      await this.availabilityService.removeItems(await this.missingAt(restaurant));
    const known = missing.map(({ name }) => name);
    // A time that does not fit is asked for next.
    await this.beginOrder.tell(restaurant, {
      ...arrival,
      left: arrival.left.filter((name) => !known.includes(name)),
      timeRefusal: undefined,
    });
    return true;
  }

  private async missingAt(restaurant: Restaurant): Promise<BasketProduct[]> {
    if (!validateTimeIsFuture(this.state.basket)) await this.renewTime();
    return this.availabilityService.checkForUnavailableProducts(restaurant);
  }

  /** The platform moves no bag whose time has passed. Where it can't be had now, the guest is asked later. */
  private async renewTime(): Promise<void> {
    await this.orderTimes.write('ASAP').catch(() => undefined);
  }

  /** Whether the time that was chosen for the bag can be had here, too, and the way it is handed over. */
  private chosenTimeFits(restaurant: Restaurant): boolean {
    const chosen = this.store.getValue().localAppState.selectedOrderTime;
    return !!chosen && this.isServed(restaurant, chosen === 'ASAP' ? undefined : chosen);
  }

  /** Whether the bag can be had at this time, else at once. */
  private isServed(restaurant: Restaurant, time?: Dayjs): boolean {
    const now = restaurantNow(restaurant.utcoffset);
    return isServedAt(restaurant, this.state.basket, time ?? now, now);
  }

  private async goOn(restaurant: Restaurant): Promise<OrderStart> {
    await this.waitFor(this.orderTimes.restore());
    if (this.state.basket?.isEmpty()) return this.openMenu(restaurant);
    await this.router.navigateByUrl('/order/my-bag');
    return 'started';
  }

  private async askForTime(
    restaurant: Restaurant,
    { modeSelection }: OrderAttempt,
    isInFinder: boolean,
  ): Promise<OrderStart> {
    const { basket } = this.state;
    const { timeSelectionAtCheckout, bypassHandoffModeSelection } = this.environment;
    const isClosed = !timeSelectionAtCheckout && !opensToday(restaurant, basket);
    if (isClosed && (await this.wouldRatherBrowse(restaurant))) return this.openMenu(restaurant);
    if (!(await this.acceptsMinimum(restaurant))) return 'stopped';

    // The finder has asked how the guest gets the food.
    const asksHandoff = basket?.isPickup() && !isInFinder && !modeSelection?.hideHandOffSelection;
    if (timeSelectionAtCheckout && (bypassHandoffModeSelection || !asksHandoff)) {
      return this.openMenu(restaurant);
    }
    const saved = await this.waitFor(
      this.sharedComponentService.showTimeModeSelection({
        currentMode: basket?.isPickup() ? 'handoff' : 'time',
        ...modeSelection,
      }),
    );
    return saved ? this.openMenu(restaurant) : 'stopped';
  }

  private wouldRatherBrowse({ supportedtimemodes }: Restaurant): Promise<boolean> {
    const takesLaterOrders = supportedtimemodes.includes('advance');
    return this.ask({
      title: 'Error.something_wrong',
      description: 'Error.location_is_closed_you_can_browse_menu',
      okButtonText: 'Common.Labels.browse_the_menu',
      cancelButtonText: takesLaterOrders ? 'Common.Labels.place_future_day_order' : '',
      showXCloseBtn: takesLaterOrders,
    });
  }

  private async acceptsMinimum({ minimumdeliveryorder: min }: Restaurant): Promise<boolean> {
    const applies = this.environment.displayMinimumOrderConfirmation && min;
    if (!applies || !this.state.basket?.isInHouseDelivery()) return true;
    return this.ask({
      title: 'Common.Labels.heads_up',
      description: translate('Order.min_delivery_info', { min }),
      cancelButtonText: 'Common.Labels.Cancel',
    });
  }

  /** Opens what the guest came for, else the whole menu. */
  private async openMenu({ slug, menu }: Restaurant): Promise<OrderStart> {
    const { productRedirect, categoryRedirect } = this.state;
    this.store.dispatch(setProductRedirect());
    this.store.dispatch(setCategoryRedirect());
    const [firstCategory] = (this.environment.redirectToFirstCategory && menu?.categories) || [];
    const page = productRedirect
      ? [productRedirect.category_slug, productRedirect.product_slug]
      : [categoryRedirect?.category_slug ?? firstCategory?.slug];
    await this.router.navigate(['/location', slug, 'menu', ...page.filter(Boolean)]);
    return 'started';
  }

  private async tellUndeliverable(): Promise<OrderStart> {
    if (this.environment.displayDeliveryUnavailableModal) {
      await this.ask({
        title: 'Common.Labels.delivery_unavailable',
        description: 'Error.delivery_is_unavailable',
      });
    }
    return 'undeliverable';
  }

  private async tellFailure(failure: unknown): Promise<OrderStart> {
    if (failure) await this.waitFor(this.overlays.alertFailure(failure));
    return 'stopped';
  }

  private ask(question: Question): Promise<boolean> {
    const okButtonText = 'Common.Labels.Okay';
    return this.waitFor(this.overlays.ask({ okButtonText, showXCloseBtn: false, ...question }));
  }

  private waitFor<Answer>(window: Promise<Answer>): Promise<Answer> {
    return this.busyScreen.uncovered(window);
  }

  /** A slow order start opens no window over another page. */
  private watchPage(): () => boolean {
    const latest = () => this.router.lastSuccessfulNavigation()?.id ?? 0;
    const first = this.router.currentNavigation()?.id ?? latest();
    return () => latest() > first;
  }

  private get state(): AppState {
    return this.store.getValue().appState;
  }
}
