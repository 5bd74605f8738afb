import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Order } from '../../core/order/order';
import { readyRangeLabel, shortDateLabel } from '../../core/order/ready-time';
import { translate } from '../../core/texts/translate';
import { clock } from '../../core/time/clock';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { instructionsFor, hasActiveStatus } from '../order-status';

/** Shows when the food is ready, and what to do then. */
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
      <p class="p2">
        {{
          (isOwnDevice ? 'Common.Labels.when_you_here_tell_our_team' : 'Kiosk.pick_up') | translate
        }}
      </p>
    } @else if (instructions(); as instructions) {
      <p class="p2">{{ instructions }}</p>
    }
  `,
  styleUrl: './ready-time.component.scss',
  imports: [TranslatePipe],
})
export class ReadyTimeComponent {
  private readonly environment = inject(ENVIRONMENT);
  protected readonly isOwnDevice = inject(UtilitiesService).isPersonalDevice();

  readonly order = input.required<Order>();

  protected readonly instructions = computed(() => instructionsFor(this.order(), this.environment));

  private readonly now = signal(clock.now());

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

  /** Some builds show ASAP orders in minutes instead of a time. */
  private readonly minutes = computed(() => {
    const order = this.order();
    const range = order.inASAPMode() && hasActiveStatus(order) && readyRangeLabel(order);
    if (!range || !this.environment.countDownReadyTime) return range;
    const left = Math.ceil(order.readytime!.diff(this.now(), 'minute', true));
    if (left <= 0) return '';
    return translate(left > 1 ? 'Order.minutes' : 'Order.one_minute', { count: left });
  });

  protected readonly time = computed(() => {
    const order = this.order();
    const { readytime: ready } = order;
    if (!ready) return undefined;
    const minutes = this.minutes();
    if (minutes) return { hour: minutes, day: '' };
    const now = order.getCurrentTime();
    const isToday = ready.isSame(now, 'day');
    return {
      hour: ready.format('h:mm A'),
      // Only today's ASAP orders omit the date.
      day: order.inASAPMode() && isToday ? '' : shortDateLabel(ready, now),
    };
  });

  constructor() {
    if (!this.environment.countDownReadyTime) return;
    const timer = setInterval(() => this.now.set(clock.now()), 10_000);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }
}
