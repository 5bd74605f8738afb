import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Participant } from '../../bag/participant.service';
import { AddToBagContext } from '../../core/basket/add-to-bag-context';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { ProductRedirect } from '../../core/menu/menu-redirects';
import { findProductByProperty } from '../../core/menu/menu-search';
import type { Unavailability } from '../../core/menu/unavailability';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { setProductRedirect } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { loadTimeSelection } from '../../handoff/lazy-loaders';
import { loadFinder } from '../../locations/lazy-loaders';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { GlobalService } from '../../shared/order/global.service';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { menuPage } from '../../shared/shell/menu-page';
import type { ProductForm } from '../form/product-form';
import { LineChangedError, ProductFormService } from '../form/product-form.service';

/** "outdated" means that a friend has changed the dish in the bag, and the guest has to check it. */
type AddResult = 'added' | 'outdated' | 'failed';

/** Adds a configured product to the bag and opens the next page. */
@Injectable({ providedIn: 'root' })
export class ProductOrder {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly overlays = inject(OverlayService);
  private readonly globalService = inject(GlobalService);
  private readonly productFormService = inject(ProductFormService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly participant = inject(Participant);
  private readonly timeSelection = lazy(loadTimeSelection);
  private readonly finderService = lazy(loadFinder);

  /**
   * If the product can't be added, shows the reason. Opens the menu if the product is no longer on
   * it.
   */
  async add(
    form: ProductForm,
    restaurant: Restaurant,
    method: AddToBagContext,
  ): Promise<AddResult> {
    const { url } = this.router;
    try {
      if (!(await this.globalService.prepareBagAt(restaurant))) return 'failed';
      if (!(await this.nameParticipant(form))) return 'failed';
      await this.busyScreen.showDuring(() => this.productFormService.addToBag(form, method));
      // If the guest has left the page meanwhile, don't navigate.
      if (this.router.url === url)
        await this.busyScreen.showDuring(() => this.openNextPage(form, method));
      return 'added';
    } catch (failure) {
      await this.overlays.alertFailure(failure, 'Error.title');
      await this.leaveIfSoldOut(form, restaurant);
      return failure instanceof LineChangedError ? 'outdated' : 'failed';
    }
  }

  /** Leaves the page if the product is no longer on the menu. */
  private async leaveIfSoldOut({ product }: ProductForm, { id, slug }: Restaurant): Promise<void> {
    const { selectedLocation, selectedMenu } = this.store.getValue().appState;
    // If the bag moved to another restaurant, the page has already followed it.
    if (selectedLocation?.id !== id) return;
    if (findProductByProperty('id', product().id, selectedMenu)) return;
    await this.router.navigate(menuPage(slug), { replaceUrl: true });
  }

  /** Labels new lines in a group order with the guest's name. Edited lines keep theirs. */
  private async nameParticipant({ lineId, recipient }: ProductForm): Promise<boolean> {
    if (lineId) return true;
    if (!(await this.participant.ensureNamed())) return false;
    if (this.participant.name) recipient.set(this.participant.name);
    return true;
  }

  /** Returns to the bag if the guest came from there, otherwise to the menu. */
  private async openNextPage({ lineId }: ProductForm, method: AddToBagContext): Promise<void> {
    const isFromBag = !!lineId || method === AddToBagContext.CROSS_SELL;
    if (isFromBag || this.environment.redirectToCartAfterAddItem) {
      await this.router.navigateByUrl('/order/my-bag');
      return;
    }
    const { appState, localAppState } = this.store.getValue();
    const menu = menuPage(appState.selectedLocation!.slug);
    const { selectedMenuFilter: filter } = localAppState;
    await this.router.navigate(menu, { queryParams: { filter } });
  }

  /** Lets the guest change the order's time or handoff, so that the product becomes available. */
  async change(unavailability: Unavailability): Promise<void> {
    await (await this.timeSelection()).resolveUnavailability(unavailability);
  }

  /** Starts an order for a guest without a bag, then returns to this product. */
  async start(product_slug: string, category_slug: string): Promise<void> {
    const finderService = await this.busyScreen.showDuring(() => this.finderService());
    const redirect = new ProductRedirect({ category_slug, product_slug });
    this.store.dispatch(setProductRedirect(redirect));
    await finderService.startAtSelected();
    this.store.dispatch(setProductRedirect());
  }
}
