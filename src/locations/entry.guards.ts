// Route guards of the finder. They ask users about their favorite restaurant, or continue an
// order.
import { inject, Injectable } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { CuvelLocationService } from '../api/locations/cuvel-location.service';
import { OloOrderingService } from '../api/ordering/olo-ordering.service';
import { loadLocationActions } from '../api/store-actions/lazy-loaders';
import { lazy } from '../core/lazy';
import { LoggerService } from '../core/logger/logger.service';
import { findCategoryById, findProductCategoryById } from '../core/menu/menu-search';
import type { Restaurant } from '../core/restaurant/restaurant';
import { StoreHandle } from '../core/state/root-state';
import { BusyScreen } from '../shared/busy/busy-screen';
import { ChunkLoadErrors } from '../shared/shell/chunk-load-errors';
import { menuPage } from '../shared/shell/menu-page';
import { createPageCheck } from '../shared/shell/page-check';
import { StepBack } from '../shared/shell/step-back';
import type { ConfirmationChoice } from './confirm-location/confirm-location-modal.component';
import { loadFinder } from './lazy-loaders';
import { ConfirmLocationOptions, SharedLocationService } from './shared-location.service';

const logger = new LoggerService('EntryGuards');

/** After this many milliseconds, the page opens without the question. */
const questionTimeout = 3000;
const wait = (time: number) => new Promise<undefined>((resolve) => setTimeout(resolve, time));

/** Asks users whether they want the menu of their favorite restaurant. */
export const LocationEntryGuard: CanActivateFn = () => {
  const entry = inject(EntryPrompt);
  return entry.confirmFavorite(
    { okButtonText: 'Common.Labels.browse_menu' },
    {
      ok: (restaurant) => entry.openMenu(restaurant),
      change: () => entry.open('/location/change'),
    },
  );
};

/**
 * Skips the finder if the guest has a bag or has selected a restaurant that takes orders. Offers
 * users without a selected restaurant a pickup order at their favorite one.
 */
export const OrderEntryGuard: CanActivateFn = () => {
  const entry = inject(EntryPrompt);
  if (entry.isStepBack()) return true;
  const { basket, selectedLocation } = inject(StoreHandle).getValue().appState;
  if (basket) return inject(Router).parseUrl('/order/menu');
  // Restaurants with a `redirect` take orders on their own site, which `startOrder()` opens.
  const canStartOrder = ({ supportsonlineordering, cuvel }: Restaurant) =>
    supportsonlineordering || !!cuvel?.redirect;
  if (selectedLocation && canStartOrder(selectedLocation)) {
    void entry.startOrder();
    return entry.isFirstPage();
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
    canStartOrder,
  );
};

/**
 * Opens a linked product or category on the bag's menu. Without a bag, the finder opens first, and
 * again when the guest goes back to it.
 */
export const ProductLinkGuard: CanActivateFn = async ({ params }) => {
  if (inject(EntryPrompt).isStepBack()) return true;
  const router = inject(Router);
  const ordering = inject(OloOrderingService);
  const restaurant = inject(StoreHandle).getValue().appState.basket?.restaurant;
  if (!restaurant) return true;
  // The bag of an earlier visit is saved without its menu.
  const menu = restaurant.menu ?? (await ordering.menu(restaurant).catch(() => undefined));
  if (!menu) return true;
  const slug: string = params['product'];
  const category = findProductCategoryById('slug', slug, menu);
  const page = category ? [category.slug, slug] : findCategoryById('slug', slug, menu) && [slug];
  return router.createUrlTree(menuPage(restaurant.slug, ...(page ?? [])));
};

type Texts = Omit<ConfirmLocationOptions, 'selectedLocation'>;
type TextsFor = Texts | ((restaurant: Restaurant) => Texts);
type ChoiceHandlers = Partial<Record<ConfirmationChoice, (restaurant: Restaurant) => unknown>>;

/** Helpers for guards that run before a restaurant is selected. */
@Injectable({ providedIn: 'root' })
export class EntryPrompt {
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
    handlers: ChoiceHandlers,
    isSuitable: (restaurant: Restaurant) => boolean = () => true,
  ): Promise<boolean> {
    const reference = this.state.authentication?.favouriteLocationExtrefs;
    if (!reference || this.state.selectedLocation || this.isStepBack()) return true;

    const favorite = this.findFavorite(reference, isSuitable);
    if (this.isFirstPage()) {
      void this.askOnFirstPage(favorite, texts, { ...handlers, change: undefined });
      return true;
    }
    const isWanted = this.watchNavigation();
    const restaurant = await Promise.race([favorite, wait(questionTimeout)]);
    if (restaurant && !this.state.selectedLocation)
      void this.showQuestion(restaurant, texts, handlers, { isWanted });
    return !restaurant;
  }

  private async askOnFirstPage(
    favorite: Promise<Restaurant | undefined>,
    texts: TextsFor,
    handlers: ChoiceHandlers,
  ): Promise<void> {
    const isWanted = this.watchNavigation();
    const restaurant = await favorite;
    if (restaurant)
      await this.showQuestion(restaurant, texts, handlers, { isWanted, afterOthers: true });
  }

  /**
   * Returns a function that tells whether the question still makes sense. It doesn't once the
   * guest has selected a restaurant or navigated to another page.
   */
  private watchNavigation(): () => boolean {
    const isOnPage = createPageCheck(this.router);
    return () => !this.hasChosen() && isOnPage();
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
  isFirstPage(): boolean {
    const navigation = this.router.currentNavigation();
    const { isRedirected } = Object(navigation?.extras.info) as { isRedirected?: boolean };
    return !navigation?.previousNavigation || isRedirected === true;
  }

  /**
   * Returns nothing if the restaurant can't be loaded, so that the finder opens without the
   * question.
   */
  private async findFavorite(
    reference: string,
    isSuitable: (restaurant: Restaurant) => boolean,
  ): Promise<Restaurant | undefined> {
    try {
      const restaurant = await this.cuvelLocationService.location(reference);
      return restaurant && isSuitable(restaurant) ? restaurant : undefined;
    } catch (failure) {
      logger.error('favourite restaurant: ', failure);
      return undefined;
    }
  }

  private async showQuestion(
    selectedLocation: Restaurant,
    texts: TextsFor,
    handlers: ChoiceHandlers,
    opening: { isWanted: () => boolean; afterOthers?: boolean },
  ): Promise<void> {
    const choice = await this.sharedLocationService.showConfirmLocationModal(
      { ...(typeof texts === 'function' ? texts(selectedLocation) : texts), selectedLocation },
      opening,
    );
    if (choice) handlers[choice]?.(selectedLocation);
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
    const refreshed = this.locationActions().then(async (actions) => {
      await actions.refreshHours();
      return selected.isOpenForBusiness();
    });
    return Promise.race([refreshed, wait(questionTimeout)]).catch((failure) => {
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
      await finderService.startAtSelected({
        modeSelection: {
          currentMode: 'time',
          hideHandOffSelection: true,
          showBackBtn: false,
          showCloseBtn: true,
        },
      });
    } catch {
      // The code for starting orders couldn't be loaded.
      this.chunkLoadErrors.handleFailure();
    }
  }

  private get state() {
    return this.store.getValue().appState;
  }
}
