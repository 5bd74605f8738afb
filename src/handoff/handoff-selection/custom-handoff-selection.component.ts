import { Component, computed, input, model } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import { HandoffMode, handoffFactsOf } from '../../core/basket/handoff-mode';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { isOpenByHandoff } from '../opening-hours';

/** Lets the guest choose between pickup and delivery. */
@Component({
  selector: 'app-custom-handoff-selection',
  templateUrl: './custom-handoff-selection.component.html',
  styleUrl: './custom-handoff-selection.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
})
export class CustomHandoffSelectionComponent {
  readonly basket = input.required<Basket>();
  readonly selectedHandoff = model.required<HandoffMode>();

  protected readonly isDelivery = computed(() => handoffFactsOf(this.selectedHandoff()).isDelivery);
  protected readonly pickupMode = computed(() => pickupModeOf(this.basket().restaurant));
  protected readonly pickupIsOpen = computed(() => this.isOpen('carryout'));
  protected readonly deliveryIsOpen = computed(() => this.isOpen('delivery'));

  /**
   * Returns whether the mode can be chosen. If the restaurant takes orders for other days, it may
   * be closed at the current order time.
   */
  private isOpen(type: 'carryout' | 'delivery'): boolean {
    const basket = this.basket();
    const { restaurant } = basket;
    return !!restaurant?.advanceorderdays || isOpenByHandoff(restaurant, type, basket);
  }
}

/** Returns the restaurant's main way of handing food over to guests who come for it. */
function pickupModeOf(restaurant?: Restaurant | null): HandoffMode | undefined {
  if (restaurant?.canpickup) return 'pickup';
  if (restaurant?.supportscurbside) return 'curbside';
  return restaurant?.supportsdrivethru ? 'drivethru' : undefined;
}
