import { afterRenderEffect, Component, ElementRef, inject, input, output } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { scrollToMiddle } from '../../shared/animation/reduced-motion';
import { CustomLocationCardComponent } from '../card/custom-location-card.component';
import { SharedLocationService } from '../shared-location.service';

/**
 * Delay after a tap on a map pin, so that the guest sees the list scroll to the restaurant before
 * its details open.
 */
const scrollTime = 1000;

/** A list of restaurants. Touching one also highlights it on the map. */
@Component({
  selector: 'app-restaurant-list',
  template: `
    @for (restaurant of restaurants(); track restaurant.id) {
      <li
        class="card"
        [id]="'location-card-' + restaurant.id"
        [class.selected]="highlighted().locationId === restaurant.id"
        (pointerup)="sharedLocationService.setLocation(restaurant.id)"
      >
        <app-custom-location-card
          [location]="restaurant"
          (orderNow)="orderNow.emit($event)"
          (detailsOpen)="detailsOpen.emit($event)"
        />
      </li>
    }
  `,
  styleUrl: './restaurant-list.component.scss',
  imports: [CustomLocationCardComponent],
  host: { role: 'list' },
})
export class RestaurantListComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly sharedLocationService = inject(SharedLocationService);
  protected readonly highlighted = this.sharedLocationService.location;

  readonly restaurants = input.required<Restaurant[]>();
  readonly orderNow = output<Restaurant>();
  readonly detailsOpen = output<Restaurant>();

  constructor() {
    // A tap on a pin can open this list, and its cards only exist after the first render.
    afterRenderEffect((onCleanup) => {
      const { locationId, autoScroll } = this.highlighted();
      const restaurant = this.restaurants().find(({ id }) => id === locationId);
      if (!autoScroll || !restaurant) return;
      scrollToMiddle(this.element.querySelector(`#location-card-${locationId}`));
      const timer = setTimeout(() => {
        this.sharedLocationService.setLocation(locationId);
        this.detailsOpen.emit(restaurant);
      }, scrollTime);
      onCleanup(() => clearTimeout(timer));
    });
  }
}
