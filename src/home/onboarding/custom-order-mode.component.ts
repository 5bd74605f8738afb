import { Component, computed, inject, resource, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { CmsService } from '../../api/content/cms.service';
import { ENVIRONMENT } from '../../core/config/environment';
import type { OnboardingScreen } from '../../core/content/onboarding-screen';
import { isNowWithin } from '../../core/content/validity';
import { mobileAppSettings, setRedirect } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { MobileAppSettings } from '../../core/user/mobile-app-settings';
import type { CarouselOptions } from '../../shared/carousel/carousel-options';
import { CarouselComponent } from '../../shared/carousel/carousel.component';
import { CustomCmsDataDirective } from '../../shared/content/custom-cms-data.directive';
import { DeviceService } from '../../shared/device/device.service';
import { LocalNotificationService } from '../../shared/notifications/local-notification.service';
import { NavigationService } from '../../shared/shell/navigation.service';
import { whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { StartSignIn } from '../start-sign-in';

/**
 * The phone app's first page. It introduces the brand and offers sign-up, login or an order as a
 * guest.
 */
@Component({
  selector: 'app-custom-order-mode',
  templateUrl: './custom-order-mode.component.html',
  styleUrl: './custom-order-mode.component.scss',
  imports: [CarouselComponent, CustomCmsDataDirective, IonContent, RouterLink, TranslatePipe],
})
export class CustomOrderModeComponent {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly cmsService = inject(CmsService);
  private readonly navigation = inject(NavigationService);
  protected readonly environment = inject(ENVIRONMENT);
  private readonly deviceService = inject(DeviceService);
  protected readonly startSignIn = inject(StartSignIn);

  protected readonly view = signal<'onboarding' | 'guest' | 'start'>('onboarding');
  private readonly loaded = resource({ loader: () => this.cmsService.getCMSOnboardingScreens() });

  /** The screens that are live now. If there are none, a default greeting. */
  protected readonly screens = computed((): OnboardingScreen[] => {
    if (this.view() === 'guest') return [greeting()];
    if (this.loaded.isLoading()) return [];
    const all = this.loaded.hasValue() ? this.loaded.value() : [];
    const live = all.filter(({ startsAt, endsAt }) => isNowWithin(startsAt, endsAt));
    return live.length ? live : [greeting()];
  });
  protected readonly currentSlideIndex = signal(0);
  protected readonly screen = computed(() => this.screens()[this.currentSlideIndex()]);
  protected readonly carousel: CarouselOptions = { dots: true };

  constructor() {
    inject(LocalNotificationService)
      .requestLocalNotificationPermissions()
      .catch(() => undefined);
    whileOnTop(() => {
      this.view.set(this.chooseView());
      this.navigation.hideNavBar();
      return () => {
        this.navigation.showNavBar();
        this.complete();
      };
    });
  }

  private chooseView(): 'onboarding' | 'guest' | 'start' {
    const { authentication, mobileAppSettings: settings } = this.store.getValue().appState;
    const isFirstPage = /onboard|^\/order\/app-home$/.test(this.router.url);
    if (!isFirstPage) return authentication || this.environment.disableDelivery ? 'start' : 'guest';
    const isPending = this.environment.requireOnBoarding && !settings?.onboardingComplete;
    return isPending ? 'onboarding' : 'start';
  }

  /** Completes the onboarding, so that the app starts with the home page from now on. */
  private complete(): void {
    const { mobileAppSettings: settings } = this.store.getValue().appState;
    if (!settings?.onboardingComplete) {
      const completed = new MobileAppSettings({ ...settings, onboardingComplete: true });
      this.store.dispatch(mobileAppSettings(completed));
      void this.deviceService.initializePunchhHeaders();
    }
    this.store.dispatch(setRedirect());
  }
}

function greeting(): OnboardingScreen {
  return {
    imageUrl: '/assets/images/home-page-hero.jpg',
    imageAlt: translate('Dashboard.picture'),
    text: translate('Dashboard.brighten_your_day'),
    description: translate('Dashboard.made_to_order'),
  };
}
