import { computed, inject, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { LocalAppStateSelectors } from '../../core/state/local-app-state/local-app-state.selectors';
import { isInLine } from '../../core/waitlist/waitlist-party';
import { isUnderWay } from '../../orders/order-status';

/** What is going on for this guest; of several things, the one that matters most. */
@Injectable({ providedIn: 'root' })
export class GuestNews {
  private readonly selectors = inject(AppStateSelectors);
  private readonly recent = toSignal(this.selectors.recent);
  private readonly lastSessionOrder = toSignal(this.selectors.lastSessionOrder);
  private readonly basket = toSignal(this.selectors.basket);
  private readonly waitlistDetails = toSignal(inject(LocalAppStateSelectors).waitlistDetails);
  readonly user = toSignal(this.selectors.authentication);

  /** Guests without an account know only the order placed last on this device. */
  readonly order = computed(() => {
    const own = this.user() ? (this.recent() ?? []) : [];
    const orders = [...own, this.lastSessionOrder()?.orderResponse];
    return orders.find((order) => order && isUnderWay(order)) ?? undefined;
  });
  readonly orderPage = computed(() =>
    this.order()?.id === this.lastSessionOrder()?.orderResponse?.id
      ? '/order/confirmation'
      : `/order/recents/${this.order()?.id}`,
  );

  readonly party = computed(() => {
    const party = this.waitlistDetails();
    return isInLine(party) ? party : undefined;
  });

  readonly topic = computed((): 'party' | 'order' | 'bag' | undefined => {
    if (this.party()) return 'party';
    if (this.order()) return 'order';
    return this.basket()?.products.length ? 'bag' : undefined;
  });
}
