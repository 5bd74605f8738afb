/*
 * Runs the page on which guests choose between pickup and delivery, look for a place and start an
 * order. `enter` reads the route and begins a search, and `reset` undoes what a visit has left
 * behind; `whileOnTop` gets them as a pair. The current tab decides where a place or a position
 * goes: for pickup to `NearbySearch`, for delivery to the search box and `deliverTo`. Both ways of
 * ordering meet in `startOrder`, which loads the ordering code and then runs the step that its
 * caller passes.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { RequestCache } from '../../api/cache/request-cache';
import { loadFavoriteActions } from '../../api/store-actions/lazy-loaders';
import { ENVIRONMENT } from '../../core/config/environment';
import type { GeocodeResponse } from '../../core/geocode/geocode-response';
import { lazy } from '../../core/lazy';
import type { UserDeliveryAddress } from '../../core/order/delivery-address';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { setDashboardSeen } from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { LocationStateActions } from '../../core/state/location-state/location-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { pageTitle } from '../../shared/document/page-title';
import { SeoService } from '../../shared/document/seo.service';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { PullToRefreshComponent } from '../../shared/pull-to-refresh/pull-to-refresh.component';
import { ChunkLoadErrors } from '../../shared/shell/chunk-load-errors';
import { createPageCheck } from '../../shared/shell/page-check';
import { whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { DeliveryPanelComponent, DeliveryProblem } from '../delivery/delivery-panel.component';
import { loadFinder } from '../lazy-loaders';
import { areaOf, FinderArea } from '../finder-area';
import type { FinderService, OrderStart } from '../finder.service';
import { FinderMapComponent } from '../map/finder-map.component';
import { CustomLocationSearchComponent } from '../search/custom-location-search.component';
import { SharedLocationService } from '../shared-location.service';
import { NearbySearch } from './nearby-search';
import { PickupPanelComponent } from './pickup-panel.component';
import { TabKeysDirective } from './tab-keys.directive';

/**
 * The import runs when `openDetails` calls this, so the page itself can be shown without the
 * drawer's code.
 */
const loadDetails = () =>
  import('../details/custom-location-detail-drawer.component').then(
    (file) => file.CustomLocationDetailDrawerComponent,
  );

const titles: Record<FinderArea, string> = {
  order: 'Location.start_an_order',
  menu: 'Common.Labels.browse_menu',
  waitlist: 'Waitlist.title',
};

