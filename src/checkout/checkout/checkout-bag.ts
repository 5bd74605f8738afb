import { computed, inject, Injectable, linkedSignal } from '@angular/core';
import { BagNews } from '../../api/failure';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { GroupOrdering } from '../../bag/group-ordering.service';
import type { Basket } from '../../core/basket/basket';
import { basketValidated } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { OrderSubmission } from '../order-submission.service';

/** The bag that is being paid. What somebody else changes in it, the guest reads before paying. */
@Injectable()
export class CheckoutBag {
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly basketActions = inject(BasketActions);
  private readonly groupOrdering = inject(GroupOrdering);
  private readonly submission = inject(OrderSubmission);

  readonly basket = this.store.appState.basket;
  /** What has been ordered stays in sight until the next page is there. */
  readonly shown = linkedSignal<Basket | undefined, Basket | undefined>({
    source: () => this.submission.basket() ?? this.basket(),
    computation: (basket, shown) => (basket && !basket.isEmpty() ? basket : shown?.value),
  });
  /** The last dish can sell out while the guest is here, and the host of friends can log out. */
  readonly isPayable = computed(() => {
    const isEmptied = this.basket()?.isEmpty() && this.basket()?.id === this.shown()?.id;
    return !isEmptied && !this.groupOrdering.isParticipant();
  });

  constructor() {
    let known: string | undefined;
    effectOnTop(() => {
      const place = this.basket()?.restaurant?.name;
      if (place && known && place !== known) void this.tellPlace(place);
      known = place ?? known;
    });
    whileOnTop(() => () => {
      this.store.dispatch(basketValidated(false));
      void this.groupOrdering.setLocked(false);
    });
  }

  /** Another tab has taken the bag there; the sum can be the same. */
  private async tellPlace(name: string): Promise<void> {
    await this.overlays.ask({
      title: 'Common.Labels.heads_up',
      description: escapeHtml(translate('Menu.bag_is_elsewhere', { name })),
    });
  }

  /** Lets the platform say whether it can be ordered as it is. */
  async check(): Promise<void> {
    if (this.groupOrdering.isHost()) {
      // The host sees and pays what is in the bag now that nobody else can change it.
      await this.groupOrdering.setLocked(true);
      await this.basketActions.getBasket(true);
    }
    const { basket, basketWasValidated } = this.store.getValue().appState;
    if (basket && !basketWasValidated) await this.basketActions.validateBasket();
  }

  /** Whether there is something to pay, for the sum that the guest has seen. */
  async costsStill(total: number | undefined): Promise<boolean> {
    const basket = this.basket();
    if (!basket || basket.isEmpty()) return false;
    if (basket.total === total) return true;
    await this.overlays.alertFailure(new BagNews('Order.Checkout.total_changed'));
    return false;
  }
}
