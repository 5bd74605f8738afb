/*
 * Presents one restaurant with its handoff modes and emits an event without a payload when it is
 * picked, so the parent has to know which restaurant the card belongs to.
 */
import { Component, computed, input, output } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { RestaurantFactsComponent } from '../restaurant-facts.component';

/** A restaurant that can be chosen as the favorite. */
@Component({
  selector: 'app-pick-location-card',
  templateUrl: './pick-location-card.component.html',
  styleUrl: './pick-location-card.component.scss',
  imports: [RestaurantFactsComponent, SvgIconComponent, TranslatePipe],
  host: { class: 'card' },
})
export class PickLocationCardComponent {
  readonly location = input.required<Restaurant>();
  readonly useThisLocation = output<void>();

  /**
   * Dine-in is listed unconditionally. A restaurant that delivers but has no pickup gets two
   * entries, dine-in and delivery, in that order.
   */
  protected readonly handoffs = computed(() => [
    { icon: '16-dine-in', text: 'Order.handoff_options.dine-in' },
    ...(this.location().canpickup
      ? [{ icon: '16-carry-out', text: 'Order.handoff_options.pickup' }]
      : []),
    ...(this.location().canDeliver()
      ? [{ icon: '16-delivery', text: 'Order.handoff_options.delivery' }]
      : []),
  ]);
}
