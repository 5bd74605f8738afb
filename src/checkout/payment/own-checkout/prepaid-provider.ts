import { inject, Injectable } from '@angular/core';
import { ReadableFailure } from '../../../api/failure';
import { TemplateService } from '../../../api/scripts/template.service';
import type { Basket } from '../../../core/basket/basket';
import { ENVIRONMENT } from '../../../core/config/environment';
import type { PaymentLine } from '../offered-lines';

export interface PrepaidPayment {
  transactionId: string;
  /** For the receipt and the analytics: "Campus Meal Plan" */
  description?: string;
}

type PrepaidHandler = (payment: PrepaidPayment) => Promise<void>;

/** What the scripts of the setting `prepaidProvider` put at `window.prepaidProvider`. */
interface ProviderScript {
  /** Calls `pay` once the guest has agreed; fails with `type` "cancel" when they have not. */
  checkout(basket: Basket, line: PaymentLine, pay: PrepaidHandler): Promise<void>;
}

/** Money that the guest has with somebody else, such as a meal plan. */
@Injectable({ providedIn: 'root' })
export class PrepaidProvider {
  private readonly templateService = inject(TemplateService);
  private readonly scripts = inject(ENVIRONMENT).prepaidProvider?.scripts ?? [];

  async checkout(basket: Basket, line: PaymentLine, pay: PrepaidHandler): Promise<void> {
    await this.load();
    const { prepaidProvider } = window as unknown as { prepaidProvider?: ProviderScript };
    if (!prepaidProvider) throw new ReadableFailure('Error.not_loaded');
    await prepaidProvider.checkout(basket, line, pay);
  }

  /** Called while the guest still chooses. */
  async load(): Promise<void> {
    await Promise.all(this.scripts.map((address) => this.templateService.loadScript(address)));
  }
}
