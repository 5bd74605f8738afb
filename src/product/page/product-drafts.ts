import { inject, Injectable } from '@angular/core';
import { StoreHandle } from '../../core/state/root-state';
import { FormDrafts } from '../../shared/forms/form-drafts';
import type { ProductInput } from '../form/starting-choices';

type Drafts = Record<string, ProductInput | undefined>;

/** Keeps what the guest has entered for a new or edited basket line until it is in the bag. */
@Injectable({ providedIn: 'root' })
export class ProductDrafts {
  private readonly drafts = inject(FormDrafts);
  private readonly basket = inject(StoreHandle).appState.basket;

  find(productId: number, lineId?: number): ProductInput | undefined {
    return this.drafts.read<Drafts>('productForms')?.[this.keyOf(productId, lineId)];
  }

  save(productId: number, input: ProductInput): void {
    this.replace(this.keyOf(productId, input.id), input);
  }

  remove(productId: number, lineId?: number): void {
    this.replace(this.keyOf(productId, lineId), undefined);
  }

  private replace(key: string, input: ProductInput | undefined): void {
    const others = this.drafts.read<Drafts>('productForms');
    this.drafts.save('productForms', { ...others, [key]: input });
  }

  /** Each restaurant has its own product ids, but two baskets can have the same line ids. */
  private keyOf(productId: number, lineId?: number): string {
    return lineId ? [productId, this.basket()?.id, lineId].join() : `${productId}`;
  }
}
