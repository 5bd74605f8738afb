import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, signal, Type } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { foodLines } from '../../../core/basket/food-lines';
import { ENVIRONMENT } from '../../../core/config/environment';
import { StoreHandle } from '../../../core/state/root-state';
import { Ga4EventDirective } from '../../../shared/events/ga4-event.directive';
import { SvgIconComponent } from '../../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../../shared/platform/utilities.service';
import { restaurantOfMenu } from '../../../shared/shell/menu-page';
import {
  navigationClick,
  NavigationLink,
  orderingUrl,
  pageUrl,
} from '../../../shared/shell/navigation-links';
import { NavigationService } from '../../../shared/shell/navigation.service';
import { OrderDetails } from '../../../shared/shell/order-details';
import { createPageCheck } from '../../../shared/shell/page-check';
import { CurrentOrderComponent } from '../../../shared/shell/current-order.component';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';
import { firstPageIdle } from '../../start-up/first-page-idle';

const loadDrawer = () =>
  import('../navdrawer/navdrawer.component').then((file) => file.NavdrawerComponent);

/** The navigation bar at the top of every page. */
@Component({
  selector: 'app-custom-navbar',
  templateUrl: './custom-navbar.component.html',
  styleUrl: './custom-navbar.component.scss',
  imports: [
    Ga4EventDirective,
    NgComponentOutlet,
    CurrentOrderComponent,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
  ],
})
export class CustomNavbarComponent {
  private readonly router = inject(Router);
  private readonly store = inject(StoreHandle);
  private readonly navigation = inject(NavigationService);
  private readonly orderDetails = inject(OrderDetails);

  protected readonly authentication = this.store.appState.authentication;
  private readonly restaurant = toSignal(this.store.select(restaurantOfMenu));
  /**
   * Hidden on the confirmation, where a guest could mistake the details of the next order for those
   * of the order they just placed.
   */
  protected readonly showsCurrentOrder = computed(() => {
    const hasOrdered = this.orderDetails.currentRoute().startsWith('/order/confirmation');
    return !hasOrdered && !!(this.authentication() ?? this.restaurant());
  });
  protected readonly basket = this.store.appState.basket;
  protected readonly menuOpen = this.navigation.drawerOpen;
  /** Set by the first click on the menu button. */
  protected readonly drawer = signal<Type<unknown> | null>(null);

  protected readonly totalProducts = computed(() =>
    foodLines(this.basket()).reduce((total, { quantity }) => total + quantity, 0),
  );

  protected readonly environment = inject(ENVIRONMENT);
  private readonly isPersonalDevice = inject(UtilitiesService).isPersonalDevice();
  /** At a kiosk, the drawer only serves the account, which some brands don't offer. */
  protected readonly hasDrawer = this.isPersonalDevice || !this.environment.guestOnly;
  protected readonly links = computed((): NavigationLink[] => {
    const ordering = orderingUrl(this.restaurant());
    const menu = {
      text: 'Common.Labels.browse_menu',
      opens: '/menu',
      event: navigationClick('header', 'menu', ordering),
    };
    if (!this.isPersonalDevice) {
      const event = navigationClick('header', 'start over', pageUrl('home'));
      return [menu, { text: 'Kiosk.start_over', opens: '/home', event }];
    }
    return [
      menu,
      {
        text: 'Order.order_now',
        opens: '/order',
        event: navigationClick('header', 'order', ordering),
      },
      {
        text: 'Order.Join_Waitlist',
        opens: this.navigation.waitlistPage(),
        event: navigationClick('header', 'waitlist', pageUrl('waitlist')),
      },
    ];
  });

  constructor() {
    // If this prefetch fails, the click on the menu button loads the drawer.
    firstPageIdle()
      .then(loadDrawer)
      .catch(() => undefined);
  }

  protected async toggleMenu(): Promise<void> {
    const isOpen = this.menuOpen();
    const isOnPage = createPageCheck(this.router);
    this.drawer.set(await loadDrawer());
    if (isOnPage()) this.navigation.toggleNavdrawer(!isOpen);
  }
}
