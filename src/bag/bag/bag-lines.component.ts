/*
 * Renders a card for each food line of the bag and passes on the guest's changes. The number on a
 * card comes from the shared line quantities rather than from the bag, so it can run ahead of the
 * saved one. While the two differ, the card is marked as updating. Lines and unavailable products
 * are derived from the `basket` input and follow it when the parent passes another one.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import type { BasketProduct } from '../../core/basket/basket-product';
import { foodLines } from '../../core/basket/food-lines';
import { QuantityLimits, quantityLimits } from '../../core/basket/quantity-limits';
import { unavailableLines } from '../../core/basket/unavailable-lines';
import { CustomBasketCardComponent } from '../../shared/basket-card/custom-basket-card.component';
import { LineQuantities } from '../line-quantities';
import { Participant } from '../participant.service';
import { EditLinkComponent } from './edit-link.component';

/** Lists the products in the bag, with controls to change them. */
@Component({
  selector: 'app-bag-lines',
  template: `
    <ul>
      @for (line of lines(); track line.id) {
        <li>
          <app-custom-basket-card
            [editable]="participant.canChange(line)"
            [recipient]="line.recipient"
            [product]="line"
            [imagePath]="basket().restaurant?.menu?.imagepath ?? ''"
            [quantity]="quantities.of(line)"
            [limits]="limitsOf(line)"
            [updating]="quantities.of(line) !== line.quantity"
            [unavailable]="unavailable().includes(line)"
            (quantityChange)="setQuantity(line, $event)"
          >
            @if (basket().restaurant; as restaurant) {
              <app-edit-link [line]="line" [restaurant]="restaurant" />
            }
          </app-custom-basket-card>
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      padding: 0;
      margin: 0;
      list-style: none;
    }

    li {
      padding: var(--space-standard) 0;
      border-bottom: 1px solid var(--color-ice);

      &:first-child {
        padding-top: 0;
      }
    }
  `,
  imports: [CustomBasketCardComponent, EditLinkComponent],
})
export class BagLinesComponent {
  protected readonly quantities = inject(LineQuantities);
  protected readonly participant = inject(Participant);

  readonly basket = input.required<Basket>();

  protected readonly lines = computed(() => foodLines(this.basket()));
  /**
   * The template looks up each line here by identity, so this list must hold the same objects as
   * `lines`, not copies.
   */
  protected readonly unavailable = computed(() => unavailableLines(this.basket()));

  protected limitsOf(line: BasketProduct): QuantityLimits | undefined {
    const { categoryProduct } = line;
    // Without a menu product there is nothing to derive limits from, so the card gets undefined.
    return categoryProduct ? quantityLimits(categoryProduct, this.basket(), line) : undefined;
  }

  protected setQuantity(line: BasketProduct, quantity: number): void {
    // An emitted 2 is set as the new quantity, an emitted 0 removes the line. Removal is
    // asynchronous and nothing here waits for it.
    if (quantity > 0) this.quantities.set(line, quantity);
    else void this.quantities.remove(line);
  }
}
