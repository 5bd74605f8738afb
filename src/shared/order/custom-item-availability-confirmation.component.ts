import { Component, input } from '@angular/core';
import type { BasketProduct } from '../../core/basket/basket-product';
import { GenericModalComponent } from '../overlays/generic-modal.component';
import { TranslatePipe } from '../texts/translate.pipe';

/** Lists what the bag would lose, and asks whether to continue without it. */
@Component({
  selector: 'app-custom-item-availability-confirmation',
  template: `
    <app-generic-modal
      [title]="invalids().length ? 'Order.unavailable_items' : 'Common.Labels.heads_up'"
      [contentTemplate]="content"
    />

    <ng-template #content>
      <div class="body">
        @if (invalids().length) {
          <p>{{ reason() | translate }}</p>
          <ul>
            @for (line of invalids(); track $index) {
              <li>
                {{ line.name.replace('*', '') }}
                @if (line.specialinstructions; as note) {
                  <em class="p2">“{{ note }}”</em>
                }
              </li>
            }
          </ul>
        }
        @if (others().length) {
          <p>{{ 'Order.may_not_move' | translate }}</p>
          <ul>
            @for (name of others(); track $index) {
              <li>{{ name }}</li>
            }
          </ul>
        }
        <button type="button" class="btn--primary" (click)="close()(false)">
          {{ cancelButtonText() | translate }}
        </button>
        <button type="button" class="btn--secondary" (click)="close()(true)">
          {{ 'Order.continue_without_items' | translate }}
        </button>
      </div>
    </ng-template>
  `,
  styleUrl: './listed-products.scss',
  imports: [GenericModalComponent, TranslatePipe],
})
export class CustomItemAvailabilityConfirmationComponent {
  readonly invalids = input.required<Pick<BasketProduct, 'name' | 'specialinstructions'>[]>();
  readonly reason = input('Order.items_unavailable_will_be_removed');
  /** Options, notes and discounts that the bag may lose at another restaurant. */
  readonly others = input<string[]>([]);
  readonly cancelButtonText = input('Order.keep_items');
  readonly close = input.required<(decision?: boolean) => void>();
}
