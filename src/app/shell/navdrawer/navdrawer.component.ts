import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { filter } from 'rxjs';
import { ENVIRONMENT } from '../../../core/config/environment';
import { NativeDevice } from '../../../core/device/native-device';
import { SignalsService } from '../../../core/signals/signals.service';
import { setRedirect } from '../../../core/state/app-state/app-state.actions';
import { AppStateSelectors } from '../../../core/state/app-state/app-state.selectors';
import { GenericEvent } from '../../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../../core/state/root-state';
import { hasPasswords } from '../../../core/user/auth-provider-type';
import { AccountService } from '../../../shared/account/account.service';
import { Ga4EventDirective } from '../../../shared/events/ga4-event.directive';
import { SvgIconComponent } from '../../../shared/icon/svg-icon.component';
import { OverlayService } from '../../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../../shared/platform/utilities.service';
import { MarketingSite } from '../../../shared/shell/marketing-site';
import { restaurantOfMenu } from '../../../shared/shell/menu-page';
import {
  navigationClick,
  NavigationLink,
  orderingUrl,
  pageUrl,
} from '../../../shared/shell/navigation-links';
import { NavigationService } from '../../../shared/shell/navigation.service';
import { LocalAppStateActions } from '../../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';
import { A11yService } from '../a11y.service';

/** How long the drawer takes to slide in, in milliseconds. */
const focusDelay = 500;

/** The app's menu: a panel of links that the navigation bar opens. */
@Component({
  selector: 'app-navdrawer',
  templateUrl: './navdrawer.component.html',
  styleUrl: './navdrawer.component.scss',
  imports: [Ga4EventDirective, RouterLink, SvgIconComponent, TranslatePipe],
  host: { '(document:keydown)': 'trapFocus($event)' },
})
export class NavdrawerComponent {
  private readonly router = inject(Router);
  private readonly navigation = inject(NavigationService);
  private readonly overlays = inject(OverlayService);
  private readonly a11y = inject(A11yService);
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly signalsService = inject(SignalsService);
  private readonly accountService = inject(AccountService);
  private readonly site = inject(MarketingSite);
  protected readonly environment = inject(ENVIRONMENT);
  private readonly device = inject(NativeDevice);
  private readonly selectors = inject(AppStateSelectors);

  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private readonly restaurant = toSignal(this.store.select(restaurantOfMenu));

  protected readonly menuOpen = this.navigation.drawerOpen;
  /** Ignores users without a phone number, because they are still signing up. */
  protected readonly authentication = toSignal(
    this.selectors.authentication.pipe(
      filter((user) => !user || Boolean(user.phone) || hasPasswords(this.environment)),
    ),
  );
  private readonly utilities = inject(UtilitiesService);
  protected readonly isInstalled = this.utilities.isMobileAppPlatform();
  protected readonly canChooseRestaurant = this.utilities.canChooseRestaurant();
  protected readonly appVersion = signal('');

  protected readonly mainLinks = computed((): NavigationLink[] => {
    const ordering = orderingUrl(this.restaurant());
    const menu = {
      text: 'Common.Labels.browse_menu',
      opens: '/menu',
      event: navigationClick('flyout', 'menu', ordering),
    };
    if (!this.canChooseRestaurant) return [menu];
    return [
      {
        text: 'Order.Join_Waitlist',
        opens: this.navigation.waitlistPage(),
        event: navigationClick('flyout', 'waitlist', pageUrl('waitlist')),
      },
      {
        text: 'Order.order_now',
        opens: '/order',
        event: navigationClick('flyout', 'order-now', ordering),
      },
      menu,
    ];
  });

  protected readonly userLinks: NavigationLink[] = [
    {
      text: 'Common.Labels.recent_orders',
      opens: '/order/recents',
      event: navigationClick('flyout', 'recent orders', pageUrl('orders/recents')),
    },
    {
      text: 'Account.account_settings',
      opens: '/account/settings',
      event: navigationClick('flyout', 'account settings', pageUrl('account/settings')),
    },
  ];

  protected readonly siteLinks = computed(() => [
    this.externalLink(
      'Footer.nutrition_&_allergen',
      'nutrition and allergens',
      this.site.linkTo('nutrition-and-allergens'),
    ),
    this.externalLink(
      'Footer.goods_&_gift',
      'goods and gift cards',
      this.site.linkTo('goods-and-gift-cards'),
    ),
    this.externalLink('Footer.careers', 'careers', this.environment.careersLink),
    this.externalLink('Footer.food_ethos', 'food ethos', this.site.linkTo('food-ethos')),
    this.externalLink('Footer.contact', 'contact', this.site.linkTo('contact')),
  ]);

  /** Two rows of links. */
  protected readonly legalLinks = computed(() => {
    const links = this.site.policies('flyout');
    return [links.slice(0, 3), links.slice(3)];
  });

  constructor() {
    effect((onCleanup) => {
      if (!this.menuOpen()) return;
      const cover = { dismissible: true, close: () => this.closeMenu() };
      const uncover = untracked(() => this.overlays.closeOnStepBack(cover));
      const opener = document.activeElement as HTMLElement | null;
      const timer = setTimeout(
        () => this.a11y.getFirstKeyboardFocusableElement(this.panel().nativeElement)?.focus(),
        focusDelay,
      );
      onCleanup(() => {
        uncover();
        clearTimeout(timer);
        opener?.focus();
      });
    });
    if (this.isInstalled) void this.readAppVersion();
  }

  protected closeMenu(): void {
    this.navigation.toggleNavdrawer(false);
  }

  protected trapFocus(event: KeyboardEvent): void {
    if (this.menuOpen()) this.a11y.keyboardFocusTrap(this.panel().nativeElement, event);
  }

  /**
   * Opens the home page without the fragment first. Otherwise the router would ignore the link if
   * the URL already had the fragment.
   */
  protected async navigateToOffers(): Promise<void> {
    await this.router.navigateByUrl('/', { skipLocationChange: true });
    await this.router.navigate(['/'], { fragment: 'offersSection' });
  }

  /** Prepares signing in or up, after which the guest returns to the page below the drawer. */
  protected setAuthMode(mode: 'signup' | 'login'): void {
    this.localAppStateActions.setAuthenticationMode(mode);
    this.signalsService.setAuthStartedAt('flyout');
    // On the sign-in pages themselves, keep the page that the guest came from.
    const { url } = this.router;
    if (!url.startsWith('/account')) this.store.dispatch(setRedirect(url));
    this.eventStateActions.genericEvent(
      mode === 'signup'
        ? new GenericEvent({ event: 'sign_up_start', params: {} })
        : new GenericEvent({ event_name: 'login_start', params: {} }),
    );
  }

  protected handleOnLogout(): void {
    this.closeMenu();
    void this.accountService.handleOnLogout();
  }

  private externalLink(text: string, name: string, url: string) {
    return { text, url, event: navigationClick('flyout', name, url) };
  }

  /** A browser that emulates a phone has no app version. */
  private async readAppVersion(): Promise<void> {
    const info = await this.device.getAppInfo().catch(() => undefined);
    this.appVersion.set(info?.version ?? '');
  }
}
