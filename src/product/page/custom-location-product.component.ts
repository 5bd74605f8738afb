import { Component, computed, inject, signal, untracked } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { readFailure } from '../../api/failure';
import { LocationActions } from '../../api/store-actions/location-actions';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import { findCategoryById } from '../../core/menu/menu-search';
import { StoreHandle } from '../../core/state/root-state';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { loadBeginOrder } from '../../shared/order/lazy-loaders';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { PullToRefreshComponent } from '../../shared/pull-to-refresh/pull-to-refresh.component';
import { menuPage } from '../../shared/shell/menu-page';
import { NavigationService } from '../../shared/shell/navigation.service';
import { followSelectedRestaurant } from '../../shared/order/follow-selected-restaurant';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { CustomImageLeftPdpComponent } from './custom-image-left-pdp.component';
import { ProductReports } from './product-reports';

const logger = new LoggerService('ProductPage');

/** URL parameters: a product on a restaurant's menu and, when editing, the id of a basket line. */
interface ProductUrlParams {
  slug: string;
  category: string;
  product: string;
  basketProductId?: string;
}

/** The product page. Loads the restaurant and product that the URL names. */
@Component({
  selector: 'app-custom-location-product',
  templateUrl: './custom-location-product.component.html',
  styleUrl: './custom-location-product.component.scss',
  imports: [
    CustomImageLeftPdpComponent,
    IonContent,
    PullToRefreshComponent,
    SvgIconComponent,
    TranslatePipe,
  ],
})
export class CustomLocationProductComponent {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly navController = inject(NavController);
  private readonly locationActions = inject(LocationActions);
  private readonly reports = inject(ProductReports);
  private readonly overlays = inject(OverlayService);
  private readonly navigationService = inject(NavigationService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly beginOrder = lazy(loadBeginOrder);
  private readonly isMobile = inject(UtilitiesService).isMobilePlatform();
  private readonly route = inject(ActivatedRoute).snapshot;
  protected readonly address = this.route.params as ProductUrlParams;
  /** Whether the guest came from the bag, through a line or a suggested product. */
  private readonly isFromBag =
    !!this.address.basketProductId || 'isupsell' in this.route.queryParams;

  private readonly selectedLocation = this.store.appState.selectedLocation;
  private readonly selectedMenu = this.store.appState.selectedMenu;
  /** Undefined if the guest chose another restaurant on a page above this one. */
  protected readonly location = computed(() => {
    const location = this.selectedLocation();
    return location?.slug === this.address.slug ? location : undefined;
  });
  protected readonly menu = computed(() => (this.location() ? this.selectedMenu() : undefined));
  protected readonly category = computed(() =>
    findCategoryById('slug', this.address.category, this.menu()),
  );
  protected readonly product = computed(() =>
    this.category()?.products.find((product) => product.isAt(this.address.product)),
  );

  /** The menu filter to restore when the guest goes back. */
  private readonly menuFilter = this.store.getValue().localAppState.selectedMenuFilter;

  protected readonly failure = signal('');
  /** A guest who opens a link gets a bag while the page loads. */
  private readonly isLoading = signal(true);
  protected readonly awaitsBag = computed(
    () => this.isLoading() && !!this.location()?.supportsonlineordering,
  );
  protected readonly headerStuck = signal(false);
  private readonly isOnTop = whileOnTop(() => {
    this.localAppStateActions.setFilter(this.menuFilter);
    if (this.isMobile) this.navigationService.hideNavBar();
    void this.load();
    return () => {
      this.localAppStateActions.setFilter(undefined);
      this.navigationService.showNavBar();
    };
  });

  constructor() {
    const productId = computed(() => this.product()?.id);
    effectOnTop(() => productId() && untracked(() => this.reportView()));
    const { category, product, basketProductId } = this.address;
    followSelectedRestaurant(this.location, (slug) =>
      menuPage(slug, category, product, basketProductId),
    );
  }

  /** Selects the restaurant in the URL and moves the bag there. */
  protected async load(refresh = false): Promise<void> {
    this.failure.set('');
    this.isLoading.set(true);
    try {
      const location = await this.locationActions.getLocation(this.address.slug, refresh);
      if (!this.isOnTop()) return;
      if (!location) {
        // The menu page explains that the restaurant doesn't exist.
        await this.openMenu();
        return;
      }
      await this.locationActions.setLocation(location);
      if (this.isOnTop()) await (await this.beginOrder()).moveBagIfPossible(location);
      if (this.isOnTop() && !this.product()) await this.leaveUnknownProduct();
    } catch (failure) {
      logger.error('error - ', failure);
      if (!this.product()) this.failure.set(readFailure(failure).message);
    } finally {
      this.isLoading.set(false);
    }
  }

  protected readonly refresh = () => this.load(true);

  private async leaveUnknownProduct(): Promise<void> {
    if (this.category()) {
      // A modal that asks for the restaurant may have opened meanwhile.
      await this.overlays.closeAll();
      await this.overlays.confirm({
        title: 'Common.Labels.Error',
        description: 'Error.unable_to_find_product',
        okButtonText: 'Common.Labels.browse_the_menu',
      });
    }
    await this.openMenu();
  }

  /** Replaces this page, so that going back doesn't lead to a missing product. */
  private async openMenu(): Promise<void> {
    await this.router.navigate(menuPage(this.address.slug), { replaceUrl: true });
  }

  private reportView(): void {
    this.reports.reportView(this.product()!, this.category()!, this.location()!);
  }

  protected async navigateBack(): Promise<void> {
    if (this.isFromBag) await this.navController.navigateBack('/order/my-bag');
    else await this.navigateBackToMenu();
  }

  /** Returns to the filtered menu if the guest came from there, otherwise to the category. */
  private async navigateBackToMenu(): Promise<void> {
    const { selectedMenuFilter: filter } = this.store.getValue().localAppState;
    const { slug, category } = this.address;
    if (filter) await this.navController.navigateBack(menuPage(slug), { queryParams: { filter } });
    else await this.navController.navigateBack(menuPage(slug, category));
  }
}
