// Where a guest comes in: at the finder, at a question, or where an order goes on.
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

/** How long a guest waits for a question before the page opens without it. */
const patience = 3000;
const after = (time: number) => new Promise<undefined>((resolve) => setTimeout(resolve, time));

/** Users with a favourite restaurant are asked whether it is the right one today. */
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

/** Whoever has begun an order goes on with it. */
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

/** A link to a product, or to a category, opens it on the menu of an order that has begun. */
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

/** What the ways into an area have in common, before a restaurant has been chosen. */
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
   * Answers whether the page opens. A guest who has just arrived gets it at once and the question
   * over it; all others stay where they are until they have answered.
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

  /** Who has chosen a restaurant, or gone on to another page, or is on the way there, is not asked. */
  private untilGoneOn(): () => boolean {
    const { id } = this.router.currentNavigation()!;
    return () => {
      const latest = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
      return !this.hasChosen() && (!latest || latest.id <= id);
    };
  }

  /** A menu selects its own restaurant, and begins a bag there. */
  private hasChosen(): boolean {
    const { selectedLocation, basket } = this.state;
    const isOnItsMenu = selectedLocation && this.isOnMenuOf(selectedLocation);
    return isOnItsMenu ? !!basket && !basket.isEmpty() : !!selectedLocation;
  }

  private isOnMenuOf({ slug }: Restaurant): boolean {
    return this.router.url.startsWith(menuPage(slug).join('/'));
  }

  /** Who steps back wants to see the page that was there, and has answered its question. */
  isStepBack(): boolean {
    return this.stepBack.isUnderWay();
  }

  /** True at the start of the app, and for those whom the sign-in brings back to where they were. */
  hasNoPageYet(): boolean {
    const navigation = this.router.currentNavigation();
    const { isRedirected } = Object(navigation?.extras.info) as { isRedirected?: boolean };
    return !navigation?.previousNavigation || isRedirected === true;
  }

  /** Without its favourite restaurant, a guest still finds the others. */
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

  /** A link may have led to a page of that menu already. */
  openMenu(restaurant: Restaurant): void {
    if (!this.isOnMenuOf(restaurant)) this.open('/menu');
  }

  /**
   * The hours that the device remembers may be weeks old, and its clock wrong. Answers nothing when
   * they can't be asked for in time.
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
      // The connection was lost before the code for orders had arrived.
      this.chunkLoadErrors.tell();
    }
  }

  private get state() {
    return this.store.getValue().appState;
  }
}
