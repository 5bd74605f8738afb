import { computed, inject, Injectable } from '@angular/core';
import { visibleOrder } from '../../core/order/visible-order';
import { StoreHandle } from '../../core/state/root-state';
import { isOldParty, isOnWaitlist } from '../../core/waitlist/waitlist-party';
import { isActive } from '../../orders/order-status';

/** The guest's current party, order or bag. `topic` is the most important of them. */
@Injectable({ providedIn: 'root' })
export class GuestActivity {
  private readonly store = inject(StoreHandle);
  private readonly recent = this.store.appState.recent;
  private readonly basket = this.store.appState.basket;
  readonly hasReopenedOrder = this.store.appState.hasReopenedOrder;
  private readonly waitlistDetails = this.store.localAppState.waitlistDetails;
  readonly user = this.store.appState.authentication;
  private readonly lastOrder = computed(
    () => visibleOrder(this.store.appState.lastSessionOrder(), this.user())?.orderResponse,
  );

  /** Signed-out guests only see the last order placed on this device. */
  readonly order = computed(() => {
    const own = this.user() ? (this.recent() ?? []) : [];
    const orders = [...own, this.lastOrder()];
    return orders.find((order) => order && isActive(order)) ?? undefined;
  });
  readonly orderPage = computed(() =>
    this.order()?.id === this.lastOrder()?.id
      ? '/order/confirmation'
      : `/order/recents/${this.order()?.id}`,
  );

  /**
   * A party that joined hours ago has probably been seated, although the phone app keeps it in case
   * it's still waiting. Here, it would hide the guest's order and bag.
   */
  readonly party = computed(() => {
    const party = this.waitlistDetails();
    return isOnWaitlist(party) && !isOldParty(party) ? party : undefined;
  });

  readonly topic = computed((): 'party' | 'order' | 'bag' | undefined => {
    if (this.party()) return 'party';
    if (this.order()) return 'order';
    return this.basket()?.isEmpty() === false ? 'bag' : undefined;
  });
}
