import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../../core/config/environment';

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
    return (this.id ??= inTime(async () => {
      const { Device } = await import('@capacitor/device');
      return (await Device.getId()).identifier;
    }));
  }

  getAppInfo(): Promise<AppInfo> {
    return (this.appInfo ??= inTime(async () => {
      const { App } = await import('@capacitor/app');
      return App.getInfo();
    }));
  }
}

/** No request waits for ever for what a plug-in does not tell. */
function inTime<Fact>(ask: () => Promise<Fact>): Promise<Fact> {
  const late = new Promise<never>((_resolve, reject) => setTimeout(reject, 2000));
  return Promise.race([ask(), late]);
}
