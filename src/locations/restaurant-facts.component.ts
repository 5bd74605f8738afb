import { Component, computed, input } from '@angular/core';
import { opensAtLabel } from '../core/order/ready-time';
import type { Restaurant } from '../core/restaurant/restaurant';
import { restaurantNow } from '../core/time/restaurant-time';
import { isOpenByHandoff } from '../handoff/opening-hours';
import { TranslatePipe } from '../shared/texts/translate.pipe';

/** Shows in one row whether a restaurant is open, its hours and its distance. */
@Component({
  selector: 'app-restaurant-facts',
  template: `
    @switch (service()) {
      @case ('open') {
        <strong class="open">{{ 'Location.open' | translate }}</strong>
      }
      @case ('driveThru') {
        <strong class="open">{{ 'Location.drive_thru_available' | translate }}</strong>
      }
      @case ('closed') {
        <strong class="closed">{{ 'Location.closed' | translate }}</strong>
      }
    }
    @if (hours(); as hours) {
      <span>{{ hours }}</span>
    }
    @if (showDistance() && location().distance) {
      <span>{{ location().distance }} {{ 'Location.miles_away' | translate }}</span>
    }
  `,
  styleUrl: './restaurant-facts.component.scss',
  imports: [TranslatePipe],
})
export class RestaurantFactsComponent {
  readonly location = input.required<Restaurant>();
  readonly showDistance = input(true);

  protected readonly service = computed(() => {
    if (isOpenByHandoff(this.location(), 'business')) return 'open';
    if (isOpenByHandoff(this.location(), 'drivethru')) return 'driveThru';
    return this.location().isOpenForBusiness() === undefined ? undefined : 'closed';
  });

  /** Today's hours, or the next opening time if the restaurant is closed. */
  protected readonly hours = computed(() => {
    const location = this.location();
    const { hoursLabelToday } = location;
    const now = restaurantNow(location.utcoffset);
    const opening = this.service() === 'closed' && location.getBusinessHours()?.openingAfter(now);
    if (hoursLabelToday && opening) return opensAtLabel(opening, now);
    return location.getHoursForToday().hasHoursToday && hoursLabelToday;
  });
}
