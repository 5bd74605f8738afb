import { Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import type { Order } from '../../core/order/order';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { CustomRecentOrderCardComponent } from '../cards/custom-recent-order-card.component';

/** One placed order in full, over the list where the guest has found it. */
@Component({
  selector: 'app-order-modal',
  template: `
    <app-generic-modal
      title="Order.order_details"
      [contentTemplate]="content"
      (onXCloseBtn)="close()()"
    />
    <ng-template #content>
      <app-custom-recent-order-card [order]="order()" [expandDetails]="true" />
    </ng-template>
  `,
  imports: [CustomRecentOrderCardComponent, GenericModalComponent],
})
export class OrderModalComponent {
  readonly order = input.required<Order>();
  readonly close = input.required<() => void>();

  constructor() {
    // What is done with the order leads to another page.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.close()());
  }
}
