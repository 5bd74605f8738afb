import { Component, inject } from '@angular/core';
import { TranslatePipe } from '../texts/translate.pipe';
import { OrderDetails } from './order-details';

/** Shows the current order, such as "ASAP Pickup from Market Street", and a button to change it. */
@Component({
  selector: 'app-current-order',
  template: `
    <p>{{ orderDetails.text() }}</p>
    @if (orderDetails.canChange()) {
      <button
        type="button"
        class="linkbtn--sm"
        [attr.aria-label]="orderDetails.changeLabel()"
        (click)="orderDetails.change()"
      >
        {{ 'Common.Labels.Change' | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      font-size: var(--text-body-sm);
    }

    p {
      padding-block: var(--space-3xs);
    }

    button {
      min-height: var(--touch-size);
      margin-left: auto;
    }
  `,
  imports: [TranslatePipe],
})
export class CurrentOrderComponent {
  protected readonly orderDetails = inject(OrderDetails);
}
