import { computed, Directive, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { LocationActions } from '../../api/store-actions/location-actions';
import { OrderStartActions } from '../../api/store-actions/order-start-actions';
import { SeoService } from '../../app/document/seo.service';
import { PopoverService } from '../../app/toasts/popover.service';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import type { Category } from '../../core/menu/category';
import { findCategoryById } from '../../core/menu/menu-search';
import {
  setCategoryRedirect,
  setProduct,
  setProductRedirect,
} from '../../core/state/app-state/app-state.actions';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { HandoffLink } from '../handoff-link';
import { productImpressions } from '../product-impressions';
import { MenuAddress, readMenuAddress } from './menu-address';
import { organizeCategories } from './organize-categories';

const logger = new LoggerService('MenuPage');

/**
 * Shows the menu of the restaurant in the address, and acts only while that address is open: the
 * page stays alive below others.
 */
@Directive()
export abstract class MenuCardGridLayoutComponent {
  protected readonly environment = inject(ENVIRONMENT);
  protected readonly store = inject(StoreHandle);
  protected readonly router = inject(Router);
  protected readonly eventStateActions = inject(EventStateActions);
  private readonly selectors = inject(AppStateSelectors);
  private readonly locationActions = inject(LocationActions);
  private readonly orderStart = inject(OrderStartActions);
  private readonly seoService = inject(SeoService);
  private readonly popoverService = inject(PopoverService);
  private readonly handoffLink = inject(HandoffLink);
  private readonly availabilityService = lazy(() =>
    import('../../handoff/availability.service').then((file) => file.AvailabilityService),
  );

  protected readonly address = signal(this.readAddress()!);
  private readonly storeLocation = toSignal(this.selectors.selectedLocation);
  private readonly storeMenu = toSignal(this.selectors.selectedMenu);
  protected readonly basket = toSignal(this.selectors.basket);

  protected readonly selectedLocation = computed(() => {
    const location = this.storeLocation();
    return location?.slug === this.address().restaurant ? location : undefined;
  });
  protected readonly selectedMenu = computed(() =>
    this.selectedLocation() ? this.storeMenu() : undefined,
  );
  protected readonly sections = computed(() => {
    const menu = this.selectedMenu();
    return menu && organizeCategories(menu);
  });
  /** None on the first page of the menu, which shows its sections. */
  protected readonly selectedCategory = computed(() => {
    const { category } = this.address();
    return category ? findCategoryById('slug', category, this.sections()) : undefined;
  });
  protected readonly failed = signal(false);
  private isOnTop = false;

  constructor() {
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.follow(this.readAddress()));
  }

  private readAddress(): MenuAddress | undefined {
    return readMenuAddress(this.router.parseUrl(this.router.url));
  }

  protected follow(address: MenuAddress | undefined): void {
    const wasOnTop = this.isOnTop;
    const { menuPath, category } = this.address();
    this.isOnTop = address?.menuPath === menuPath;
    if (!address || !this.isOnTop) return;
    this.address.set(address);
    if (!wasOnTop) void this.enter();
    else if (address.category !== category) this.announce();
  }

  protected async enter(): Promise<void> {
    if (this.followRedirect()) return;
    this.store.dispatch(setProduct());
    const isNewHere = !this.selectedLocation();
    const isShown = !!this.selectedMenu();
    if (isShown) this.announce();
    await this.loadMenu();
    const selectedLocation = this.selectedLocation();
    if (!this.isOnTop || !selectedLocation || !this.selectedMenu()) return;
    if (!isShown) this.announce();
    if (isNewHere) await this.orderStart.bringBasketTo(selectedLocation);
    await this.handoffLink.follow(this.address().queryParams);
    this.fireMenuViewedEvent();
    await this.tellWhatWasAdded();
  }

  /** The product or category that the guest had asked for before there was a restaurant. */
  private followRedirect(): boolean {
    const { productRedirect, categoryRedirect, selectedLocation } = this.store.getValue().appState;
    const redirect = productRedirect ?? categoryRedirect;
    if (!redirect || !selectedLocation) return false;
    this.store.dispatch(productRedirect ? setProductRedirect() : setCategoryRedirect());
    const page = [redirect.category_slug, productRedirect?.product_slug].filter(Boolean);
    void this.router.navigate(['/location', selectedLocation.slug, 'menu', ...page]);
    return true;
  }

  protected async loadMenu(): Promise<void> {
    const { selectedLocation, basket } = this.store.getValue().appState;
    const { restaurant } = this.address();
    const isSelected = selectedLocation?.slug === restaurant;
    this.failed.set(false);
    try {
      if (isSelected) await this.locationActions.getMenu(selectedLocation);
      else if (basket) await this.locationActions.getLocation(restaurant);
      // Who has no bag yet sees the menu before there is one.
      else await this.locationActions.setLocation(restaurant);
    } catch (failure) {
      logger.error('error - ', failure);
      if (!this.isOnTop || this.selectedMenu()) return;
      if (isSelected) this.failed.set(true);
      else await this.router.navigateByUrl('/menu');
    }
  }

  /** Names the page and tells the analytics what the guest sees. */
  protected announce(): void {
    const category = this.selectedCategory();
    if (category?.products.length) {
      this.eventStateActions.productImpression(productImpressions(category, category.name));
    }
    this.addSeoData(category);
    if (this.environment.menuSchema) void this.setMenuSchema();
  }

  private async setMenuSchema(): Promise<void> {
    const schema = await import('../structured-data/menu-schema');
    const [location, menu] = [this.selectedLocation(), this.selectedMenu()];
    if (!location || !menu) return;
    schema.loadMenuSchemaToDOM(schema.getDefaultMenuSeoSchema(location, menu, this.environment));
  }

  private addSeoData(category: Category | undefined): void {
    const { vendorName, seoKeywords } = this.environment;
    const listed = category ? category.products : this.sections()!.categories;
    this.seoService.setCustomMetaData(
      category ? `${category.name} | ${vendorName}` : `Menu | ${vendorName}`,
      category ? `Order ${category.name}` : '',
      [seoKeywords, ...listed.map(({ name }) => name)].join(', '),
      '',
    );
  }

  /** Once in each run of the app. */
  private fireMenuViewedEvent(): void {
    const { appState, eventState } = this.store.getValue();
    const { basket, selectedLocation } = appState;
    if (!basket || eventState.menuViewed) return;
    this.eventStateActions.menuViewed({
      handoffMode: basket.deliverymode,
      locationName: selectedLocation?.name,
    });
  }

  private async tellWhatWasAdded(): Promise<void> {
    const availabilityService = await this.availabilityService();
    const { lastItemAdded } = availabilityService;
    if (!lastItemAdded) return;
    availabilityService.lastItemAdded = null;
    this.popoverService.presentPopover(
      'Item Added to Bag',
      `Added ${lastItemAdded} to your bag.`,
      'cart',
    );
  }
}
