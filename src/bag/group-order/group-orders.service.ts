import { inject, Injectable } from '@angular/core';
import { ApiClient, requireBody } from '../../api/api-client';
import { SHORT_TIMEOUT } from '../../api/headers/request-timeout.interceptor';
import type { GroupOrder } from '../../core/group-order/group-order';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';

/** The ordering platform's API for group orders. */
@Injectable({ providedIn: 'root' })
export class GroupOrdersService extends ApiClient {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  /** `deadline` is in the restaurant's time zone and the platform's format. */
  async createGroupOrder(
    { id }: Restaurant,
    deadline: string,
    basketid: string,
  ): Promise<GroupOrder> {
    const body = { restaurantid: id, deadline, basketid };
    const url = this.platform`/olo/grouporders`;
    const response = await this.direct<GroupOrder>('put', url, { body });
    const groupOrder = this.complete(response, { id: basketid });
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.GroupOrderCreate,
      details: { store_id: id },
    });
    return groupOrder;
  }

  async fetchGroupOrder(id: string): Promise<GroupOrder> {
    const url = this.platform`/olo/grouporders/${id}`;
    return this.complete(await this.direct<GroupOrder>('get', url), this.knownBasket(id));
  }

  /** Uses a short timeout, because the host can pay without a lock. */
  async updateGroupOrder(
    id: string,
    changes: { islocked: boolean },
    options?: { keepalive: boolean },
  ): Promise<GroupOrder> {
    const url = this.platform`/olo/grouporders/${id}`;
    const request = { body: changes, timeoutSeconds: SHORT_TIMEOUT, ...options };
    const response = await this.direct<GroupOrder>('put', url, request);
    return this.complete(response, this.knownBasket(id), changes.islocked ? 'locked' : 'open');
  }

  private knownBasket(id: string): GroupOrder['basket'] | undefined {
    const { groupOrder } = this.store.getValue().localAppState;
    return groupOrder?.id === id ? groupOrder.basket : undefined;
  }

  /** Fills in the fields that the platform can omit. */
  private complete(
    response: GroupOrder,
    basket?: GroupOrder['basket'],
    status = 'open',
  ): GroupOrder {
    const groupOrder = requireBody(response, 'id');
    const user = this.store.getValue().appState.authentication;
    const completed = {
      ...groupOrder,
      status: groupOrder.status || status,
      // Only hosts use this name, in their invitation.
      hostfullname: groupOrder.hostfullname ?? user?.firstname ?? '',
      basket: groupOrder.basket ?? basket,
    };
    return requireBody(completed, 'basket');
  }
}
