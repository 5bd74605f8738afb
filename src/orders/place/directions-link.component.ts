import { Component, input } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { DirectionsDirective } from '../../shared/device/directions.directive';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** A restaurant's address, linked to directions. */
@Component({
  selector: 'app-directions-link',
  template: `
    @let at = restaurant();
    <a [directions]="at">
      {{ at.streetaddress }}<br />
      {{ at.city }}, {{ at.state }} {{ at.zip }}
      @if (at.building) {
        <br /><span class="building">{{ at.building }}</span>
      }
      <span class="visually-hidden">{{ 'Order.map_opens' | translate }}</span>
    </a>
  `,
  styles: '.building { text-transform: uppercase; }',
  imports: [DirectionsDirective, TranslatePipe],
})
export class DirectionsLinkComponent {
  readonly restaurant = input.required<Restaurant>();
}
