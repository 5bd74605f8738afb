import { inject, Injectable } from '@angular/core';
import {
  loadBasketActions,
  loadLocationActions,
  loadPlacedOrderActions,
  loadSessionActions,
} from '../../api/store-actions/lazy-loaders';
import { loadGroupOrdering } from '../../bag/lazy-loaders';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { FirstPagePrefetch } from './first-page-prefetch';
import { adoptPlatformClock } from './platform-clock';

/** How long the start waits for a slow server, in milliseconds. Then it uses the saved user. */
const startTimeout = 3000;

/**
 * Loads what the app must know before its first page. New guests don't have to wait for anything.
 */
@Injectable({ providedIn: 'root' })
export class StartupLoader {
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  private readonly logger = new LoggerService('StartupLoader');

  private readonly locationActions = lazy(loadLocationActions);
  private readonly sessionActions = lazy(loadSessionActions);
  private readonly basketActions = lazy(loadBasketActions);
  private readonly placedOrderActions = lazy(loadPlacedOrderActions);
  private readonly groupOrdering = lazy(loadGroupOrdering);
  private readonly firstPagePrefetch = inject(FirstPagePrefetch);

  async load(): Promise<void> {
    const { globalMenuId, envName, apiBaseUrl } = this.environment;
    const { appState, localAppState } = this.store.getValue();
    const { authentication, basket, unansweredChanges } = appState;

    if (globalMenuId) void this.attempt(async () => (await this.locationActions()).getGlobalMenu());

    const ready = Promise.all([
      authentication && this.attempt(() => this.refreshUser()),
      envName === 'local' && this.attempt(() => adoptPlatformClock(apiBaseUrl)),
    ]);
    await Promise.race([ready, new Promise((resolve) => setTimeout(resolve, startTimeout))]);

    if (basket) void this.attempt(async () => (await this.basketActions()).refreshBasket());
    if (unansweredChanges?.length) {
      void this.attempt(async () => (await this.placedOrderActions()).resolvePendingChanges());
    }
    // If the app closed during a host's checkout, this service unlocks the group order for the
    // others.
    if (localAppState.groupOrder?.status === 'locked') void this.attempt(this.groupOrdering);

    void this.attempt(() => this.firstPagePrefetch.start(location.pathname));
  }

  private async refreshUser(): Promise<void> {
    const session = await this.sessionActions();
    if (!this.environment.guestOnly) return session.refreshCuvelUser();
    // The brand no longer offers accounts, so sign out a user who is still signed in. Don't wait
    // for that, because it also rebuilds the bag.
    void session.clearAuthentication(true);
  }

  /** Logs a failure instead of stopping the start of the app. */
  private async attempt(step: () => Promise<unknown>): Promise<void> {
    try {
      await step();
    } catch (failure) {
      this.logger.error('The app starts without this: ', failure);
    }
  }
}
