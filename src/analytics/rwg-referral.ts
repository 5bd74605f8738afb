/*
 * Takes the referral token from the address of a viewed page, keeps it in the event state and
 * submits it with the basket. Submitting is tried when the store has both basket and token, and
 * again when the guest goes to checkout. The token stays in the store until an order is complete
 * or the platform says that it knows it.
 */
import { inject, Injectable } from '@angular/core';
import { OloOrderingService } from '../api/ordering/olo-ordering.service';
import type { AnalyticsEvent } from '../core/analytics/analytics-event';
import { LoggerService } from '../core/logger/logger.service';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { StoreHandle } from '../core/state/root-state';

/** The platform's error code for a token that it already has. */
const tokenAlreadyKnown = 14;

/** Reports guests from Reserve with Google, whose links have a token, to the platform. */
@Injectable({ providedIn: 'root' })
export class RwgReferral {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly logger = new LoggerService('RwgReferral');

  /** Sends the token as soon as there is a basket. */
  start(): void {
    this.store
      .select(({ appState, eventState }) => (appState.basket ? eventState.rwgToken : undefined))
      .subscribe(() => void this.handleRWG());
  }

  handleEvent({ name, details }: AnalyticsEvent): void {
    if (name === 'pageViewed') this.readToken(details.url);
    if (name === 'checkoutClicked') void this.handleRWG();
    if (name === 'checkout') this.eventStateActions.setRWGToken();
  }

  private readToken(address: string): void {
    // The base is needed because page addresses can be relative, such as `/order?rwg_token=abc`.
    const token = new URL(address, document.baseURI).searchParams.get('rwg_token');
    // Later pages have no token in their address and must not clear the one already stored.
    if (token) this.eventStateActions.setRWGToken(token);
  }

  private async handleRWG(): Promise<void> {
    const { appState, eventState } = this.store.getValue();
    // The subscription can also fire without a token, for example after it was cleared.
    if (!appState.basket || !eventState.rwgToken) return;
    try {
      await this.oloOrderingService.submitBasketReferralCode(appState.basket, eventState.rwgToken);
    } catch (failure) {
      this.logger.error('The referral is not known: ', failure);
      const { error } = failure as { error?: { code?: number } };
      // After other errors the token is kept, so that the next click on checkout tries again.
      if (error?.code === tokenAlreadyKnown) this.eventStateActions.setRWGToken();
    }
  }
}
