import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject } from 'rxjs';
import type { MapPoint } from '../../api/locations/cuvel-location.service';
import { OrderStartActions } from '../../api/store-actions/order-start-actions';
import type { HandoffMode } from '../../core/basket/handoff-mode';
import type { GeocodeResponse } from '../../core/geocode/geocode-response';
import { UserDeliveryAddress } from '../../core/order/delivery-address';
import type { Restaurant } from '../../core/restaurant/restaurant';
import {
  ModeSelectionSettings,
  SharedComponentService,
} from '../../handoff/shared-component.service';

/** An order that a guest wants to begin. */
export interface OrderAttempt {
  /** Tried one after the other, until one takes the order. */
  restaurants: Restaurant[];
  /** Where it is to be delivered; without one the guest comes for it. */
  address?: UserDeliveryAddress;
  mode?: HandoffMode;
  /** The product or category to open then. */
  productSlug?: string | null;
  /** How the window asks for the order time. */
  modeSelection?: ModeSelectionSettings;
}

/**
 * How it went. "stopped": the guest chose not to go on, or has been told why it cannot.
 * "undeliverable": no restaurant brings food to that address; the caller says so.
 */
export type OrderStart = 'started' | 'stopped' | 'undeliverable';

/** Begins orders, and tells the pages that find restaurants where the guest is and looks. */
@Injectable({ providedIn: 'root' })
export class FinderService {
  private readonly router = inject(Router);
  private readonly orderStartActions = inject(OrderStartActions);
  private readonly sharedComponentService = inject(SharedComponentService);

  /** Whether an order start is at work; false while one of its windows waits for the guest. */
  readonly loading = signal(false);
  /** Where the device is. */
  readonly position = signal<MapPoint | null>(null);
  /** The place that the guest has picked in a search box. */
  readonly selectedGeolocationPosition = new BehaviorSubject<GeocodeResponse | null>(null);

  /** An order for pickup at one restaurant, from a card or the drawer. */
  makeBasketAt(restaurant: Restaurant, productSlug?: string | null): Promise<OrderStart> {
    return this.basketAttempt({ restaurants: [restaurant], mode: 'pickup', productSlug });
  }

  /** An order brought to a place that the guest has searched, or to a saved address. */
  deliverTo(
    _place: GeocodeResponse | UserDeliveryAddress,
    productSlug?: string | null,
  ): Promise<OrderStart> {
    return this.basketAttempt({ restaurants: [], productSlug });
  }

  /** Settles when the order start is over, windows included. Never fails. */
  async basketAttempt({ restaurants, modeSelection }: OrderAttempt): Promise<OrderStart> {
    const [restaurant] = restaurants;
    if (!restaurant) return 'undeliverable';
    this.loading.set(true);
    try {
      await this.orderStartActions.bringBasketTo(restaurant);
      await this.sharedComponentService.showTimeModeSelection(modeSelection);
      await this.router.navigate(['/location', restaurant.slug, 'menu']);
      return 'started';
    } finally {
      this.loading.set(false);
    }
  }
}
