import { Component, computed, inject, input } from '@angular/core';
import { handoffFactsOf } from '../../core/basket/handoff-mode';
import { lineImageUrl } from '../../core/basket/line-picture';
import type { Order } from '../../core/order/order';
import { orderFoodLines } from '../../orders/order-lines';
import { statusLabel } from '../../orders/order-status';
import { OrderService } from '../../orders/order.service';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** A recent order as a small card, with a button to reorder. */
@Component({
  selector: 'app-recent-order',
  templateUrl: './recent-order.component.html',
  styleUrl: './recent-order.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
})
export class RecentOrderComponent {
  protected readonly orderService = inject(OrderService);

  readonly recentOrder = input.required<Order>();

  private readonly lines = computed(() => orderFoodLines(this.recentOrder()));
  protected readonly name = computed(() => this.lines()[0]?.name);
  protected readonly others = computed(() => this.lines().length - 1);
  protected readonly picture = computed(() =>
    lineImageUrl(this.lines()[0], this.recentOrder().restaurant?.menu?.imagepath),
  );
  protected readonly modeLabel = computed(
    () => handoffFactsOf(this.recentOrder().deliverymode).label,
  );
  protected readonly place = computed(() => {
    const { deliveryaddress: to, vendorname } = this.recentOrder();
    return to ? [to.streetaddress, to.city, to.zipcode].join(', ') : vendorname;
  });
  protected readonly status = computed(
    () => statusLabel(this.recentOrder()) ?? this.recentOrder().status,
  );
}
