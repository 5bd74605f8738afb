import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import type { Order } from '../../core/order/order';
import { shortDateLabel } from '../../core/order/ready-time';

/** When the food is there, and what to do then. */
@Component({
  selector: 'app-ready-time',
  template: `
    <h2 class="p1">{{ heading() | translate }}</h2>
    @if (time(); as time) {
      <p class="time">
        @if (time.day) {
          <span>{{ time.day }},</span>
        }
        <strong>{{ time.hour }}</strong>
      </p>
    }
    @if (order().isInStorePickup()) {
      <p class="p2">{{ 'Common.Labels.when_you_here_tell_our_team' | translate }}</p>
    } @else if (order().isCurbside()) {
      <p class="p2">{{ 'Order.curbside_please_call' | translate }}</p>
    }
  `,
  styleUrl: './ready-time.component.scss',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReadyTimeComponent {
  readonly order = input.required<Order>();

  protected readonly heading = computed(() => {
    const order = this.order();
    if (!order.isDelivery()) {
      return order.isScheduledOrder()
        ? 'Order.your_order_will_be_ready_at'
        : 'Order.your_estimated_pickup_time';
    }
    return order.isScheduledOrder() || order.timemode === 'asap'
      ? 'Order.your_estimated_delivery_time'
      : 'Order.your_order_will_be_ready_at';
  });

  protected readonly time = computed(() => {
    const order = this.order();
    const { readytime: ready } = order;
    if (!ready) return undefined;
    const now = order.getCurrentTime();
    const isToday = ready.isSame(now, 'day');
    return {
      hour: ready.format('h:mm A'),
      // Nobody takes yesterday's order for one of today.
      day: order.inASAPMode() && isToday ? '' : shortDateLabel(ready, now),
    };
  });
}
