import { Component, computed, DestroyRef, ElementRef, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { PlacedOrderActions } from '../../api/store-actions/placed-order-actions';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { isFinished } from '../../orders/order-status';
import { OrderService } from '../../orders/order.service';
import { RecentService } from '../../orders/recent.service';
import { TryAgainComponent } from '../../shared/busy/try-again.component';
import type { CarouselOptions } from '../../shared/carousel/carousel-options';
import { CarouselComponent } from '../../shared/carousel/carousel.component';
import { PageStack } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { RecentOrderComponent } from './recent-order.component';

const logger = new LoggerService('DashboardRecentOrders');

/** In milliseconds. */
const pollingInterval = 300_000;

/** The user's recent orders with their status and a button to reorder. */
@Component({
  selector: 'app-dashboard-recent-orders',
  templateUrl: './dashboard-recent-orders.component.html',
  styleUrl: './dashboard-recent-orders.component.scss',
  imports: [CarouselComponent, RecentOrderComponent, RouterLink, TranslatePipe, TryAgainComponent],
})
export class DashboardRecentOrdersComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly pages = inject(PageStack);
  private readonly placedOrders = inject(PlacedOrderActions);
  private readonly recentService = inject(RecentService);
  protected readonly orderService = inject(OrderService);
  private readonly recent = inject(StoreHandle).appState.recent;

  protected readonly recentOrders = computed(() => {
    const orders = this.recent();
    return orders && this.recentService.ordersToShow(orders);
  });

  protected readonly carouselOptions: CarouselOptions = {
    slidesToShow: 2.2,
    gap: 8,
    nativeTouch: true,
    responsive: [
      { breakpoint: 768, settings: { slidesToShow: 3.5, gap: 16, arrows: true } },
      { breakpoint: 1024, settings: { slidesToShow: 4.4, gap: 16, arrows: true } },
    ],
  };

  constructor() {
    void this.orderService.doRefresh();
    const timer = setInterval(() => this.poll(), pollingInterval);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }

  /** Refreshes orders in progress, but not while another page is on top. */
  private poll(): void {
    if (!this.pages.top()?.contains(this.element)) return;
    for (const order of this.recentOrders()?.filter((order) => !isFinished(order)) ?? []) {
      this.placedOrders
        .refreshOrder(order)
        .catch((failure) => logger.warn('the next time will do: ', failure));
    }
  }
}
