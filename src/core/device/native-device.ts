import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../config/environment';
import { withTimeout } from '../with-timeout';

interface AppInfo {
  id: string;
  version: string;
}

/** Information about the device. Only this class loads the phone's plugins for it. */
@Injectable({ providedIn: 'root' })
export class NativeDevice {
  private readonly environment = inject(ENVIRONMENT);
  private readonly platform = inject(Platform);
  private id?: () => Promise<string>;
  private appInfo?: () => Promise<AppInfo>;

  /** Whether the app runs as a native phone app, not in a browser. */
  get isNative(): boolean {
    return this.environment.isMobileApp && this.platform.is('hybrid');
  }

  get platformName(): 'ios' | 'android' | 'kiosk' | 'web' {
    if (!this.environment.isMobileApp) return this.environment.isKiosk ? 'kiosk' : 'web';
    if (this.platform.is('ios')) return 'ios';
    return this.platform.is('android') ? 'android' : 'web';
  }

  /** Cached, because every request includes it. */
  getId(): Promise<string> {
    this.id ??= cacheCall(
      import('@capacitor/device')
        .then(({ Device }) => Device.getId())
        .then(({ identifier }) => identifier),
    );
    return this.id();
  }

  getAppInfo(): Promise<AppInfo> {
    this.appInfo ??= cacheCall(import('@capacitor/app').then(({ App }) => App.getInfo()));
    return this.appInfo();
  }
}

/**
 * Caches the result of a plugin call. It times out after 2 seconds, and later calls then fail at
 * once, until the plugin responds.
 */
function cacheCall<Result>(result: Promise<Result>): () => Promise<Result> {
  const first = withTimeout(2, result);
  return () => Promise.race([result, first]);
}
