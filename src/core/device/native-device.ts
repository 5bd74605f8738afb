import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../config/environment';
import { withTimeout } from '../with-timeout';

interface AppInfo {
  id: string;
  version: string;
}

/** What the app knows about the device it runs on. The phone's plug-ins are loaded there alone. */
@Injectable({ providedIn: 'root' })
export class NativeDevice {
  private readonly environment = inject(ENVIRONMENT);
  private readonly platform = inject(Platform);
  private id?: () => Promise<string>;
  private appInfo?: () => Promise<AppInfo>;

  /** Whether the phone app runs in its native shell, not in a browser. */
  get isNative(): boolean {
    return this.environment.isMobileApp && this.platform.is('hybrid');
  }

  get platformName(): 'ios' | 'android' | 'kiosk' | 'web' {
    if (!this.environment.isMobileApp) return this.environment.isKiosk ? 'kiosk' : 'web';
    if (this.platform.is('ios')) return 'ios';
    return this.platform.is('android') ? 'android' : 'web';
  }

  /** Asked once: it goes with every request. */
  getId(): Promise<string> {
    this.id ??= asked(
      import('@capacitor/device')
        .then(({ Device }) => Device.getId())
        .then(({ identifier }) => identifier),
    );
    return this.id();
  }

  getAppInfo(): Promise<AppInfo> {
    this.appInfo ??= asked(import('@capacitor/app').then(({ App }) => App.getInfo()));
    return this.appInfo();
  }
}

/** Only the first requests wait for what a plug-in does not tell; what comes too late serves the next. */
function asked<Fact>(fact: Promise<Fact>): () => Promise<Fact> {
  const first = withTimeout(2, fact);
  return () => Promise.race([fact, first]);
}
