import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { BasketProduct } from '../../core/basket/basket-product';
import { GenericModalComponent } from '../overlays/generic-modal.component';
import { TranslatePipe } from '../texts/translate.pipe';

/** Lists unavailable products, and asks whether to continue without them. */
@Component({
  selector: 'app-custom-item-availability-confirmation',
  template: `
    <app-generic-modal title="Order.unavailable_items" [contentTemplate]="content" />

    <ng-template #content>
      <div class="body">
        <p>{{ 'Order.items_unavailable_will_be_removed' | translate }}</p>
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomItemAvailabilityConfirmationComponent {
  readonly invalids = input.required<Pick<BasketProduct, 'name' | 'specialinstructions'>[]>();
  readonly cancelButtonText = input.required<string>();
  readonly close = input.required<(decision?: boolean) => void>();
}
