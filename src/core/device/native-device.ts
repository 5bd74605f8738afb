import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../config/environment';

interface AppInfo {
  id: string;
  version: string;
}

/** What the app knows about the device it runs on. The phone's plug-ins are loaded there alone. */
@Injectable({ providedIn: 'root' })
export class NativeDevice {
  private readonly environment = inject(ENVIRONMENT);
  private readonly platform = inject(Platform);
  private id?: Promise<string>;
  private appInfo?: Promise<AppInfo>;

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
    this.id ??= import('@capacitor/device')
      .then(({ Device }) => Device.getId())
      .then(({ identifier }) => identifier);
    return inTime(this.id);
  }

  getAppInfo(): Promise<AppInfo> {
    this.appInfo ??= import('@capacitor/app').then(({ App }) => App.getInfo());
    return inTime(this.appInfo);
  }
}

/** No request waits for ever for what a plug-in does not tell; what comes too late serves the next. */
function inTime<Fact>(fact: Promise<Fact>): Promise<Fact> {
  const late = new Promise<never>((_resolve, reject) => setTimeout(reject, 2000));
  return Promise.race([fact, late]);
}
