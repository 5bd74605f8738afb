import { inject, Injectable, signal } from '@angular/core';
import { RejectedError } from '../api/failure';
import { BasketActions } from '../api/store-actions/basket-actions';
import { AddToBagContext } from '../core/basket/add-to-bag-context';
import type { Basket } from '../core/basket/basket';
import { BasketProduct } from '../core/basket/basket-product';
import { readStored, writeStored } from '../core/browser-storage';
import { ENVIRONMENT } from '../core/config/environment';
import {
  AddedToBasketEvent,
  RemovedFromBasketEvent,
} from '../core/state/event-state/event-payloads';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { escapeHtml } from '../core/texts/escape-html';
import { translate } from '../core/texts/translate';
import { OverlayService } from '../shared/overlays/overlay.service';
import { BagChanges } from './bag-changes';

/** Milliseconds to wait for more taps, which become one request. */
const tapPause = 500;

const storageKey = 'unsentQuantities';
type Quantities = ReadonlyMap<number, number>;

/**
 * The quantities that a guest sets in the bag. A new quantity shows at once and is sent after the
 * last tap. If the platform rejects it, the guest sees an error and the old quantity.
 */
@Injectable({ providedIn: 'root' })
export class LineQuantities {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly basketActions = inject(BasketActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly overlays = inject(OverlayService);
  private readonly changes = inject(BagChanges);

  /** Unsaved quantities, by line id. */
  private readonly wanted = signal<Quantities>(new Map());
  private lastTap = 0;
  private readonly sending = new Map<number, Promise<boolean>>();

  constructor() {
    // Restore quantities that weren't sent before a reload.
    for (const [id, quantity] of JSON.parse(readStored('sessionStorage', storageKey) ?? '[]')) {
      const line = this.lines.find((line) => line.id === id);
      if (line) this.set(line, quantity);
    }
  }

  of({ id, quantity }: BasketProduct): number {
    return this.wanted().get(id) ?? quantity;
  }

  /** Returns false if the bag is full. */
  set(line: BasketProduct, quantity: number): boolean {
    if (quantity > this.of(line) && this.countItems() >= this.environment.basketLimit) {
      void this.showLimit();
      return false;
    }
    this.storeWanted(new Map(this.wanted()).set(line.id, quantity));
    this.lastTap = performance.now();
    if (!this.sending.has(line.id)) {
      const sent = this.changes.during(this.send(line.id));
      this.sending.set(line.id, sent);
    }
    return true;
  }

  /** Removes the line after a confirmation. */
  async remove(line: BasketProduct): Promise<void> {
    const basketId = this.basket?.id;
    const productName = `<strong>${escapeHtml(line.name)}</strong>`;
    const agreed = await this.overlays.confirm({
      title: 'Alert_Action.remove_product.title',
      description: translate('Alert_Action.remove_product.description', { productName }),
      okButtonText: 'Alert_Action.remove_product.buttonLabel',
      cancelButtonText: 'Alert_Action.remove_product.closeButton',
    });
    // If the basket was copied meanwhile, the line's id can belong to another line.
    if (!agreed || this.basket?.id !== basketId) return;
    // Meanwhile, an earlier tap may have reduced the line.
    const latest = this.lines.find(({ id }) => id === line.id) ?? line;
    try {
      await this.changes.during(this.basketActions.deleteFromBasket(latest));
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return;
    }
    this.eventStateActions.removedFromBasket([
      new RemovedFromBasketEvent({
        categoryProduct: latest.categoryProduct,
        basketProduct: latest,
        cost: latest.totalcost,
      }),
    ]);
  }

  /** Waits for pending changes. Returns whether all were accepted. */
  async waitUntilSaved(): Promise<boolean> {
    return (await Promise.all(this.sending.values())).every(Boolean);
  }

  private async send(id: number): Promise<boolean> {
    const basketId = this.basket?.id;
    try {
      for (let line = this.findChangedLine(id); line; line = this.findChangedLine(id)) {
        const quantity = await this.afterTapping(id);
        // If the basket was copied meanwhile, the line's id can belong to another line.
        if (this.basket?.id !== basketId) throw new RejectedError(translate('Error.did_not_work'));
        if (quantity !== line.quantity) await this.update(line, quantity);
        if (this.wanted().get(id) === quantity) break;
      }
      return true;
    } catch (failure) {
      // Don't wait for the alert, so the old quantity shows at once.
      void this.overlays.alertFailure(failure);
      return false;
    } finally {
      this.storeWanted(new Map([...this.wanted()].filter(([other]) => other !== id)));
      this.sending.delete(id);
    }
  }

  private storeWanted(quantities: Quantities): void {
    this.wanted.set(quantities);
    writeStored('sessionStorage', storageKey, JSON.stringify([...quantities]));
  }

  private async afterTapping(id: number): Promise<number> {
    for (let rest = tapPause; rest > 0; rest = this.lastTap + tapPause - performance.now()) {
      await new Promise((resolve) => setTimeout(resolve, rest));
    }
    return this.wanted().get(id)!;
  }

  private async update(line: BasketProduct, quantity: number): Promise<void> {
    await this.basketActions.setQuantity(line, quantity);
    const step = quantity - line.quantity;
    const { categoryProduct, costperproduct } = line;
    const basketProduct = new BasketProduct({
      ...line,
      quantity: Math.abs(step),
      original_quantity: Math.abs(step),
      totalcost: costperproduct,
    });
    if (step > 0) {
      const addMethod = AddToBagContext.CART;
      this.eventStateActions.addedToBasket([
        new AddedToBasketEvent({ categoryProduct, basketProduct, addMethod }),
      ]);
    } else {
      this.eventStateActions.removedFromBasket([
        new RemovedFromBasketEvent({ categoryProduct, basketProduct }),
      ]);
    }
  }

  /** Returns the saved line if its quantity has an unsaved change. */
  private findChangedLine(id: number): BasketProduct | undefined {
    return this.wanted().has(id) ? this.lines.find((line) => line.id === id) : undefined;
  }

  private countItems(): number {
    return this.lines.reduce((sum, line) => sum + this.of(line), 0);
  }

  private get lines(): BasketProduct[] {
    return this.basket?.products ?? [];
  }

  private get basket(): Basket | undefined {
    return this.store.getValue().appState.basket;
  }

  private showLimit(): Promise<boolean> {
    const { basketLimit } = this.environment;
    return this.overlays.confirm({
      title: 'Error.title',
      description: translate('Error.items_allowed_in_cart_per_order', { basketLimit }),
      okButtonText: 'Common.Labels.Got_It',
    });
  }
}
