/*
 * Condenses a basket into an icon and label for its handoff mode, then a line for the place and
 * one for the address. The computed signals read the `basket` input, so they follow when the
 * parent passes another basket. The change link only emits `changeLocation`; the parent has to
 * react to it.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import { handoffFactsOf } from '../../core/basket/handoff-mode';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Shows the handoff mode, and the restaurant or delivery address. */
@Component({
  selector: 'app-order-summary',
  template: `
    <svg [type]="handoff().icon" class="icon-size--md"></svg>
    <div>
      <p class="handoff">{{ handoff().label | translate }}</p>
      <p class="place">{{ place() }}</p>
      <p class="address">{{ address() }}</p>
    </div>
    @if (showChangeLink() && canChooseRestaurant) {
      <button type="button" class="linkbtn--sm" (click)="changeLocation.emit()">
        {{ 'Common.Labels.change' | translate }}
      </button>
    }
  `,
  styleUrl: './order-summary.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
})
export class OrderSummaryComponent {
  readonly basket = input.required<Basket>();
  readonly showChangeLink = input(false);
  readonly changeLocation = output();

  /**
   * Read once when the component is created, so a later change of this answer neither shows nor
   * hides the link.
   */
  protected readonly canChooseRestaurant = inject(UtilitiesService).canChooseRestaurant();
  protected readonly handoff = computed(() => handoffFactsOf(this.basket().deliverymode));

  protected readonly place = computed(() => {
    const { restaurant, deliveryaddress } = this.basket();
    return this.basket().isDelivery() ? deliveryaddress?.streetaddress : restaurant?.name;
  });

  protected readonly address = computed(() => {
    const { restaurant, deliveryaddress } = this.basket();
    const parts = this.basket().isDelivery()
      ? [deliveryaddress?.city, deliveryaddress?.zipcode]
      : [restaurant?.streetaddress, restaurant?.city, restaurant?.state];
    // Drops missing or empty parts before joining, so a delivery address without a zip code shows
    // just the city, with no trailing comma.
    return parts.filter(Boolean).join(', ');
  });
}
