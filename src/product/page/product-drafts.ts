import { inject, Injectable } from '@angular/core';
import { FormDrafts } from '../../shared/forms/form-drafts';
import type { ProductInput } from '../form/starting-choices';

type Drafts = Record<number, ProductInput | undefined>;

/**
 * Keeps what the guest has entered for products that aren't in the bag yet, by product id. Each
 * restaurant has its own ids.
 */
@Injectable({ providedIn: 'root' })
export class ProductDrafts {
  private readonly drafts = inject(FormDrafts);

  find(id: number): ProductInput | undefined {
    return this.drafts.read<Drafts>('productForms')?.[id];
  }

  save(id: number, input: ProductInput | undefined): void {
    const others = this.drafts.read<Drafts>('productForms');
    this.drafts.save('productForms', { ...others, [id]: input });
  }

  remove(id: number): void {
    this.save(id, undefined);
  }
}
