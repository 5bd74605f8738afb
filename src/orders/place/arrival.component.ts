import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { PlacedOrderActions } from '../../api/store-actions/placed-order-actions';
import type { Order } from '../../core/order/order';
import { StoreHandle } from '../../core/state/root-state';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { isUnderWay } from '../order-status';

/** In minutes before the food is ready: nobody waits in the car any longer. */
const earliest = 60;

/** Lets a curbside guest tell the restaurant that they are there. */
@Component({
  selector: 'app-arrival',
  template: `
    @if (isExpected()) {
      @if (isTold()) {
        <p class="p2" role="status">{{ 'Order.arrival_told' | translate }}</p>
      } @else {
        <button type="button" class="btn--secondary" [disabled]="busy()" (click)="tell()">
          {{ 'Common.Labels.Im_Here' | translate }}
        </button>
      }
    }
  `,
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArrivalComponent {
  private readonly placedOrderActions = inject(PlacedOrderActions);
  private readonly overlays = inject(OverlayService);
  private readonly told = inject(StoreHandle).appState.curbsideArrivalOrders;

  readonly order = input.required<Order>();

  protected readonly busy = signal(false);
  protected readonly isExpected = computed(() => {
    const order = this.order();
    if (!order.isCurbside() || !isUnderWay(order)) return false;
    const left = order.readytime?.diff(order.getCurrentTime(), 'minute') ?? 0;
    return left <= earliest;
  });
  protected readonly isTold = computed(() => {
    const { oloid, arrivalstatus } = this.order();
    return arrivalstatus === 'arrived' || !!this.told()?.some((order) => order.oloid === oloid);
  });

  protected async tell(): Promise<void> {
    this.busy.set(true);
    try {
      await this.placedOrderActions.sendCurbsideArrivalEventToAPI(this.order());
    } catch (failure) {
      await this.overlays.alertFailure(failure);
    } finally {
      this.busy.set(false);
    }
  }
}
