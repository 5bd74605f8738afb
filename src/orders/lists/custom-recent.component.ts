import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { StoreHandle } from '../../core/state/root-state';
import { TryAgainComponent } from '../../shared/busy/try-again.component';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { PullToRefreshComponent } from '../../shared/pull-to-refresh/pull-to-refresh.component';
import { effectOnTop } from '../../shared/shell/page-stack';
import { refreshWhileVisible } from '../../shared/shell/refresh-while-visible';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { CustomFavoriteOrderCardComponent } from '../cards/custom-favorite-order-card.component';
import { CustomRecentOrderCardComponent } from '../cards/custom-recent-order-card.component';
import { OrderService } from '../order.service';
import { RecentService } from '../recent.service';

/** Lists the user's recent or favorite orders, depending on the route. */
@Component({
  selector: 'app-custom-recent',
  templateUrl: './custom-recent.component.html',
  styleUrl: '../order-pages.scss',
  imports: [
    CustomFooterComponent,
    CustomFavoriteOrderCardComponent,
    CustomRecentOrderCardComponent,
    IonContent,
    PullToRefreshComponent,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
    TryAgainComponent,
  ],
})
export class CustomRecentComponent {
  private readonly store = inject(StoreHandle);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly recentService = inject(RecentService);
  protected readonly orderService = inject(OrderService);

  protected readonly lists = [
    { id: 'recents', label: 'Common.Labels.Recents' },
    { id: 'favorites', label: 'Common.Labels.Favorites' },
  ];
  protected readonly list = this.route.snapshot.data['list'] as 'recents' | 'favorites';

  private readonly recent = this.store.appState.recent;
  protected readonly favoriteOrders = this.store.appState.favoriteOrders;
  protected readonly recentOrders = computed(() => {
    const orders = this.recent();
    return orders && this.recentService.ordersToShow(orders);
  });
  protected readonly isRead = computed(() =>
    this.list === 'recents' ? !!this.recentOrders() : !!this.favoriteOrders(),
  );

  constructor() {
    describePage();
    // Another tab or device may have changed the orders.
    refreshWhileVisible(() => void this.orderService.doRefresh(this.isRead()));
    effectOnTop(() => {
      if (!this.store.appState.authentication()) void this.router.navigateByUrl('/');
    });
  }

  protected readonly refresh = () => this.orderService.doRefresh(true);
}
