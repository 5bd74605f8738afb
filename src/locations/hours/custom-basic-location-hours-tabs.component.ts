/*
 * Builds one tab for each handoff mode that the restaurant offers and has hours for, and shows the
 * rows of the selected one. `createTabs` derives the list from the restaurant, a click stores a
 * tab's name, and `current` looks that name up in the latest list.
 */
import { Component, computed, input, signal } from '@angular/core';
import type { DayHours, Restaurant } from '../../core/restaurant/restaurant';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** The weekly hours, with a tab for each handoff mode. */
@Component({
  selector: 'app-custom-basic-location-hours-tabs',
  template: `
    <div class="tabs" role="group" [attr.aria-label]="'Location.hours_tabs' | translate">
      @for (tab of tabs(); track tab.name) {
        <button
          type="button"
          [attr.aria-pressed]="tab === current()"
          (click)="chosen.set(tab.name)"
        >
          {{ tab.name | translate }} {{ 'Common.Labels.hours' | translate }}
        </button>
      }
    </div>
    <dl>
      @for (row of current()?.rows; track row.day) {
        <div>
          <dt>{{ row.day }}:</dt>
          <dd>{{ row.hours }}</dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './location-hours.scss',
  imports: [TranslatePipe],
})
export class CustomBasicLocationHoursTabsComponent {
  readonly location = input.required<Restaurant>();

  protected readonly tabs = computed(() => createTabs(this.location()));
  /** A name instead of the tab itself, because the tab objects are recreated as time passes. */
  protected readonly chosen = signal('');
  /**
   * Falls back to the first tab before a click, or when the chosen mode is no longer offered.
   * Without any tabs it is undefined, which the template tolerates.
   */
  protected readonly current = computed(
    () => this.tabs().find(({ name }) => name === this.chosen()) ?? this.tabs()[0],
  );
}

interface HoursTab {
  /** A text key. */
  name: string;
  rows: DayHours[];
}

function createTabs(restaurant: Restaurant): HoursTab[] {
  const business = restaurant.getBusinessHours() && restaurant.carryoutHoursLabel;
  // A mode without hours of its own uses the business hours, which may themselves be missing.
  const rowsOf = (type: 'curbsidepickup' | 'drivethru') =>
    restaurant.getHours(type) ? restaurant.generateLabels(type) : business;
  const { canpickup, supportscurbside, supportsdrivethru, dispatchHoursLabel } = restaurant;
  // The order here is the order on the screen, and the first entry that remains is the default
  // tab. A falsy second value means no tab.
  const tabs: [string, DayHours[] | null | false][] = [
    ['pickup', canpickup && business],
    ['curbside', supportscurbside && rowsOf('curbsidepickup')],
    ['drive_thru', supportsdrivethru && rowsOf('drivethru')],
    ['delivery', restaurant.canDeliver() && dispatchHoursLabel],
  ];
  return tabs.flatMap(([mode, rows]) =>
    rows ? { name: `Order.handoff_options.${mode}`, rows } : [],
  );
}