/** The page where guests find a restaurant or enter a delivery address, and start an order. */
@Component({
  selector: 'app-custom-location-finder',
  templateUrl: './custom-location-finder.component.html',
  styleUrl: './custom-location-finder.component.scss',
  imports: [
    CustomFooterComponent,
    CustomLocationSearchComponent,
    DeliveryPanelComponent,
    FinderMapComponent,
    IonContent,
    PickupPanelComponent,
    PullToRefreshComponent,
    SvgIconComponent,
    TabKeysDirective,
    TranslatePipe,
  ],
  // With its own `SharedLocationService`, so that a pin tapped in another finder opens nothing here.
  providers: [NearbySearch, SharedLocationService],
})
export class CustomLocationFinderComponent {
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly seoService = inject(SeoService);
  private readonly overlays = inject(OverlayService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly locationStateActions = inject(LocationStateActions);
  private readonly sharedLocationService = inject(SharedLocationService);
  private readonly requestCache = inject(RequestCache);
  private readonly chunkLoadErrors = inject(ChunkLoadErrors);
  private readonly busyScreen = inject(BusyScreen);
  /**
   * Holds a function that loads the service, not the service. Callers have to await it and deal
   * with a failed load.
   */
  private readonly finderService = lazy(loadFinder);
  private readonly favoriteActions = lazy(loadFavoriteActions);
  private readonly searchBox = viewChild.required(CustomLocationSearchComponent);
  /**
   * Undefined while the panel isn't in the view, unlike the required search box, so the methods
   * below reach it through `?.`.
   */
  protected readonly pickupPanel = viewChild(PickupPanelComponent);

  /**
   * Read once, when the component is created, and needed by `title` on the next line. A later
   * change of the URL doesn't alter either of them.
   */
  protected readonly area = areaOf(this.router.url);
  protected readonly title = titles[this.area];
  protected readonly search = inject(NearbySearch);
  private readonly authentication = this.store.appState.authentication;

  protected readonly handoffTabs = [
    { id: 'carryout', label: 'Common.Labels.Pickup' },
    { id: 'delivery', label: 'Common.Labels.Delivery' },
  ] as const;
  protected readonly currentTab = signal<'carryout' | 'delivery'>('carryout');

  /**
   * Where the environment doesn't let the map be disabled, it starts expanded and its code is
   * requested at once. Elsewhere both wait for the guest.
   */
  private readonly mapIsOpen = !this.environment.canDisableMap;
  protected readonly mapExpanded = signal(this.mapIsOpen);
  /** For a delivery, guests don't choose the restaurant, so they don't need a map. */
  protected readonly showsMap = computed(
    () => this.mapExpanded() && this.currentTab() === 'carryout',
  );
  /** Loads the map's code. Set early, when the guest is about to open the map. */
  protected readonly shouldLoadMap = signal(this.mapIsOpen);
  /**
   * 'incomplete' comes from `openPlace`, when the address lacks a part, and 'unavailable' from
   * `deliverTo`, when the attempt ends as 'undeliverable'. Undefined means that there is nothing
   * to report.
   */
  protected readonly deliveryProblem = signal<DeliveryProblem | undefined>(undefined);

  constructor() {
    whileOnTop(() => {
      this.enter();
      return () => this.reset();
    });
  }

  private enter(): void {
    // Comes first, so that a guest who is sent on to the dashboard triggers no search and no
    // request for favorites on a page they are about to leave.
    if (this.shouldShowDashboard()) {
      this.store.dispatch(setDashboardSeen());
      void this.router.navigateByUrl('/home');
      return;
    }
    const { query, actions } = this.route.snapshot.params;
    // Has to be set before `describePage` and `startSearch`, which both read the tab. Anything
    // other than 'delivery', including a missing parameter, means pickup.
    this.currentTab.set(actions === 'delivery' ? 'delivery' : 'carryout');
    this.describePage();
    if (query) {
      this.searchBox().text.set(query);
      this.search.searchByAddress(query);
    } else {
      this.startSearch();
    }
    if (this.authentication()) void this.loadFavorites();
  }

  /** Some brands show new users the dashboard once after sign-in. */
  private shouldShowDashboard(): boolean {
    if (!this.environment.loginRedirectToDashboard) return false;
    // The current navigation is null once it has ended, so the last successful one is the fallback
    // for reading how the guest got here.
    const arrival = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    // `Object(undefined)` gives an empty object, so the destructuring also works for a navigation
    // without info; `isRedirected` is then undefined and the answer is no.
    const { isRedirected } = Object(arrival?.extras.info) as { isRedirected?: boolean };
    // The comparison with `false` matters: for a signed-out guest or a user without this flag the
    // value is undefined, which must not count as unseen.
    return !!isRedirected && this.authentication()?.dashboardseen === false;
  }

  private async loadFavorites(): Promise<void> {
    try {
      await (await this.favoriteActions()).getUserFavoriteLocations();
    } catch {
      // Guests can order without seeing their favorites.
    }
  }

  /** Clears the search, so that the page starts empty when it is opened again. */
  private reset(): void {
    this.search.clear();
    this.searchBox().clearSearch();
    this.pickupPanel()?.onSubTabChange('nearby');
    // Returns to the environment's default, which isn't closed for everyone. `shouldLoadMap` keeps
    // its value, as code that has been loaded needn't be held back again.
    this.mapExpanded.set(this.mapIsOpen);
    this.deliveryProblem.set(undefined);
    this.sharedLocationService.setLocation(null);
    this.locationStateActions.requestFlyToLocation(false);
  }

  /**
   * A field with an arrow function keeps `this` when it is passed on as a value. The cache is
   * cleared first, because otherwise the panel's new requests could be answered with stored
   * responses.
   */
  protected readonly refresh = async () => {
    this.requestCache.clear();
    this.pickupPanel()?.refresh();
  };

  private describePage(): void {
    this.seoService.addSeoData(this.route);
    // The waitlist keeps the data taken from the route. The other areas go on to replace it with
    // texts for the tab: the translated label goes into the title as it is and into the
    // description in lower case.
    if (this.area === 'waitlist') return;
    const { vendorName } = this.environment;
    const isPickup = this.currentTab() === 'carryout';
    const mode = translate(isPickup ? 'Common.Labels.Pickup' : 'Common.Labels.Delivery');
    this.seoService.setCustomMetaData(
      pageTitle(translate('Location.order_online', { mode })),
      translate('Location.for_search_engines', { mode: mode.toLowerCase(), brand: vendorName }),
      isPickup ? 'food near me, pickup near me' : 'delivery, food near me, delivery near me',
      '',
      false,
    );
  }

  protected onHandoffChange(tab: 'carryout' | 'delivery'): void {
    // A tap on the tab that is already open must not wipe the guest's text. After a real change,
    // the tab is set before `startSearch`, which chooses its branch by it.
    if (tab === this.currentTab()) return;
    this.currentTab.set(tab);
    this.deliveryProblem.set(undefined);
    this.searchBox().clearSearch();
    this.sharedLocationService.setLocation(null);
    this.startSearch();
  }

  /** Searches around the device until the guest enters a place. */
  private startSearch(): void {
    // Pickup starts a search from 'idle' only. A guest who has results, looks at delivery and
    // comes back keeps them, since the state is then 'answered'.
    if (this.currentTab() === 'delivery') void this.searchBox().suggestCurrentAddress();
    else if (this.search.state() === 'idle') void this.search.start();
  }

  protected toggleMap(): void {
    // Also runs when the map is being closed, which is harmless: the signal is true by then, and
    // nothing in this class sets it back to false.
    this.shouldLoadMap.set(true);
    this.mapExpanded.update((expanded) => !expanded);
  }

  /**
   * For delivery, the position becomes an address in the search box. For pickup, it replaces the
   * typed place as the center of the search, so the text is cleared and the nearby list is brought
   * to the front before the search begins.
   */
  protected async useMyLocation(): Promise<void> {
    if (this.currentTab() === 'delivery') return this.searchBox().searchCurrentAddress();
    this.searchBox().clearSearch();
    this.pickupPanel()?.onSubTabChange('nearby');
    if (this.environment.enhancedMapFeatures) this.locationStateActions.requestFlyToLocation(true);
    this.search.searchAroundDevice();
  }

  /**
   * For pickup, any place will do as the center of a search. A delivery needs a complete address:
   * a place without a parsed address, or with one that isn't complete, sets 'incomplete' and
   * starts no order.
   */
  protected async openPlace(place: GeocodeResponse): Promise<void> {
    if (this.currentTab() === 'carryout') {
      this.pickupPanel()?.onSubTabChange('nearby');
      this.locationStateActions.requestFlyToLocation(false);
      this.search.searchAround(place);
    } else if (place.parsedAddress?.isComplete()) {
      await this.deliverTo(place);
    } else {
      this.deliveryProblem.set('incomplete');
    }
  }

  protected async deliverTo(place: GeocodeResponse | UserDeliveryAddress): Promise<void> {
    this.searchBox().stopLocating();
    // Removes the message of an earlier attempt before the new one begins. Outcomes other than
    // 'undeliverable', such as 'stopped', leave it removed.
    this.deliveryProblem.set(undefined);
    const outcome = await this.startOrder((finder) => finder.deliverTo(place, this.product));
    if (outcome === 'undeliverable') this.deliveryProblem.set('unavailable');
  }

  protected async makeBasketAt(restaurant: Restaurant): Promise<void> {
    // Undefined when the route names no product; the basket is then requested for the restaurant
    // alone.
    const { product: productSlug } = this;
    await this.startOrder((finder) =>
      finder.basketAttempt({ restaurants: [restaurant], productSlug }),
    );
  }

  private async startOrder(
    start: (finderService: FinderService) => Promise<OrderStart>,
  ): Promise<OrderStart> {
    // Created before the first await, while the guest is still on the page where they asked for
    // the order. If they have left by the time the code is loaded, `start` isn't called and the
    // result is 'stopped'.
    const isOnPage = createPageCheck(this.router);
    try {
      const finderService = await this.busyScreen.showDuring(() => this.finderService());
      return isOnPage() ? await start(finderService) : 'stopped';
    } catch {
      // The code for starting orders couldn't be loaded.
      this.chunkLoadErrors.handleFailure();
      return 'stopped';
    }
  }

  /** Loads the code for starting orders at the guest's first touch. */
  protected preloadOrderStart(): void {
    // Nobody waits for this call, so its failure is dropped to avoid an unhandled rejection.
    // `startOrder` asks for the service itself and handles a failure there.
    this.finderService().catch(() => undefined);
  }

  /** The slug of the linked product or category. */
  private get product(): string | undefined {
    return this.route.snapshot.params['product'];
  }

  protected async openDetails(location: Restaurant): Promise<void> {
    this.eventStateActions.storeViewed({ location });
    // The overlay receives the promise of the drawer's class, so `show` is called before that code
    // has arrived. A truthy result starts an order at the same restaurant; without one, nothing
    // further happens.
    if (await this.overlays.show(loadDetails(), { location })) await this.makeBasketAt(location);
  }
}
