import { inject, Injectable } from '@angular/core';
import { tap } from 'rxjs';
import { EventStateSelectors } from '../../core/state/event-state/event-state.selectors';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { ToastService } from './toast.service';

/** Shows what was added to the bag, with a link to it. */
@Injectable({ providedIn: 'root' })
export class AddedToBagToast {
  private readonly toasts = inject(ToastService);

  /** Shows a toast for each "added to basket" event, for as long as this is subscribed to. */
  readonly watch = inject(EventStateSelectors).addedToBasket.pipe(
    tap((added) => {
      const name = added?.[0]?.categoryProduct?.name;
      if (name) this.show(name);
    }),
  );

  show(name: string): void {
    const message = translate('Order.added_to_bag', { name: escapeHtml(name) });
    const link = { text: translate('Common.Labels.view_bag'), opens: '/order/my-bag' };
    this.toasts.presentToast(message, false, 4000, { link });
  }
}
