/*
 * Turns the restaurant's carryout hour labels into table rows, recomputed when the location
 * changes. Days without hours are dropped, and missing labels give an empty list.
 */
import { Component, computed, input } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { restaurantNow } from '../../core/time/restaurant-time';
import { formatHours } from '../../handoff/opening-hours';

/** The business hours of a week, with today marked. */
@Component({
  selector: 'app-custom-basic-location-hours-accordion',
  template: `
    <dl id="business">
      @for (row of rows(); track row.day) {
        <div [class.current]="row.isToday">
          <dt>{{ row.day }}</dt>
          <dd>{{ row.hours }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './location-hours.scss',
})
export class CustomBasicLocationHoursAccordionComponent {
  readonly location = input.required<Restaurant>();

  protected readonly rows = computed(() => {
    const { carryoutHoursLabel, utcoffset } = this.location();
    // The full weekday name, such as "Tuesday", by the restaurant's UTC offset rather than the
    // device's time zone.
    const today = restaurantNow(utcoffset).format('dddd');
    // Some restaurants don't publish their hours.
    const known = carryoutHoursLabel?.filter(({ hours }) => hours) ?? [];
    // Compares the full names before shortening them: "Tuesday" matches `today`, but the displayed
    // "Tue" wouldn't.
    return known.map(({ day, hours }) => ({
      day: day.slice(0, 3),
      hours: formatHours(hours, day === today),
      isToday: day === today,
    }));
  });
}
