/*
 * Renders the router outlet, the busy indicator and the toasts, and sets the app's background work
 * going from its constructor. Watchers are subscribed at once and end with the component. Heavier
 * services are loaded lazily, several of them only once the first page is idle, and the
 * environment decides which of them run at all. Failures of the optional parts that are caught
 * here do not disturb the page.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { loadTips } from '../bag/lazy-loaders';
import { AnalyticsEventQueue } from '../core/analytics/analytics-event-queue';
import { ENVIRONMENT } from '../core/config/environment';
import { lazy } from '../core/lazy';
import { StoreHandle } from '../core/state/root-state';
import { AccountService } from '../shared/account/account.service';
import { ChunkLoadErrors } from '../shared/shell/chunk-load-errors';
import { DefaultBusyComponent } from './busy/default-busy.component';
import { BasketExpiry } from './start-up/basket-expiry';
import { BotProtection } from './start-up/bot-protection';
import { CmsOptions } from './start-up/cms-options';
import { firstPageIdle } from './start-up/first-page-idle';
import { BrokenImages } from './start-up/broken-images';
import { NavigationRules } from './start-up/navigation-rules';
import { TimeRefresh } from './start-up/time-refresh';
import { BagTabSync } from './start-up/bag-tab-sync';
import { PartyTabSync } from './start-up/party-tab-sync';
import { ToastsComponent } from './toasts/toasts.component';

/** The root component: starts everything that runs for as long as the app is open. */
@Component({
  selector: 'app-root',
  template: `
    <ion-app>
      <router-outlet />
      @if (loading()) {
        <app-default-busy />
      }
      <app-toasts />
    </ion-app>
  `,
  imports: [DefaultBusyComponent, IonApp, RouterOutlet, ToastsComponent],
})
export class RootComponent {
  protected readonly loading = inject(StoreHandle).localAppState.loading;

  constructor() {
    // Without an argument, takeUntilDestroyed needs an injection context, so these subscriptions
    // have to be made directly in the constructor and not in a later callback.
    inject(NavigationRules).watch.pipe(takeUntilDestroyed()).subscribe();
    inject(TimeRefresh).watch.pipe(takeUntilDestroyed()).subscribe();
    inject(BasketExpiry).watch.pipe(takeUntilDestroyed()).subscribe();
    inject(BagTabSync).watch.pipe(takeUntilDestroyed()).subscribe();
    inject(PartyTabSync).watch.pipe(takeUntilDestroyed()).subscribe();
    inject(BrokenImages).watch.pipe(takeUntilDestroyed()).subscribe();
    inject(ChunkLoadErrors).watch.pipe(takeUntilDestroyed()).subscribe();
    // Starts loading by itself.
    inject(CmsOptions);
    // A failed start is swallowed, and the rest of the constructor does not wait for it.
    inject(BotProtection)
      .start()
      .catch(() => undefined);
    // One promise shared by analytics, tips and welcome, so they all wait for the same moment.
    const atRest = firstPageIdle();
    this.startAnalytics(atRest);
    const { isKiosk, isMobileApp, cuvelEnv, tipAuto } = inject(ENVIRONMENT);
    // Without automatic tips, this service loads with the bag.
    if (tipAuto) atRest.then(lazy(loadTips)).catch(() => undefined);
    // A kiosk starts its visit watcher without waiting for the idle page, and skips the sign-in
    // and the welcome below.
    if (isKiosk) {
      const kioskVisit = lazy(() =>
        import('../shared/kiosk/kiosk-visit').then((file) => file.KioskVisit),
      );
      void kioskVisit().then((visit) => visit.watch());
    } else {
      // Injected here because the injection context is gone by the time the promise callbacks run.
      const accountService = inject(AccountService);
      const welcome = lazy(() => import('./start-up/welcome').then((file) => file.Welcome));
      // The order matters: the welcome is loaded only after the sign-in has been resumed. If that
      // step fails, no welcome is shown and the error goes no further.
      atRest
        .then(() => accountService.resumeSignIn())
        .then(welcome)
        .then((message) => message.show())
        .catch(() => undefined);
    }
    // Independent of the kiosk branch above; either condition is enough.
    if (isMobileApp || cuvelEnv === 'hybrid-app') {
      const installedApp = lazy(() =>
        import('./start-up/installed-app').then((file) => file.InstalledApp),
      );
      void installedApp().then((app) => app.start());
    }
  }

  /** Loads the analytics late. `AnalyticsEventQueue` records the events until then. */
  private startAnalytics(atRest: Promise<void>): void {
    const raisedEvents = inject(AnalyticsEventQueue);
    const analytics = lazy(() =>
      import('../analytics/tracking-event.service').then((file) => file.TrackingEventService),
    );
    // If loading or initialising fails, the queue is told to stop, since no service will come to
    // take over its events.
    atRest
      .then(analytics)
      .then((service) => service.init())
      .catch(() => raisedEvents.stop());
  }
}
