import { Component, computed, input } from '@angular/core';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdPipe } from '../../shared/texts/usd.pipe';
import type { ReorderChanges } from '../order-lines';

/** Lists missing products and higher prices before a reorder. */
@Component({
  selector: 'app-reorder-changes',
  template: `
    <app-generic-modal
      [title]="changes().missing.length ? 'Order.unavailable_items' : 'Common.Labels.heads_up'"
      [contentTemplate]="content"
      (onXCloseBtn)="close()()"
    />

    <ng-template #content>
      <div class="body">
        @if (changes().missing.length) {
          <p>
            {{
              (canKeep() ? 'Order.lost_by_modifying' : 'Order.items_unavailable_will_be_removed')
                | translate
            }}
          </p>
          <ul>
            @for (line of changes().missing; track $index) {
              <li>
                {{ line.name }}
                <span class="p2">{{ line.hours }}</span>
              </li>
            }
          </ul>
        }
        @if (changes().priceIncreases.length) {
          <p>{{ 'Order.costs_more_now' | translate }}</p>
          <ul>
            @for (line of changes().priceIncreases; track $index) {
              <li>
                {{ line.name }}: <strong>{{ line.now | usd }}</strong>
                <span class="p2">
                  {{ 'Order.price_before' | translate: { price: (line.before | usd) } }}
                </span>
              </li>
            }
          </ul>
        }
        @if (canWait()) {
          <button type="button" class="btn--primary" (click)="close()('time')">
            {{ 'Order.change_order_time' | translate }}
          </button>
        }
        @if (!nothingLeft()) {
          <button
            type="button"
            [class]="canWait() ? 'btn--secondary' : 'btn--primary'"
            (click)="close()('bag')"
          >
            {{ 'Order.proceed_to_bag' | translate }}
          </button>
        }
        @if (canKeep()) {
          <button type="button" class="btn--secondary" (click)="close()()">
            {{ 'Alert_Action.modify_order.closeButton' | translate }}
          </button>
        } @else {
          <button type="button" class="btn--secondary" (click)="close()('menu')">
            {{ 'Order.add_other_items' | translate }}
          </button>
        }
      </div>
    </ng-template>
  `,
  styleUrl: '../../shared/order/listed-products.scss',
  imports: [GenericModalComponent, TranslatePipe, UsdPipe],
})
export class ReorderChangesComponent {
  readonly changes = input.required<ReorderChanges>();
  readonly nothingLeft = input(false);
  /** The guest is changing a placed order, and can still keep it as it is. */
  readonly canKeep = input(false);
  readonly close = input.required<(next?: 'bag' | 'menu' | 'time') => void>();

  /** Whether the guest can have a missing product by choosing another time. */
  protected readonly canWait = computed(
    () => !this.canKeep() && this.changes().missing.some(({ hours }) => hours),
  );
}
