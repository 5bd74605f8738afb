import { inject, Injectable } from '@angular/core';
import { LocationActions } from '../../api/store-actions/location-actions';
import type { Basket } from '../../core/basket/basket';
import type { BasketProduct } from '../../core/basket/basket-product';
import { formatUSD, toUSD } from '../../core/money/money';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { OverlayService } from '../overlays/overlay.service';

/** Tells the guest if a product they added costs more than the page showed. */
@Injectable({ providedIn: 'root' })
export class PriceIncreaseNotice {
  private readonly locationActions = inject(LocationActions);
  private readonly overlays = inject(OverlayService);

  /** `read` is the unit price that the page showed, including options. */
  async showIfHigher({ vendorid }: Basket, line: BasketProduct, read: number): Promise<void> {
    const { name, costperproduct } = line;
    if (costperproduct === null || toUSD(costperproduct) <= toUSD(read)) return;
    // Otherwise the menu would still show the old price.
    void this.locationActions.refreshMenu(vendorid).catch(() => undefined);
    const prices = { now: formatUSD(costperproduct), before: formatUSD(read) };
    await this.overlays.confirm({
      title: 'Common.Labels.heads_up',
      description: escapeHtml(translate('Order.dearer_dish', { name, ...prices })),
      okButtonText: 'Common.Labels.Got_It',
    });
  }
}
