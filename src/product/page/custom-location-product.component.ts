import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  signal,
  untracked,
} from '@angular/core';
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
import { goAlongWithBag } from '../../shared/order/go-along';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { CustomImageLeftPdpComponent } from './custom-image-left-pdp.component';
import { ProductReports } from './product-reports';

const logger = new LoggerService('ProductPage');

/** What the address names: a product on a restaurant's menu and, to change it, a line of the bag. */
interface ProductAddress {
  slug: string;
  category: string;
  product: string;
  basketProductId?: string;
}

/** The page of a product: finds what its address names, and shows it at once. */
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
  changeDetection: ChangeDetectionStrategy.OnPush,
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
  protected readonly address = this.route.params as ProductAddress;
  /** Its lines and its suggestions lead here. */
  private readonly isFromBag =
    !!this.address.basketProductId || 'isupsell' in this.route.queryParams;

  private readonly selectedLocation = this.store.appState.selectedLocation;
  private readonly selectedMenu = this.store.appState.selectedMenu;
  /** The guest may have chosen another restaurant on a page above this one. */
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

  /** Of the menu that the guest comes from, and goes back to. */
  private readonly menuFilter = this.store.getValue().localAppState.selectedMenuFilter;

  protected readonly failure = signal('');
  /** Whoever comes by a link has a bag in a moment. */
  private readonly isLoading = signal(true);
  protected readonly awaitsBag = computed(
    () => this.isLoading() && !!this.location()?.supportsonlineordering,
  );
  protected readonly isScrolled = signal(false);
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
    effectOnTop(() => productId() && untracked(() => this.report()));
    const { category, product, basketProductId } = this.address;
    goAlongWithBag(this.location, (slug) => menuPage(slug, category, product, basketProductId));
  }

  /** The address decides which restaurant it is, and the bag follows. */
  protected async load(refresh = false): Promise<void> {
    this.failure.set('');
    this.isLoading.set(true);
    try {
      const location = await this.locationActions.getLocation(this.address.slug, refresh);
      if (!this.isOnTop()) return;
      if (!location) {
        // The menu tells that there is no such restaurant.
        await this.openMenu();
        return;
      }
      await this.locationActions.setLocation(location);
      if (this.isOnTop()) await (await this.beginOrder()).follow(location);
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
      // Who comes by a link may have been asked for their restaurant meanwhile.
      await this.overlays.closeAll();
      await this.overlays.ask({
        title: 'Common.Labels.Error',
        description: 'Error.unable_to_find_product',
        okButtonText: 'Common.Labels.browse_the_menu',
      });
    }
    await this.openMenu();
  }

  /** In place of this page: a step back must not lead to what is not there. */
  private async openMenu(): Promise<void> {
    await this.router.navigate(menuPage(this.address.slug), { replaceUrl: true });
  }

  private report(): void {
    this.reports.productShown(this.product()!, this.category()!, this.location()!);
  }

  protected async navigateBack(): Promise<void> {
    if (this.isFromBag) await this.navController.navigateBack('/order/my-bag');
    else await this.navigateBackToMenu();
  }

  /** To where the guest has most likely found the product. */
  private async navigateBackToMenu(): Promise<void> {
    const { selectedMenuFilter: filter } = this.store.getValue().localAppState;
    const { slug, category } = this.address;
    if (filter) await this.navController.navigateBack(menuPage(slug), { queryParams: { filter } });
    else await this.navController.navigateBack(menuPage(slug, category));
  }
}
