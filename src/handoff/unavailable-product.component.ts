import { Component, computed, inject, input, output } from '@angular/core';
import type { Unavailability } from '../core/menu/unavailability';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { OrderDetails } from '../shared/shell/order-details';
import { TranslatePipe } from '../shared/texts/translate.pipe';

const changeLabels = {
  time: 'Order.change_order_time',
  handoff: 'Order.change_order_type',
  soldOut: undefined,
};

/**
 * Replaces the "add" button of an unavailable product, and offers to change the order so that it
 * becomes available.
 */
@Component({
  selector: 'app-unavailable-product',
  template: `
    <p>
      <strong>{{ 'Common.Labels.item_unavailable' | translate }}</strong>
      @if (changeLabel()) {
        {{ unavailability().note }}
      }
    </p>
    @if (changeLabel(); as label) {
      @if (canChange()) {
        <button type="button" class="btn--secondary" (click)="orderChangeRequested.emit()">
          {{ label | translate }}
        </button>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--space-sm);
    }

    p {
      display: grid;
      flex: 1 1 8rem;
      font-size: var(--text-body-sm);
      line-height: var(--line-height-md);
      text-align: start;
      text-wrap: balance;
    }
  `,
  imports: [TranslatePipe],
})
export class UnavailableProductComponent {
  readonly unavailability = input.required<Unavailability>();
  readonly orderChangeRequested = output();

  private readonly orderDetails = inject(OrderDetails);
  private readonly canChooseRestaurant = inject(UtilitiesService).canChooseRestaurant();
  protected readonly canChange = computed(
    () =>
      this.orderDetails.canChange() &&
      (this.canChooseRestaurant || this.unavailability().because === 'time'),
  );
  protected readonly changeLabel = computed(() => changeLabels[this.unavailability().because]);
}
