// Route guards of the finder. They ask users about their favorite restaurant, or continue an
// order.
import { inject, Injectable } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { CuvelLocationService } from '../api/locations/cuvel-location.service';
import { loadLocationActions } from '../api/store-actions/lazy-loaders';
import { lazy } from '../core/lazy';
import { LoggerService } from '../core/logger/logger.service';
import { findCategoryById, findProductCategoryById } from '../core/menu/menu-search';
import type { Restaurant } from '../core/restaurant/restaurant';
import { StoreHandle } from '../core/state/root-state';
import { BusyScreen } from '../shared/busy/busy-screen';
import { ChunkLoadErrors } from '../shared/shell/chunk-load-errors';
import { menuPage } from '../shared/shell/menu-page';
import { StepBack } from '../shared/shell/step-back';
import type { ConfirmationChoice } from './confirm-location/confirm-location-modal.component';
import { loadFinder } from './lazy-loaders';
import { ConfirmLocationOptions, SharedLocationService } from './shared-location.service';

const logger = new LoggerService('EntryGuards');

/** After this many milliseconds, the page opens without the question. */
const patience = 3000;
const after = (time: number) => new Promise<undefined>((resolve) => setTimeout(resolve, time));

/** Asks users whether they want the menu of their favorite restaurant. */
export const LocationEntryGuard: CanActivateFn = () => {
  const entry = inject(Entry);
  return entry.confirmFavorite(
    { okButtonText: 'Common.Labels.browse_menu' },
    {
      ok: (restaurant) => entry.openMenu(restaurant),
      change: () => entry.open('/location/change'),
    },
  );
};

/**
 * Skips the finder if the guest has a bag or has selected a restaurant. Otherwise offers users a
 * pickup order at their favorite restaurant.
 */
export const OrderEntryGuard: CanActivateFn = () => {
  const entry = inject(Entry);
  if (entry.isStepBack()) return true;
  const { basket, selectedLocation } = inject(StoreHandle).getValue().appState;
  if (basket) return inject(Router).parseUrl('/order/menu');
  if (selectedLocation) {
    void entry.startOrder();
    return entry.hasNoPageYet();
  }
  return entry.confirmFavorite(
    {
      title: 'Location.confirm_pickup',
      okButtonText: 'Order.start_pickup_order',
      cancelButtonText: 'Common.Labels.switch_to_delivery',
    },
    {
      ok: () => entry.startOrder(),
      change: () => entry.open('/order/change'),
      cancel: () => entry.open('/order/actions/delivery'),
    },
  );
};

/** Opens a linked product or category on the bag's menu. Without a bag, the finder opens first. */
export const ProductLinkGuard: CanActivateFn = ({ params }) => {
  const { basket, selectedMenu } = inject(StoreHandle).getValue().appState;
  const restaurant = basket?.restaurant;
  const menu = restaurant?.menu ?? selectedMenu;
  if (!restaurant || !menu) return true;
  const slug: string = params['product'];
  const category = findProductCategoryById('slug', slug, menu);
  const page = category ? [category.slug, slug] : findCategoryById('slug', slug, menu) && [slug];
  return inject(Router).createUrlTree(menuPage(restaurant.slug, ...(page ?? [])));
};

type Texts = Omit<ConfirmLocationOptions, 'selectedLocation'>;
type TextsFor = Texts | ((restaurant: Restaurant) => Texts);
type Ways = Partial<Record<ConfirmationChoice, (restaurant: Restaurant) => unknown>>;

/** Helpers for guards that run before a restaurant is selected. */
@Injectable({ providedIn: 'root' })
export class Entry {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly stepBack = inject(StepBack);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly sharedLocationService = inject(SharedLocationService);
  private readonly chunkLoadErrors = inject(ChunkLoadErrors);
  private readonly busyScreen = inject(BusyScreen);
  private readonly locationActions = lazy(loadLocationActions);
  private readonly finderService = lazy(loadFinder);

  /**
   * Asks users about their favorite restaurant and returns whether the page may open. On the first
   * page of a visit, it opens at once with the question over it. Later, the guest stays on the
   * previous page until they answer.
   */
  async confirmFavorite(
    texts: TextsFor,
    ways: Ways,
    suits: (restaurant: Restaurant) => boolean = () => true,
  ): Promise<boolean> {
    const reference = this.state.authentication?.favouriteLocationExtrefs;
    if (!reference || this.state.selectedLocation || this.isStepBack()) return true;

    const favorite = this.find(reference, suits);
    if (this.hasNoPageYet()) {
      void this.askOverFirstPage(favorite, texts, { ...ways, change: undefined });
      return true;
    }
    const isWanted = this.untilGoneOn();
    const restaurant = await Promise.race([favorite, after(patience)]);
    if (restaurant && !this.state.selectedLocation)
      void this.ask(restaurant, texts, ways, { isWanted });
    return !restaurant;
  }

