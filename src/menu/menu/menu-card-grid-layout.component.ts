import { computed, Directive, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Params, Router } from '@angular/router';
import { filter, map } from 'rxjs';
import { readFailure } from '../../api/failure';
import { LocationActions } from '../../api/store-actions/location-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import type { Category } from '../../core/menu/category';
import { findCategoryById } from '../../core/menu/menu-search';
import type { Restaurant } from '../../core/restaurant/restaurant';
import {
  setCategoryRedirect,
  setProduct,
  setProductRedirect,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { loadBeginOrder } from '../../shared/order/lazy-loaders';
import { goAlongWithBag } from '../../shared/order/go-along';
import { menuPage, restaurantOfMenu } from '../../shared/shell/menu-page';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { ToastService } from '../../shared/toasts/toast.service';
import { HandoffLink } from './handoff-link';
import { MenuAddress, readMenuAddress } from './menu-address';
import { MenuReports } from './menu-reports';
import { organizeCategories } from './organize-categories';

const logger = new LoggerService('MenuPage');

/**
 * Shows the menu of the restaurant in the address, and acts only while that address is open: the
 * page stays alive below others.
 */
@Directive()
export abstract class MenuCardGridLayoutComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  protected readonly router = inject(Router);
  private readonly locationActions = inject(LocationActions);
  private readonly handoffLink = inject(HandoffLink);
  private readonly reports = inject(MenuReports);
  private readonly toastService = inject(ToastService);
  private readonly beginOrder = lazy(loadBeginOrder);
  private readonly availabilityService = lazy(() =>
    import('../../handoff/availability.service').then((file) => file.AvailabilityService),
  );

  protected readonly addresses = this.router.events.pipe(
    filter((event) => event instanceof NavigationEnd),
    map(() => this.readAddress()),
    filter((address): address is MenuAddress => address?.menuPath === this.address().menuPath),
  );
  /** The last one of this page. */
  protected readonly address = toSignal(this.addresses, {
    initialValue: this.readAddress()!,
  });
  protected readonly basket = this.store.appState.basket;
  private readonly storeLocation = this.store.appState.selectedLocation;
  private readonly storeMenu = this.store.appState.selectedMenu;

  /** Links can name the restaurant by its number, too. */
  private readonly restaurantId = signal<number | undefined>(undefined);
  /** The guest may have chosen another restaurant on a page above this one. */
  protected readonly selectedLocation = computed(() => {
    const location = this.storeLocation();
    const isHere =
      location?.slug === this.address().restaurant || location?.id === this.restaurantId();
    return isHere ? location : undefined;
  });
  protected readonly selectedMenu = computed(() =>
    this.selectedLocation() ? this.storeMenu() : undefined,
  );
  /** None where there is nothing to choose from. */
  protected readonly sections = computed(() => {
    const menu = this.selectedMenu();
    const sections = menu && organizeCategories(menu);
    return sections?.allCategories.length ? sections : undefined;
  });
  /** None on the first page of the menu, which shows its sections. */
  protected readonly selectedCategory = computed(() => {
    const { category } = this.address();
    return category ? findCategoryById('slug', category, this.sections()) : undefined;
  });
  /** Takes the place of the first page in builds that have none. */
  private readonly firstCategory = computed(() =>
    this.environment.redirectToFirstCategory && !this.selectedCategory()
      ? this.sections()?.categories[0]
      : undefined,
  );
  /** Stays the same when the menu is read again. */
  private readonly shownPage = computed(
    () =>
      this.sections() &&
      !this.firstCategory() &&
      `${this.address().menuPath}/${this.selectedCategory()?.slug ?? ''}`,
  );
  /** Why there is no menu to see. */
  protected readonly failure = signal('');
  /** Whether there is a bag by now, for links to say how it is handed over. */
  private isEntered = false;
  protected readonly isOnTop = whileOnTop(() => void this.enter());

  constructor() {
    effectOnTop(() => this.shownPage() && untracked(() => this.report()));
    goAlongWithBag(this.selectedLocation, (slug) => menuPage(slug));
    effectOnTop(() => {
      const [category, address] = [this.firstCategory(), this.address()];
      // Whatever is on its way goes first.
      if (category && !this.router.currentNavigation()) void this.skipTo(category, address);
    });
    // A link can lead to the menu that is open already.
    this.addresses.pipe(takeUntilDestroyed()).subscribe(({ queryParams }) => {
      if (this.isOnTop() && this.isEntered) void this.handoffLink.follow(queryParams);
    });
  }

  private readAddress(): MenuAddress | undefined {
    return readMenuAddress(this.router.parseUrl(this.router.url));
  }

  protected async enter({ refresh = false } = {}): Promise<void> {
    this.isEntered = false;
    await this.followRedirect();
    if (!this.isOnTop()) return;
    this.store.dispatch(setProduct());
    const isNewHere = !this.selectedLocation();

    await this.loadMenu(refresh);
    const location = this.selectedLocation();
    if (!this.isOnTop() || !location || !this.selectedMenu()) return;
    // Who has chosen this restaurant in the finder to read its menu is asked how and when later,
    // unless it takes its orders elsewhere.
    if (isNewHere || this.basket() || location.cuvel?.redirect) {
      await (await this.beginOrder()).follow(location);
    }
    if (!this.isOnTop()) return;
    await this.handoffLink.follow(this.address().queryParams);
    this.isEntered = true;
    this.reports.menuViewed();
    // From then on it takes out of the bag what can't be had any more.
    if (this.isOnTop()) await this.availabilityService();
  }

  /** Opens what the guest had asked for before there was a restaurant. */
  private async followRedirect(): Promise<void> {
    const { productRedirect, categoryRedirect, selectedLocation } = this.store.getValue().appState;
    const redirect = productRedirect ?? categoryRedirect;
    if (!redirect || !selectedLocation) return;
    this.store.dispatch(productRedirect ? setProductRedirect() : setCategoryRedirect());
    const page = [redirect.category_slug, productRedirect?.product_slug];
    await this.router.navigate(menuPage(selectedLocation.slug, ...page));
  }

  /** What the device remembers of the restaurant may be weeks old, so it is always read again. */
  private async loadMenu(refresh: boolean): Promise<void> {
    this.failure.set('');
    try {
      const { restaurant, category, menuPath, queryParams } = this.address();
      const location =
        (await this.locationActions.getLocation(restaurant, refresh)) ??
        (await this.findRemembered(restaurant));
      if (!this.isOnTop()) return;
      if (!location) {
        const leadsHere = restaurantOfMenu(this.store.getValue())?.slug === restaurant;
        await this.leaveUnknown(leadsHere ? '/location/change' : '/menu');
        return;
      }
      this.restaurantId.set(location.id);
      await this.locationActions.setLocation(location);
      const sections = this.sections();
      if (!sections) this.showNothing();
      else if (category && !findCategoryById('slug', category, sections)) {
        await this.leaveUnknown(menuPath, queryParams);
      }
    } catch (failure) {
      logger.error('error - ', failure);
      if (!this.selectedMenu()) this.failure.set(readFailure(failure).message);
    }
  }

  /** A restaurant can have another address by now than the one that the device remembers. */
  private async findRemembered(slug: string): Promise<Restaurant | undefined> {
    const isRemembered = this.storeLocation()?.slug === slug;
    return isRemembered ? this.locationActions.refreshLocation() : undefined;
  }

  /** A brand can have a menu to read where a restaurant has no dishes. */
  private showNothing(): void {
    this.failure.set(translate('Menu.nothing_now'));
    this.locationActions.getGlobalMenu().catch((failure) => logger.error('global menu: ', failure));
  }

  /** Opens as much of a link as there is. */
  private async leaveUnknown(address: string, queryParams?: Params): Promise<void> {
    await this.router.navigate([address], { queryParams, replaceUrl: true });
    this.toastService.presentFailure(translate('Error.cannot_find_what_you_are_looking_for'));
  }

  private async skipTo({ slug }: Category, { menuPath, queryParams }: MenuAddress): Promise<void> {
    await this.router.navigate([menuPath, slug], { queryParams, replaceUrl: true });
  }

  private report(): void {
    const [sections, category] = [this.sections()!, this.selectedCategory()];
    if (category) this.reports.categoryShown(category);
    else this.reports.menuShown(this.selectedLocation()!, sections);
    void this.reports.describeMenu(this.selectedLocation()!, this.selectedMenu()!);
  }
}
