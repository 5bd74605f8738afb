import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { Basket } from '../core/basket/basket';
import { handoffFactsOf } from '../core/basket/handoff-mode';
import { dayAndTimeLabel } from '../core/order/ready-time';
import { SharedComponentService } from '../handoff/shared-component.service';
import { SvgIconComponent } from '../shared/icon/svg-icon.component';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { TranslatePipe } from '../shared/texts/translate.pipe';
import { BagService } from './bag.service';

/** Shows restaurant, handoff and time, with links to change them. */
@Component({
  selector: 'app-order-facts',
  templateUrl: './order-facts.component.html',
  styleUrl: './order-facts.component.scss',
  imports: [RouterLink, SvgIconComponent, TranslatePipe],
  host: { '[class.brief]': "changeable() === 'time'" },
})
export class OrderFactsComponent {
  protected readonly sharedComponentService = inject(SharedComponentService);
  protected readonly bagService = inject(BagService);

  private readonly canChooseRestaurant = inject(UtilitiesService).canChooseRestaurant();

  readonly basket = input.required<Basket>();
  /** Use 'time' at checkout, where guests may need a later time because the restaurant is busy. */
  readonly changeable = input<boolean | 'time'>(true);

  protected readonly canChangePlace = computed(
    () => this.canChooseRestaurant && this.changeable() === true,
  );
  protected readonly mode = computed(() => handoffFactsOf(this.basket().deliverymode));
  protected readonly place = computed(() => {
    const { restaurant, deliveryaddress: to } = this.basket();
    return this.mode().isDelivery
      ? {
          name: to && [to.streetaddress, to.building].filter(Boolean).join(', '),
          town: to && `${to.city}, ${to.state ?? ''} ${to.zipcode}`,
          from: restaurant?.name,
        }
      : {
          name: restaurant?.name,
          street: restaurant && `${restaurant.streetaddress},`,
          town: restaurant && `${restaurant.city}, ${restaurant.state} ${restaurant.zip}`,
        };
  });
  protected readonly time = computed(() => dayAndTimeLabel(this.basket()));
}
