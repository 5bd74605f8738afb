import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '../../core/config/environment';

/** What is possible where the app runs: installed on a phone, in a browser or at a kiosk. */
@Injectable({ providedIn: 'root' })
export class UtilitiesService {
  private readonly platform = inject(Platform);
  private readonly environment = inject(ENVIRONMENT);

  /** A phone or a tablet, however wide it is: the installed app or a browser. */
  isMobilePlatform(): boolean {
    return (
      this.environment.isMobileApp || this.platform.is('mobile') || this.platform.is('mobileweb')
    );
  }

  /** A phone's browser. */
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

  /** Only the installed app is told where in line a party is, and lets it change its wishes. */
  canFollowParty(): boolean {
    return this.isMobileAppPlatform();
  }

  /** The guests of a kiosk are at the restaurant, and take the food there. */
  canChooseRestaurant(): boolean {
    return !this.environment.isKiosk;
  }

  /** A kiosk is in other hands soon: nobody can be reached there later, nor leave anything behind. */
  isPersonalDevice(): boolean {
    return !this.environment.isKiosk;
  }
}
