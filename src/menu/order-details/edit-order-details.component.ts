/*
 * Derives three rows from the bag, each pairing a current choice with a callback that changes it.
 * The callbacks first close this modal and then navigate or hand over to `SharedComponentService`.
 * The rows follow the bag's signal, so a changed order shows up without reopening.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { handoffFactsOf } from '../../core/basket/handoff-mode';
import { fullOrderTimeLabel } from '../../core/order/ready-time';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { SharedComponentService } from '../../handoff/shared-component.service';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { OrderDetails } from '../../shared/shell/order-details';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** A modal with restaurant, order time and handoff mode. Each can be changed. */
@Component({
  selector: 'app-edit-order-details',
  templateUrl: './edit-order-details.component.html',
  styleUrl: './edit-order-details.component.scss',
  imports: [GenericModalComponent, SvgIconComponent, TranslatePipe],
})
export class EditOrderDetailsComponent {
  private readonly router = inject(Router);
  private readonly sharedComponentService = inject(SharedComponentService);

  /**
   * Passed in by whoever opens the modal. In `this.close()()` the first call reads the input and
   * the second one closes the modal.
   */
  readonly close = input.required<() => Promise<void>>();

  protected readonly canChange = inject(OrderDetails).canChange;
  /**
   * Read once when the component is created, unlike the bag.
   */
  private readonly canChooseRestaurant = inject(UtilitiesService).canChooseRestaurant();
  private readonly basket = inject(StoreHandle).appState.basket;
  /**
   * Empty without a bag. Where the restaurant can't be chosen, `change` is false instead of a
   * function in the first and last row, so check it before calling.
   */
  protected readonly rows = computed(() => {
    const basket = this.basket();
    if (!basket) return [];
    const { restaurant } = basket;
    const handoff = handoffFactsOf(basket.deliverymode);
    return [
      {
        icon: '24-map-pin',
        name: restaurant?.name,
        details: restaurant && addressOf(restaurant),
        action: 'Menu.change_location',
        change: this.canChooseRestaurant && (() => this.routeToLocationSearch()),
      },
      {
        icon: '24-time',
        name: fullOrderTimeLabel(basket),
        details: translate('Order.order_time'),
        action: 'Menu.change_order_time',
        // Unlike the other two, this callback doesn't depend on `canChooseRestaurant`.
        change: () => this.openTimeSelectionModal(),
      },
      {
        icon: handoff.icon,
        name: translate(handoff.label),
        details: translate('Order.order_type'),
        action: 'Menu.change_order_type',
        change: this.canChooseRestaurant && (() => this.openHandoffSelectionModal()),
      },
    ];
  });

  private async routeToLocationSearch(): Promise<void> {
    // The route only knows two modes here: whatever isn't delivery, even a missing bag, leads to
    // "pickup".
    const handoff = this.basket()?.isDelivery() ? 'delivery' : 'pickup';
    await this.close()();
    await this.router.navigate(['/order/actions', handoff]);
  }

  /**
   * Waits until the modal has closed before the time selection starts. If closing fails, the
   * selection doesn't open.
   */
  private async openTimeSelectionModal(): Promise<void> {
    await this.close()();
    await this.sharedComponentService.changeOrderTime();
  }

  private async openHandoffSelectionModal(): Promise<void> {
    await this.close()();
    await this.sharedComponentService.switchHandoff();
  }
}

/**
 * The line break puts state and zip on a second line, but HTML shows it as a space unless the
 * styles preserve it.
 */
function addressOf({ streetaddress, city, state, zip }: Restaurant): string {
  return `${streetaddress}, ${city}\n${state} ${zip}`;
}
