import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../../core/config/environment';

/** Tells what the app can do where it runs: on a phone, in a browser or at a kiosk. */
@Injectable({ providedIn: 'root' })
export class UtilitiesService {
  private readonly platform = inject(Platform);
  private readonly environment = inject(ENVIRONMENT);

  /** Phones and tablets of any width, in the installed app or a browser. */
  isMobilePlatform(): boolean {
    return (
      this.environment.isMobileApp || this.platform.is('mobile') || this.platform.is('mobileweb')
    );
  }

  /** The browser of a phone. */
  isMobileWebPlatform(): boolean {
    return this.platform.is('mobileweb');
  }

  /** The installed app. */
  isMobileAppPlatform(): boolean {
    const isPhone = this.platform.is('android') || this.platform.is('ios');
    return isPhone && !this.isMobileWebPlatform();
  }

  isDesktopWidth(): boolean {
    return window.innerWidth >= 1024;
  }

  /**
   * Whether the guest can see a party's place on the waitlist and change the party. Only in the
   * installed app.
   */
  canFollowParty(): boolean {
    return this.isMobileAppPlatform();
  }

  /** False at a kiosk, whose guests order and pick up at its own restaurant. */
  canChooseRestaurant(): boolean {
    return !this.environment.isKiosk;
  }

  /**
   * False at a kiosk, which the next guest uses soon. So don't save anything there or send the
   * guest news.
   */
  isPersonalDevice(): boolean {
    return !this.environment.isKiosk;
  }
}
