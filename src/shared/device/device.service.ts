import { DestroyRef, DOCUMENT, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Platform } from '@ionic/angular/platform';
import { firstValueFrom } from 'rxjs';
import { AlertActions } from '../../api/store-actions/alert-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import type { AlertContent } from '../../core/content/alert-content';
import { NativeDevice } from '../../core/device/native-device';
import { LoggerService } from '../../core/logger/logger.service';
import { mobileAppSettings } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { MobileAppSettings } from '../../core/user/mobile-app-settings';
import { withTimeout } from '../../core/with-timeout';
import { scrollToMiddle } from '../animation/reduced-motion';

/** Android users can share only their approximate location, which is enough to search nearby. */
type LocationPermission = 'location' | 'coarseLocation';

/** Controls the phone around the app: keyboard, screen, permissions, settings and other apps. */
@Injectable({ providedIn: 'root' })
export class DeviceService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly platform = inject(Platform);
  private readonly isNative = inject(NativeDevice).isNative;
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly destroyRef = inject(DestroyRef);
  private readonly store = inject(StoreHandle);
  private readonly alertActions = inject(AlertActions);

  private readonly logger = new LoggerService('DeviceService');

  /** The installed version is too old to order. */
  updateRequired = false;
  private isAskingForUpdate = false;

  constructor() {
    if (this.isNative) void this.scrollFieldAboveKeyboard();
  }

  /**
   * Restores the brightness and hides the keyboard when the guest leaves the app. Asks for a
   * required update when they return. Call this once, when the app starts.
   */
  async subscribeToPause(): Promise<void> {
    if (!this.isNative) return;
    const [{ ScreenBrightness }, { Keyboard }] = await Promise.all([
      import('@capacitor-community/screen-brightness'),
      import('@capacitor/keyboard'),
    ]);
    const brightness = ScreenBrightness.getBrightness().catch(() => undefined);

    this.platform.pause.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => {
      void brightness
        .then((normal) => normal && ScreenBrightness.setBrightness(normal))
        .catch(() => undefined);
      void Keyboard.hide().catch(() => undefined);
    });
    this.platform.resume.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => {
      if (this.updateRequired && this.environment.requireForcedUpdate) this.notifyForcedUpdate();
    });
  }

  waitForResume(): Promise<void> {
    return firstValueFrom(this.platform.resume);
  }

  /** Returns whether the app may read the location, without asking the guest. */
  async hasLocationPermission(kind: LocationPermission = 'location'): Promise<boolean> {
    return (await this.locationPermission(kind)) === 'granted';
  }

  /**
   * Asks for the permission if the guest hasn't decided yet. If they denied it, offers the
   * settings.
   */
  async requestLocationPermission(
    offerSettings = false,
    kind: LocationPermission = 'location',
  ): Promise<boolean> {
    const permission = await this.locationPermission(kind);
    if (permission === 'granted') return true;
    if (permission !== 'denied') return this.askForLocation(kind);
    return (
      offerSettings &&
      (await this.askToGoToSettings('location')) &&
      this.hasLocationPermission(kind).catch(() => false)
    );
  }

  /** Offers to open the phone's settings. Returns true once the guest is back from there. */
  async askToGoToSettings(kind: 'location' | 'notification'): Promise<boolean> {
    if (!this.isNative) return false;
    const agreed = await this.confirm({
      title: translate('Alert_Action.open_settings.title'),
      description: translate('Alert_Action.open_settings.description', { kind }),
      button: translate('Common.Labels.Yes'),
      closeButton: translate('Common.Labels.No'),
      hasCloseButton: true,
    });
    if (!agreed) return false;
    const back = this.waitForResume();
    if (!(await this.openAppSettings(kind))) return false;
    await back;
    return true;
  }

  /** Opens the app's own settings. On Android, the location has a page in the system settings. */
  async openAppSettings(kind: 'location' | 'notification'): Promise<boolean> {
    const { AndroidSettings, IOSSettings, NativeSettings } =
      await import('capacitor-native-settings');
    const { ApplicationDetails, Location } = AndroidSettings;
    const pages = {
      optionAndroid: kind === 'location' ? Location : ApplicationDetails,
      optionIOS: IOSSettings.App,
    };
    return NativeSettings.open(pages).then(
      ({ status }) => status,
      () => false,
    );
  }

  notifyForcedUpdate(): void {
    if (this.isAskingForUpdate) return;
    this.isAskingForUpdate = true;
    void this.confirm({
      title: translate('Alert_Action.forced_update.title'),
      description: translate('Alert_Action.forced_update.description'),
      button: translate('Alert_Action.forced_update.buttonLabel'),
      canDismiss: false,
    }).then(() => {
      this.isAskingForUpdate = false;
      this.openStorePage();
    });
  }

  /** Opens a web page, or the phone's app for a URL such as "tel:…". */
  launchBrowser(url: string, forceInApp = false): void {
    const isPage = /^https?:/i.test(url);
    if (!isPage && !/^(tel|sms|mailto|geo|maps):/i.test(url)) return;

    if (isPage && !this.isNative) {
      this.window.open(url, '_blank', 'noopener,noreferrer');
    } else if (isPage && (forceInApp || this.environment.supportsInAppBrowser)) {
      void import('@capacitor/browser').then(({ Browser }) => Browser.open({ url }));
    } else {
      // The phone opens another app, and this page stays. "_self", because iPhones only open new
      // windows right after a tap.
      this.window.open(url, '_self');
    }
  }

  /** Opens the app's page in the phone's app store. */
  openStorePage(): void {
    const { iosAppLink, androidAppLink } = this.environment;
    this.launchBrowser(this.platform.is('ios') ? iosAppLink : androidAppLink);
  }

  /** Saves the device headers that requests to the loyalty service need. */
  async initializePunchhHeaders(): Promise<void> {
    if (!this.environment.punchh) return;
    const { PunchhHelper } = await import('./punchh-helper');
    await this.savePunchhHeader('punchhDeviceId', () => PunchhHelper.getDeviceId());
    await this.savePunchhHeader('punchhUserAgent', () => PunchhHelper.getUserAgent());
  }

  /**
   * Scrolls the active field above the keyboard. Android does this itself, except for fields in
   * iframes.
   */
  private async scrollFieldAboveKeyboard(): Promise<void> {
    const { Keyboard } = await import('@capacitor/keyboard');
    await Keyboard.addListener('keyboardWillShow', () => {
      const field = this.window.document.activeElement;
      const isHidden = this.platform.is('ios') || field instanceof HTMLIFrameElement;
      if (isHidden) setTimeout(() => scrollToMiddle(field), 800);
    });
  }

  private async locationPermission(kind: LocationPermission): Promise<string> {
    const { Geolocation } = await import('@capacitor/geolocation');
    return (await withTimeout(2, Geolocation.checkPermissions()))[kind];
  }

  private async askForLocation(kind: LocationPermission): Promise<boolean> {
    const { Geolocation } = await import('@capacitor/geolocation');
    if (this.isNative) return (await Geolocation.requestPermissions())[kind] === 'granted';
    // Browsers only ask when a page reads the position.
    return Geolocation.getCurrentPosition().then(
      () => true,
      () => false,
    );
  }

  private async savePunchhHeader(
    field: 'punchhDeviceId' | 'punchhUserAgent',
    read: () => Promise<{ value: string }>,
  ): Promise<void> {
    try {
      const { value } = await read();
      const settings = this.store.getValue().appState.mobileAppSettings;
      const updated = new MobileAppSettings({ ...settings, [field]: value });
      if (value) this.store.dispatch(mobileAppSettings(updated));
    } catch (failure) {
      this.logger.error(`no ${field}: `, failure);
    }
  }

  private confirm(alert: Partial<Omit<AlertContent, 'description'>> & { description: string }) {
    return new Promise<boolean>((resolve) =>
      this.alertActions.openAlertModalWith({ ...alert, callback: resolve }),
    );
  }
}
