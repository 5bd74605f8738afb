import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationStart, Router, RouterLink } from '@angular/router';
import { EMPTY, filter, map, switchMap } from 'rxjs';
import { CuvelLocationService } from '../../../api/locations/cuvel-location.service';
import type { Basket } from '../../../core/basket/basket';
import { isHost } from '../../../core/group-order/group-order';
import { findProductByProperty } from '../../../core/menu/menu-search';
import { AppStateSelectors } from '../../../core/state/app-state/app-state.selectors';
import { LocalAppStateSelectors } from '../../../core/state/local-app-state/local-app-state.selectors';
import { translate } from '../../../core/texts/translate';
import { Ga4EventDirective } from '../../events/ga4-event.directive';
import { SvgIconComponent } from '../../icon/svg-icon.component';
import { LocalAppStateActions } from '../../state/local-app-state-actions';
import { TranslatePipe } from '../../texts/translate.pipe';
import { NavdrawerComponent } from '../navdrawer/navdrawer.component';
import { navigationClick, NavigationLink, orderingAddress, pageAddress } from '../navigation-links';
import { NavigationService } from '../navigation.service';

/** The bar at the top of every page. */
@Component({
  selector: 'app-custom-navbar',
  templateUrl: './custom-navbar.component.html',
  styleUrl: './custom-navbar.component.scss',
  imports: [Ga4EventDirective, NavdrawerComponent, RouterLink, SvgIconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomNavbarComponent {
  private readonly router = inject(Router);
  private readonly navigation = inject(NavigationService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly selectors = inject(AppStateSelectors);

  protected readonly authentication = toSignal(this.selectors.authentication);
  protected readonly selectedLocation = toSignal(this.selectors.selectedLocation);
  protected readonly basket = toSignal(this.selectors.basket);
  protected readonly menuOpen = this.navigation.drawerOpen;

  private readonly selectedMenu = toSignal(this.selectors.selectedMenu);
  private readonly groupOrder = toSignal(inject(LocalAppStateSelectors).groupOrder);
  private readonly currentRoute = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationStart),
      map(({ url }) => url),
    ),
    { initialValue: '' },
  );

  /** Stands in until the guest has chosen a restaurant. */
  private readonly favLocation = toSignal(
    this.selectors.authentication.pipe(
      switchMap((user) =>
        user?.favouriteLocationExtrefs && !this.selectedLocation()
          ? this.cuvelLocationService.location(user.favouriteLocationExtrefs)
          : EMPTY,
      ),
    ),
  );

  protected readonly canChange = computed(() => {
    const hasOrder = this.basket() || this.selectedLocation() || this.favLocation();
    const groupOrder = this.groupOrder();
    return Boolean(hasOrder) && (!groupOrder || isHost(this.authentication(), groupOrder));
  });

  protected readonly orderDetails = computed(() => {
    const basket = this.basket();
    if (basket) return this.describe(basket);
    const name = (this.selectedLocation() ?? this.favLocation())?.name ?? '';
    return name && this.onMenu() ? `Menu for ${name}` : name;
  });

  protected readonly totalProducts = computed(() => {
    const menu = this.selectedMenu();
    if (!menu) return 0;
    return (this.basket()?.products ?? [])
      .filter(({ productId }) => {
        const category = findProductByProperty('id', productId, menu)?.category;
        return category && !category.hiddenCategory();
      })
      .reduce((total, { quantity }) => total + quantity, 0);
  });

  protected readonly links = computed((): NavigationLink[] => {
    const ordering = orderingAddress(this.selectedLocation());
    return [
      {
        text: 'Common.Labels.browse_menu',
        opens: '/menu',
        event: navigationClick('header', 'menu', ordering),
      },
      {
        text: 'Order.order_now',
        opens: '/order',
        event: navigationClick('header', 'order', ordering),
      },
      {
        text: 'Order.Join_Waitlist',
        label: 'Common.Labels.Waitlist',
        opens: '/waitlist',
        event: navigationClick('header', 'waitlist', pageAddress('waitlist')),
      },
    ];
  });

  protected toggleMenu(): void {
    this.navigation.toggleNavdrawer(!this.menuOpen());
  }

  protected changeOrder(): void {
    if (this.basket()) void this.localAppStateActions.openTimeSelectionModal();
    else void this.router.navigateByUrl(this.onMenu() ? '/location/change' : '/order/change');
  }

  private onMenu(): boolean {
    return this.currentRoute().includes('menu');
  }

  private describe(basket: Basket): string {
    const time = basket.inASAPMode()
      ? translate('Common.Labels.asap')
      : (basket.timewanted?.format('M/D [at] h:mm A') ?? '');
    if (basket.isDispatch()) {
      const { streetaddress, city, zipcode } = basket.deliveryaddress ?? {};
      const address = `${streetaddress ?? ''}, ${city ?? ''} ${zipcode ?? ''}`;
      return `${time} ${translate('Common.Labels.delivery_to')} ${address}`;
    }
    if (basket.isInStorePickup()) {
      const name = this.selectedLocation()?.name ?? '';
      return `${time} ${translate('Common.Labels.pickup_from')} ${name}`;
    }
    return '';
  }
}
