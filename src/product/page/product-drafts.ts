import { inject, Injectable } from '@angular/core';
import { FormDrafts } from '../../shared/forms/form-drafts';
import type { ProductDraft } from '../form/starting-choices';

/** Keeps what the guest has entered for products that aren't in the bag yet. */
@Injectable({ providedIn: 'root' })
export class ProductDrafts {
  private readonly formDrafts = inject(FormDrafts);

  /** Each restaurant has its own product ids. */
  find(productId: number): ProductDraft | undefined {
    return this.all[productId];
  }

  save(productId: number, draft: ProductDraft | undefined): void {
    this.formDrafts.save('productForms', { ...this.all, [productId]: draft });
  }

  remove(productId: number): void {
    this.save(productId, undefined);
  }

  private get all(): Record<number, ProductDraft | undefined> {
    return this.formDrafts.read('productForms') ?? {};
  }
}
