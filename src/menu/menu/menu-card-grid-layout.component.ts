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
import { followSelectedRestaurant } from '../../shared/order/follow-selected-restaurant';
import { menuPage, restaurantOfMenu } from '../../shared/shell/menu-page';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { ToastService } from '../../shared/toasts/toast.service';
import { HandoffLink } from './handoff-link';
import { MenuUrl, parseMenuUrl } from './menu-url';
import { MenuReports } from './menu-reports';
import { organizeCategories } from './organize-categories';

const logger = new LoggerService('MenuPage');

/**
 * Loads the menu of the restaurant in the URL. The page stays alive below others, so it only acts
 * while its own URL is open.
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

  protected readonly menuUrls = this.router.events.pipe(
    filter((event) => event instanceof NavigationEnd),
    map(() => this.readUrl()),
    filter((url): url is MenuUrl => url?.menuPath === this.menuUrl().menuPath),
  );
  /** The latest URL of this page. */
  protected readonly menuUrl = toSignal(this.menuUrls, {
    initialValue: this.readUrl()!,
  });
  protected readonly basket = this.store.appState.basket;
  private readonly storeLocation = this.store.appState.selectedLocation;
  private readonly storeMenu = this.store.appState.selectedMenu;

  /** Links can also contain the restaurant's ID instead of its slug. */
  private readonly restaurantId = signal<number | undefined>(undefined);
  /** Undefined if the guest has selected another restaurant on a page above this one. */
  protected readonly selectedLocation = computed(() => {
    const location = this.storeLocation();
    const isSelected =
      location?.slug === this.menuUrl().restaurant || location?.id === this.restaurantId();
    return isSelected ? location : undefined;
  });
  protected readonly selectedMenu = computed(() =>
    this.selectedLocation() ? this.storeMenu() : undefined,
  );
  private readonly organizedMenu = computed(() => {
    const menu = this.selectedMenu();
    return menu && organizeCategories(menu);
  });
  /**
   * Undefined if there is nothing to show. The category in the URL can exist although
   * `allCategories` is empty, because that list only has categories with a type.
   */
  protected readonly sections = computed(() => {
    const organizedMenu = this.organizedMenu();
    const hasContent = organizedMenu?.allCategories.length || this.selectedCategory();
    return hasContent ? organizedMenu : undefined;
  });
  /** Undefined on the menu's first page, which shows all sections. */
  protected readonly selectedCategory = computed(() => {
    const { category } = this.menuUrl();
    return category ? findCategoryById('slug', category, this.organizedMenu()) : undefined;
  });
  /** The category to open in builds without a first page. */
  private readonly firstCategory = computed(() =>
    this.environment.redirectToFirstCategory && !this.selectedCategory()
      ? this.sections()?.categories[0]
      : undefined,
  );
  /** A URL instead of an object, so that reloading the menu doesn't report the page again. */
  private readonly shownPage = computed(
    () =>
      this.sections() &&
      !this.firstCategory() &&
      `${this.menuUrl().menuPath}/${this.selectedCategory()?.slug ?? ''}`,
  );
  /** Why there is no menu to show. */
  protected readonly failure = signal('');
  /** Whether `enter()` has finished. Only then can links change the handoff mode. */
  private isEntered = false;
  protected readonly isOnTop = whileOnTop(() => void this.enter());

  constructor() {
    effectOnTop(() => this.shownPage() && untracked(() => this.reportPage()));
    followSelectedRestaurant(this.selectedLocation, (slug) => menuPage(slug));
    effectOnTop(() => {
      const [category, url] = [this.firstCategory(), this.menuUrl()];
      // Don't interrupt another navigation.
      if (category && !this.router.currentNavigation()) void this.openCategory(category, url);
    });
    // Handles links to the menu while it's already open.
    this.menuUrls.pipe(takeUntilDestroyed()).subscribe(({ queryParams }) => {
      if (this.isOnTop() && this.isEntered) void this.handoffLink.apply(queryParams);
    });
  }

  private readUrl(): MenuUrl | undefined {
    return parseMenuUrl(this.router.parseUrl(this.router.url));
  }

  protected async enter({ refresh = false } = {}): Promise<void> {
    this.isEntered = false;
    await this.openRequestedPage();
    if (!this.isOnTop()) return;
    this.store.dispatch(setProduct());
    const isNewHere = !this.selectedLocation();

    await this.loadMenu(refresh);
    const location = this.selectedLocation();
    if (!this.isOnTop() || !location || !this.selectedMenu()) return;
    // Guests who selected this restaurant in the finder only to read its menu get a bag later,
    // unless the restaurant takes its orders on another site.
    if (isNewHere || this.basket() || location.cuvel?.redirect) {
      await (await this.beginOrder()).moveBagIfPossible(location);
    }
    if (!this.isOnTop()) return;
    await this.handoffLink.apply(this.menuUrl().queryParams);
    this.isEntered = true;
    this.reports.menuViewed();
    // Once loaded, this service removes unavailable products from the bag.
    if (this.isOnTop()) await this.availabilityService();
  }

  /** Opens the product or category that the guest requested before they selected a restaurant. */
  private async openRequestedPage(): Promise<void> {
    const { productRedirect, categoryRedirect, selectedLocation } = this.store.getValue().appState;
    const redirect = productRedirect ?? categoryRedirect;
    if (!redirect || !selectedLocation) return;
    this.store.dispatch(productRedirect ? setProductRedirect() : setCategoryRedirect());
    const page = [redirect.category_slug, productRedirect?.product_slug];
    await this.router.navigate(menuPage(selectedLocation.slug, ...page));
  }

  /** Always reloads the restaurant, because its saved data may be weeks old. */
  private async loadMenu(refresh: boolean): Promise<void> {
    this.failure.set('');
    try {
      const { restaurant, category, menuPath, queryParams } = this.menuUrl();
      const location =
        (await this.locationActions.getLocation(restaurant, refresh)) ??
        (await this.findSavedRestaurant(restaurant));
      if (!this.isOnTop()) return;
      if (!location) {
        const leadsHere = restaurantOfMenu(this.store.getValue())?.slug === restaurant;
        await this.openExistingPart(leadsHere ? '/location/change' : '/menu');
        return;
      }
      this.restaurantId.set(location.id);
      await this.locationActions.setLocation(location);
      const organizedMenu = this.organizedMenu();
      if (!organizedMenu?.allCategories.length) this.showEmptyMenu();
      else if (category && !findCategoryById('slug', category, organizedMenu)) {
        await this.openExistingPart(menuPath, queryParams);
      }
    } catch (failure) {
      logger.error('error - ', failure);
      if (!this.selectedMenu()) this.failure.set(readFailure(failure).message);
    }
  }

  /** Looks up the saved restaurant by its ID, because its slug may have changed. */
  private async findSavedRestaurant(slug: string): Promise<Restaurant | undefined> {
    const isRemembered = this.storeLocation()?.slug === slug;
    return isRemembered ? this.locationActions.refreshLocation() : undefined;
  }

  /** Shows the brand's general menu if the restaurant has no products. */
  private showEmptyMenu(): void {
    this.failure.set(translate('Menu.nothing_now'));
    this.locationActions.getGlobalMenu().catch((failure) => logger.error('global menu: ', failure));
  }

  /** Opens the part of a link that exists, and shows an error. */
  private async openExistingPart(url: string, queryParams?: Params): Promise<void> {
    await this.router.navigate([url], { queryParams, replaceUrl: true });
    this.toastService.presentFailure(translate('Error.cannot_find_what_you_are_looking_for'));
  }

  private async openCategory(
    { slug }: Category,
    { menuPath, queryParams }: MenuUrl,
  ): Promise<void> {
    await this.router.navigate([menuPath, slug], { queryParams, replaceUrl: true });
  }

  private reportPage(): void {
    const [sections, category] = [this.sections()!, this.selectedCategory()];
    if (category) this.reports.categoryShown(category);
    else this.reports.menuShown(this.selectedLocation()!, sections);
    void this.reports.describeMenu(this.selectedLocation()!, this.selectedMenu()!);
  }
}