  private async askOverFirstPage(
    favorite: Promise<Restaurant | undefined>,
    texts: TextsFor,
    ways: Ways,
  ): Promise<void> {
    const isWanted = this.untilGoneOn();
    const restaurant = await favorite;
    if (restaurant) await this.ask(restaurant, texts, ways, { isWanted, afterOthers: true });
  }

  /**
   * Returns a function that tells whether the question still makes sense. It doesn't once the
   * guest has selected a restaurant or navigated to another page.
   */
  private untilGoneOn(): () => boolean {
    const { id } = this.router.currentNavigation()!;
    return () => {
      const latest = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
      return !this.hasChosen() && (!latest || latest.id <= id);
    };
  }

  /**
   * Opening a menu selects its restaurant and creates a bag, so on a menu only a bag with products
   * counts as a choice.
   */
  private hasChosen(): boolean {
    const { selectedLocation, basket } = this.state;
    const isOnItsMenu = selectedLocation && this.isOnMenuOf(selectedLocation);
    return isOnItsMenu ? !!basket && !basket.isEmpty() : !!selectedLocation;
  }

  private isOnMenuOf({ slug }: Restaurant): boolean {
    return this.router.url.startsWith(menuPage(slug).join('/'));
  }

  /** Going back shows the previous page again, without asking its question twice. */
  isStepBack(): boolean {
    return this.stepBack.isUnderWay();
  }

  /** Returns true when the app has just started or sign-in has just returned to this page. */
  hasNoPageYet(): boolean {
    const navigation = this.router.currentNavigation();
    const { isRedirected } = Object(navigation?.extras.info) as { isRedirected?: boolean };
    return !navigation?.previousNavigation || isRedirected === true;
  }

  /**
   * Returns nothing if the restaurant can't be loaded, so that the finder opens without the
   * question.
   */
  private async find(
    reference: string,
    suits: (restaurant: Restaurant) => boolean,
  ): Promise<Restaurant | undefined> {
    try {
      const restaurant = await this.cuvelLocationService.location(reference);
      return restaurant && suits(restaurant) ? restaurant : undefined;
    } catch (failure) {
      logger.error('favourite restaurant: ', failure);
      return undefined;
    }
  }

  private async ask(
    selectedLocation: Restaurant,
    texts: TextsFor,
    ways: Ways,
    opening: { isWanted: () => boolean; afterOthers?: boolean },
  ): Promise<void> {
    const choice = await this.sharedLocationService.showConfirmLocationModal(
      { ...(typeof texts === 'function' ? texts(selectedLocation) : texts), selectedLocation },
      opening,
    );
    if (choice) ways[choice]?.(selectedLocation);
  }

  /** Opens the menu, unless a link has already opened a page of it. */
  openMenu(restaurant: Restaurant): void {
    if (!this.isOnMenuOf(restaurant)) this.open('/menu');
  }

  /**
   * Returns whether the restaurant is open. If the saved hours say it's closed, refreshes them
   * first, because they may be weeks old. Returns undefined if that fails or takes too long.
   */
  async isOpen(selected: Restaurant): Promise<boolean | undefined> {
    if (selected.isOpenForBusiness()) return true;
    const renewed = this.locationActions().then(async (actions) => {
      await actions.renewHours();
      return selected.isOpenForBusiness();
    });
    return Promise.race([renewed, after(patience)]).catch((failure) => {
      logger.error('opening hours: ', failure);
      return undefined;
    });
  }

  open(address: string): void {
    void this.router.navigateByUrl(address);
  }

  async startOrder(): Promise<void> {
    try {
      const finderService = await this.busyScreen.showDuring(() => this.finderService());
      await finderService.beginHere({
        modeSelection: {
          currentMode: 'time',
          hideHandOffSelection: true,
          showBackBtn: false,
          showCloseBtn: true,
        },
      });
    } catch {
      // The code for starting orders couldn't be loaded.
      this.chunkLoadErrors.tell();
    }
  }

  private get state() {
    return this.store.getValue().appState;
  }
}
