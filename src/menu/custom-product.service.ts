/*
 * Runs everything that follows a tap on a product. It records the tap, shows the spotlight and
 * acts on the outcome with which the modal closes: it goes to the product's page, starts an order
 * or changes the current one. The last two open the spotlight again if they succeed, so one tap
 * can lead through several modals. The restaurant and the bag come from the store at the moment a
 * step needs them, because earlier steps may have changed them.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { LocationActions } from '../api/store-actions/location-actions';
import { InFlightCalls } from '../api/store-actions/in-flight-calls';
import { ENVIRONMENT } from '../core/config/environment';
import { lazy } from '../core/lazy';
import type { Category } from '../core/menu/category';
import type { CategoryProduct } from '../core/menu/category-product';
import { imageOf, productImageUrl } from '../core/menu/menu-image';
import { findMetadataValue } from '../core/menu/metadata-entry';
import { unavailabilityOf } from '../core/menu/unavailability';
import { ProductClickedEvent } from '../core/state/event-state/event-payloads';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { loadTimeSelection } from '../handoff/lazy-loaders';
import { loadFinder } from '../locations/lazy-loaders';
import { BusyScreen } from '../shared/busy/busy-screen';
import { OverlayService } from '../shared/overlays/overlay.service';
import { menuPage } from '../shared/shell/menu-page';
import { MenuReports } from './menu/menu-reports';
import { organizeCategories, pageOf } from './menu/organize-categories';

/**
 * The dynamic import keeps the modal's code out of the first download.
 */
const loadSpotlight = () =>
  import('./spotlight/spotlight-modal.component').then((file) => file.SpotlightModalComponent);

/** Opens the spotlight, a modal that shows one product. */
@Injectable({ providedIn: 'root' })
export class CustomProductService {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly locationActions = inject(LocationActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly reports = inject(MenuReports);
  /**
   * Belongs to the one root service, so taps on cards in different components share it.
   */
  private readonly inFlightCalls = new InFlightCalls();
  private readonly timeSelection = lazy(loadTimeSelection);
  private readonly finderService = lazy(loadFinder);

  /**
   * Opens a product's spotlight once, even after two taps. For the analytics, `list` and
   * `position` describe where the guest tapped.
   */
  showItemSpotlight(
    product: CategoryProduct,
    category: Category | undefined,
    position: number,
    list: string,
  ): Promise<void> {
    // The list is part of the key, so the same product in two lists counts as two calls. A call
    // lasts until the modal is closed and the steps after it are done, not just until the modal is
    // open.
    return this.inFlightCalls.share([product.id, list], () =>
      this.openSpotlight(product, category, position, list),
    );
  }

  private async openSpotlight(
    product: CategoryProduct,
    category: Category | undefined,
    position: number,
    list: string,
  ): Promise<void> {
    // Recorded before the modal opens, so the tap counts whatever the guest does next.
    this.eventStateActions.productClicked(
      new ProductClickedEvent({ categoryProduct: product, position, list }),
    );
    this.eventStateActions.context(list);
    // Any non-empty "spotlight" value turns the prefetch off, even the text "false".
    if (!findMetadataValue('spotlight', product.metadata)) this.prefetchPage(product);

    // The category the guest tapped in takes precedence over the product's own. It determines the
    // product's URL and the page to return to after starting an order.
    const home = category ?? product.category;
    const outcome = await this.overlays.show(
      loadSpotlight(),
      { product, productImageUrl: this.getProductImageFilename(product) },
      { cssClass: 'spotlight-modal' },
    );
    if (outcome === 'customize') {
      // Read only after the modal has closed, so that a restaurant selected in the meantime
      // counts.
      const { selectedLocation } = this.store.getValue().appState;
      await this.router.navigate(menuPage(selectedLocation?.slug, home?.slug, product.slug));
    }
    // `startOrder` runs only for this outcome, and a start that isn't completed leaves the
    // spotlight closed.
    if (outcome === 'start-order' && (await this.startOrder(home))) {
      this.reports.menuViewed();
      // The product is no longer in a list, so the analytics get its ID as the position.
      await this.openSpotlight(product, category, product.id, 'Spotlight Modal');
    }
    // Reopens through `openSpotlight`, because the shared call for this product and list is still
    // running here. `showItemSpotlight` would join that call, which would then wait for itself.
    if (outcome === 'change-order' && (await this.changeOrder(product))) {
      await this.openSpotlight(product, category, position, list);
    }
  }

  /** Prefetches the product's page and options while the guest reads the spotlight. */
  private prefetchPage(product: CategoryProduct): void {
    const { selectedLocation } = this.store.getValue().appState;
    // Options depend on the restaurant, so without one there is nothing to prefetch.
    if (!selectedLocation) return;
    // The page repeats the request and shows errors.
    const ignore = () => undefined;
    // Neither prefetch is awaited, so the spotlight doesn't wait for them. Without the `catch`, a
    // failure would surface as an unhandled rejection.
    this.locationActions.getModifiers(selectedLocation, product, false).catch(ignore);
    import('../product/product.routes').catch(ignore);
  }

  /** Starts an order, and returns to the page that shows the category. */
  private async startOrder(category: Category | undefined): Promise<boolean> {
    // The busy screen covers only the loading of the finder, and is gone before the finder starts
    // the order.
    const finderService = await this.busyScreen.showDuring(() => this.finderService());
    // Don't use `selectedMenu`: without a bag, it may not have loaded.
    const page = category?.menu && pageOf(category, organizeCategories(category.menu));
    // `productSlug` gets the slug of the page that shows the category, or undefined if the
    // category or its menu is missing.
    const start = await finderService.startAtSelected({ productSlug: page?.slug });
    return start === 'started';
  }

  /**
   * True if the bag already suits the product, or if the guest resolves what stands in the way.
   * The time selection loads only in the second case.
   */
  private async changeOrder(product: CategoryProduct): Promise<boolean> {
    const unavailability = unavailabilityOf(product, this.store.getValue().appState.basket);
    return !unavailability || (await this.timeSelection()).resolveUnavailability(unavailability);
  }

  /**
   * Despite its name, returns a whole URL. The environment holds the IDs of the image to pick for
   * each size, and the path comes from the menu of the product's own category.
   */
  getProductImageFilename({ images, category }: CategoryProduct, mobile = false): string {
    const { productImageId, productMobileImageId } = this.environment;
    const filename = imageOf(images, mobile ? productMobileImageId : productImageId);
    return productImageUrl(filename, category?.menu?.imagepath);
  }
}
