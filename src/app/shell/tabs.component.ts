import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  Router,
} from '@angular/router';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { restaurantOfMenu } from '../../shared/shell/menu-page';
import { navigationClick, orderingUrl, pageUrl } from '../../shared/shell/navigation-links';
import { NavigationService } from '../../shared/shell/navigation.service';
import { NetworkService } from '../../shared/shell/network.service';
import { PageStack } from '../../shared/shell/page-stack';
import { hasTabBar, isWaitlistFinder, Tab, tabOf } from '../../shared/shell/tab';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { AddedToBagToast } from '../../shared/toasts/added-to-bag-toast';
import { AppWideAlert } from '../overlays/app-wide-alert';
import { CustomNavbarComponent } from './navbar/custom-navbar.component';
import { PageFocus } from './page-focus';
import { StrayTapsComponent } from './stray-taps.component';

/** The shell around all pages: navigation bar, router outlet and tab bar. */
@Component({
  selector: 'app-tabs',
  templateUrl: './tabs.component.html',
  styleUrl: './tabs.component.scss',
  imports: [CustomNavbarComponent, IonRouterOutlet, StrayTapsComponent, TranslatePipe],
})
export class TabsComponent {
  private readonly router = inject(Router);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly store = inject(StoreHandle);

  protected readonly utilities = inject(UtilitiesService);
  private readonly navigation = inject(NavigationService);
  protected readonly navbarHidden = this.navigation.navbarHidden;
  protected readonly connected = inject(NetworkService).connected;
  protected readonly pageStack = inject(PageStack);
  protected readonly pageFocus = inject(PageFocus);

  protected readonly entries = [
    {
      tab: Tab.Home,
      label: this.utilities.isMobileWebPlatform() ? 'Common.Labels.my_mv' : 'Common.Labels.Home',
    },
    { tab: Tab.Order, label: 'Common.Labels.Order' },
    { tab: Tab.Menu, label: 'Common.Labels.menu' },
    { tab: Tab.Waitlist, label: 'Common.Labels.waitlist_tab' },
  ];
  protected readonly showBottomNav = signal(false);
  protected readonly selectedTab = signal<Tab>(Tab.None);
  private manuallySelectedTab?: Tab;

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.updateTabs(event.urlAfterRedirects);
      else if (staysOnPage(event)) this.manuallySelectedTab = undefined;
    });

    inject(AppWideAlert).watch.pipe(takeUntilDestroyed()).subscribe();
    inject(AddedToBagToast).watch.pipe(takeUntilDestroyed()).subscribe();
  }

  protected onTabClick(tab: Tab): void {
    const page = tab === Tab.Waitlist ? this.navigation.waitlistPage() : `/${tab}`;
    // The selected tab does nothing, except for guests in line who went back to the restaurants.
    const leadsToParty = page === this.navigation.partyPage && isWaitlistFinder(this.router.url);
    if (tab === this.selectedTab() && !leadsToParty) return;
    this.manuallySelectedTab = tab;
    void this.router.navigateByUrl(page);

    const ordering = tab === Tab.Menu || tab === Tab.Order;
    const url = ordering ? orderingUrl(restaurantOfMenu(this.store.getValue())) : pageUrl(tab);
    const { event_name, params } = navigationClick('footer', tab, url);
    this.eventStateActions.genericEvent(new GenericEvent({ event: event_name, params }));
  }

  private updateTabs(url: string): void {
    this.showBottomNav.set(this.utilities.canChooseRestaurant() && hasTabBar(url));
    this.selectedTab.set(tabOf(url, this.manuallySelectedTab));
    this.manuallySelectedTab = undefined;
  }
}

const continuedBy: (NavigationCancellationCode | undefined)[] = [
  NavigationCancellationCode.Redirect,
  NavigationCancellationCode.SupersededByNewNavigation,
];

/** Returns whether the navigation ended without changing the page and without being replaced. */
function staysOnPage(event: Event): boolean {
  if (event instanceof NavigationCancel) return !continuedBy.includes(event.code);
  return event instanceof NavigationSkipped || event instanceof NavigationError;
}
