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
import { ToastService } from '../shared/toasts/toast.service';
import { Deliveries } from './delivery/deliveries';
import { BagMove } from './order-start/bag-move';
import { HandoffPrompt, Inquiry } from './order-start/handoff-prompt';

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
 * Begins orders, in three steps:
 *
 * 1. The bag moves to the restaurant, or a new one starts there (`BagMove`). Who refuses makes room
 *    for the next restaurant; after the last one it is "undeliverable", or "stopped" with an alert.
 * 2. The guest says how and when to have the food (`HandoffPrompt`). Who leaves the window has
 *    "stopped"; the bag waits at the new restaurant.
 * 3. The product asked for, the menu or the bag opens: "started".
 *
 * Callers wait for one promise. It settles when all windows are closed, never fails, and takes the
 * busy screen away on every way out.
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
  private readonly deliveries = inject(Deliveries);
  private readonly locationActions = inject(LocationActions);
  private readonly beginOrder = inject(BeginOrder);
  private readonly bagMove = inject(BagMove);
  private readonly handoffPrompt = inject(HandoffPrompt);
  private readonly runs = new InFlightCalls();

  /** An order brought to a place that was searched, or to a saved address. */
  deliverTo(
    place: GeocodeResponse | UserDeliveryAddress,
    productSlug?: string | null,
  ): Promise<OrderStart> {
    return this.once(async () => {
      const address =
        place instanceof GeocodeResponse
          ? this.deliveries.addressOf(place)
          : await this.busyScreen.showDuring(() => this.deliveries.locate(place));
      const restaurants = await this.busyScreen.showDuring(() =>
        this.deliveries.restaurantsNear(address.geocode!),
      );
      return restaurants.length
        ? this.attempt({ restaurants, address, productSlug, isInFinder: true })
        : this.tellUndeliverable();
    });
  }

  /** An order at a restaurant that the guest has just found. */
  basketAttempt(attempt: OrderAttempt): Promise<OrderStart> {
    return this.once(() => this.attempt({ ...attempt, isInFinder: true }));
  }

  /** An order at the restaurant in which this kiosk stands. */
  beginAtKiosk(): Promise<OrderStart> {
    return this.once(async () => {
      const { kioskLocationId } = this.environment;
      const restaurant = await this.busyScreen.showDuring(() =>
        this.locationActions.find(kioskLocationId),
      );
      return this.attempt({ restaurants: [restaurant] });
    });
  }

  /** An order at the restaurant that is selected; where that is gone, the guest chooses another. */
  beginHere(attempt: Omit<OrderAttempt, 'restaurants'> = {}): Promise<OrderStart> {
    return this.once(async () => {
      const restaurant = await this.busyScreen.showDuring(() =>
        this.locationActions.refreshLocation(),
      );
      if (restaurant) return this.attempt({ ...attempt, restaurants: [restaurant] });
      await this.busyScreen.showDuring(() => this.router.navigateByUrl('/order/change'));
      this.toasts.presentFailure(translate('Error.restaurant_not_found'));
      return 'stopped';
    });
  }

  /** A second tap joins the order start that is under way. */
  private once(start: () => Promise<OrderStart>): Promise<OrderStart> {
    return this.runs.share([], async () => {
      const outcome = await start().catch((failure) => this.tellFailure(failure));
      // The next menu would lead to what the guest has given up.
      if (outcome !== 'started') this.clearRedirects();
      return outcome;
    });
  }

  private async attempt(attempt: OrderAttempt & Inquiry): Promise<OrderStart> {
    this.sharedComponentService.readAhead();
    const hasLeft = this.watchPage();
    const { restaurants, productSlug, isInFinder } = attempt;
    const address = attempt.address?.toDeliveryAddress();
    const asked = address ?? (isInFinder ? 'pickup' : undefined);
    let refusal: unknown;
    let willing: { restaurant: Restaurant; reason: BagCannotMoveError } | undefined;
    for (const restaurant of restaurants) {
      try {
        const isThere = await this.busyScreen.showDuring(() =>
          this.bagMove.bringTo(restaurant, asked, productSlug),
        );
        if (!isThere || hasLeft()) return 'stopped';
      } catch (failure) {
        // No other restaurant could help.
        if (failure instanceof BagChangedError || isConnectionError(failure)) throw failure;
        if (failure instanceof BagCannotMoveError) willing ??= { restaurant, reason: failure };
        refusal = failure;
        continue;
      }
      return this.goOn(restaurant, attempt);
    }

    if (hasLeft()) return 'stopped';
    if (address && willing) {
      const { restaurant, reason } = willing;
      const isNew = await this.busyScreen.showDuring(() =>
        this.beginOrder.beginAnew(restaurant, address, productSlug, reason),
      );
      return isNew ? this.goOn(restaurant, attempt) : 'stopped';
    }
    return address && isRejection(refusal) ? this.tellUndeliverable() : this.tellFailure(refusal);
  }

  private async goOn(restaurant: Restaurant, inquiry: Inquiry): Promise<OrderStart> {
    const next = await this.handoffPrompt.settle(restaurant, inquiry);
    if (!next) return 'stopped';
    await this.busyScreen.showDuring(() =>
      next === 'bag' ? this.router.navigateByUrl('/order/my-bag') : this.openMenu(restaurant),
    );
    return 'started';
  }

  /** Opens what the guest came for, else the whole menu. */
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

  private async tellUndeliverable(): Promise<OrderStart> {
    if (this.environment.displayDeliveryUnavailableModal) {
      await this.overlays.ask({
        title: 'Common.Labels.delivery_unavailable',
        description: 'Error.delivery_is_unavailable',
        okButtonText: 'Common.Labels.Okay',
        showXCloseBtn: false,
      });
    }
    return 'undeliverable';
  }

  private async tellFailure(failure: unknown): Promise<OrderStart> {
    if (failure) await this.overlays.alertFailure(failure);
    return 'stopped';
  }

  /** A slow order start opens no window over another page. */
  private watchPage(): () => boolean {
    const latest = () => this.router.lastSuccessfulNavigation()?.id ?? 0;
    const first = this.router.currentNavigation()?.id ?? latest();
    return () => latest() > first;
  }
}
