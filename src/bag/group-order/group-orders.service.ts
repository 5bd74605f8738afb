import { inject, Injectable } from '@angular/core';
import { ApiClient, requireBody } from '../../api/api-client';
import { SHORT_TIMEOUT } from '../../api/headers/request-timeout.interceptor';
import type { GroupOrder } from '../../core/group-order/group-order';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';

/** The ordering platform's API for group orders. */
@Injectable({ providedIn: 'root' })
export class GroupOrdersService extends ApiClient {
  private readonly localAppStateActions = inject(LocalAppStateActions);

  /** `deadline` is in the restaurant's time zone and the platform's format. */
  async createGroupOrder(
    { id }: Restaurant,
    deadline: string,
    basketid: string,
  ): Promise<GroupOrder> {
    const body = { restaurantid: id, deadline, basketid };
    const url = this.platform`/olo/grouporders`;
    const groupOrder = requireBody(await this.direct<GroupOrder>('put', url, { body }), 'id');
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.GroupOrderCreate,
      details: { store_id: id },
    });
    return groupOrder;
  }

  async fetchGroupOrder(id: string): Promise<GroupOrder> {
    return requireBody(
      await this.direct<GroupOrder>('get', this.platform`/olo/grouporders/${id}`),
      'id',
      'basket',
    );
  }

  /** Uses a short timeout, because the host can pay without a lock. */
  async updateGroupOrder(
    id: string,
    changes: { islocked: boolean },
    options?: { keepalive: boolean },
  ): Promise<GroupOrder> {
    const url = this.platform`/olo/grouporders/${id}`;
    const request = { body: changes, timeoutSeconds: SHORT_TIMEOUT, ...options };
    return requireBody(await this.direct<GroupOrder>('put', url, request), 'id');
  }
}
