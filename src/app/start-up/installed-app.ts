import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { FirebaseRemoteConfigPlugin } from '@capacitor-firebase/remote-config';
import { App } from '@capacitor/app';
import { registerPlugin } from '@capacitor/core';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar, Style } from '@capacitor/status-bar';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { compareVersions } from '../../core/device/compare-versions';
import { NativeDevice } from '../../core/device/native-device';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import { DeviceService } from '../../shared/device/device.service';
import { PushNotificationService } from '../../shared/notifications/push-notification.service';
import { StepBack } from '../../shared/shell/step-back';
import { isHomePage } from '../../shared/shell/tab';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { loadWaitlistStatusChanges } from '../../waitlist/lazy-loaders';
import { AttProvider } from '../device/att-provider';

const RemoteConfig = registerPlugin<FirebaseRemoteConfigPlugin>('FirebaseRemoteConfig');
const logger = new LoggerService('InstalledApp');

/** Higher than the priority of Ionic's own handler, which stops at the first page. */
const pageBackPriority = 1;

/** The first page for new guests. */
const greeting = '/home/onboarding';

/** Starts what only the phone app needs. No failure in here may keep the app from starting. */
@Injectable({ providedIn: 'root' })
export class InstalledApp {
  private readonly router = inject(Router);
  private readonly platform = inject(Platform);
  private readonly stepBack = inject(StepBack);
  private readonly environment = inject(ENVIRONMENT);
  private readonly device = inject(NativeDevice);
  private readonly store = inject(StoreHandle);
  private readonly attProvider = inject(AttProvider);
  private readonly deviceService = inject(DeviceService);
  private readonly pushNotifications = inject(PushNotificationService);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  /** Services that can start after the first page. */
  private readonly laterServices = [
    lazy(loadWaitlistStatusChanges),
    lazy(() => import('../links/app-links').then((file) => file.AppLinks)),
    lazy(() => import('../links/branch.service').then((file) => file.BranchService)),
    lazy(() =>
      import('../../shared/notifications/braze.service').then((file) => file.BrazeService),
    ),
  ];

  async start(): Promise<void> {
    await this.platform.ready();
    void this.setStatusBar().catch(() => undefined);
    void this.deviceService.subscribeToPause();
    void this.pushNotifications.start();
    if (this.platform.is('ios')) void this.attProvider.requestTrackingPermission();
    void this.askForUpdate().catch(() => undefined);
    // Don't return the promise: Ionic ignores further presses until it resolves, and a page may be
    // asking the guest something.
    this.platform.backButton.subscribeWithPriority(pageBackPriority, () => void this.goBack());

    await this.router.navigateByUrl(this.firstPage(), { replaceUrl: true });
    void SplashScreen.hide().catch(() => undefined);
    for (const loadService of this.laterServices) {
      loadService()
        .then((service) => service.start())
        .catch((failure) => logger.error('the app goes on without this: ', failure));
    }
    await this.reportOpening();
  }

  /** Handles Android's back button. On the app's start pages, it minimizes the app. */
  private async goBack(): Promise<void> {
    const { url } = this.router;
    await (isHomePage(url) || url === greeting ? App.minimizeApp() : this.stepBack.goBack());
  }

  private async setStatusBar(): Promise<void> {
    await StatusBar.setStyle({ style: Style.Light });
    await StatusBar.setOverlaysWebView({ overlay: false });
    await StatusBar.setBackgroundColor({ color: '#ffffff' });
  }

  private firstPage(): string {
    const { mobileAppSettings, authentication } = this.store.getValue().appState;
    if (!mobileAppSettings?.onboardingComplete) return greeting;
    return authentication ? '/home' : '/home/guest';
  }

  /**
   * Asks for an update if this version can no longer order, before the guest fills a bag in vain.
   */
  private async askForUpdate(): Promise<void> {
    const { requireForcedUpdate, firebaseUpdateKey } = this.environment;
    if (!requireForcedUpdate || !firebaseUpdateKey) return;
    await RemoteConfig.setSettings({ minimumFetchIntervalInSeconds: 3600 });
    await RemoteConfig.fetchAndActivate();
    const { value: required } = await RemoteConfig.getString({ key: firebaseUpdateKey });
    const { version } = await this.device.getAppInfo();
    if (compareVersions(version, required) >= 0) return;
    this.deviceService.notifyForcedUpdate();
    this.deviceService.updateRequired = true;
  }

  private async reportOpening(): Promise<void> {
    const report = (fromBackground: boolean) =>
      this.localAppStateActions.setTrackingEvent({
        type: TrackingEventType.ApplicationOpen,
        details: { from_background: fromBackground },
      });
    await App.addListener('appStateChange', ({ isActive }) => {
      if (isActive) report(true);
    });
    const { isActive } = await App.getState();
    if (isActive) report(false);
  }
}
