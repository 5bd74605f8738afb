/*
 * Shows the unavailable products in a generic modal and reports the guest's decision through the
 * close callback that the opener passes in. It changes nothing in the basket itself, so removing
 * the products is left to the code that receives the decision.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Lists unavailable products, and asks whether to continue without them. */
@Component({
  selector: 'app-custom-item-availability-confirmation',
  template: `
    <app-generic-modal title="Order.unavailable_items" [contentTemplate]="content" />

    <ng-template #content>
      <div class="body">
        <p>{{ 'Order.items_unavailable_will_be_removed' | translate }}</p>
        <ul>
          @for (item of invalids(); track $index) {
            <li>{{ item.name.replace('*', '') }}</li>
          }
        </ul>
        <button type="button" class="btn--primary" (click)="close()(false)">
          {{ cancelButtonText() | translate }}
        </button>
        <button type="button" class="btn--secondary" (click)="close()(true)">
          {{ okButtonText() | translate }}
        </button>
      </div>
    </ng-template>
  `,
  styleUrl: '../listed-products.scss',
  imports: [GenericModalComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomItemAvailabilityConfirmationComponent {
  /**
   * Only the shown name loses its first asterisk; the items stay as they are. The list is tracked
   * by index, so two products may have the same name.
   */
  readonly invalids = input.required<{ name: string }[]>();
  readonly okButtonText = input('Order.continue_without_items');
  readonly cancelButtonText = input('Order.keep_items');
  /**
   * Gets true to continue without the products and false to keep them.
   */
  readonly close = input.required<(decision?: boolean) => void>();
}
