import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../../core/config/environment';

/** What the app knows about the device it runs on. The phone's plug-ins are loaded there alone. */
@Injectable({ providedIn: 'root' })
export class NativeDevice {
  private readonly environment = inject(ENVIRONMENT);
  private readonly platform = inject(Platform);

  /** Whether the phone app runs in its native shell, not in a browser. */
  get isNative(): boolean {
    return this.environment.isMobileApp && this.platform.is('hybrid');
  }

  get platformName(): 'ios' | 'android' | 'kiosk' | 'web' {
    if (!this.environment.isMobileApp) return this.environment.isKiosk ? 'kiosk' : 'web';
    if (this.platform.is('ios')) return 'ios';
    return this.platform.is('android') ? 'android' : 'web';
  }

  async getId(): Promise<string> {
    const { Device } = await import('@capacitor/device');
    return (await Device.getId()).identifier;
  }

  async getAppInfo(): Promise<{ id: string; version: string }> {
    const { App } = await import('@capacitor/app');
    return App.getInfo();
  }
}
