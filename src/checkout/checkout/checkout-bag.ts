import { computed, inject, Injectable, linkedSignal } from '@angular/core';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { CheckoutActions } from '../../api/store-actions/checkout-actions';
import { GroupOrdering } from '../../bag/group-ordering.service';
import { Basket } from '../../core/basket/basket';
import { changedTerms } from '../../core/basket/agreed-terms';
import { isOrderOf } from '../../core/order/last-session-order';
import { basketValidated } from '../../core/state/app-state/app-state.actions';
import { savedBasket } from '../../core/state/persistence/saved-state';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { effectOnTop, whileOnTop } from '../../shared/shell/page-stack';
import { OrderSubmission } from '../order-submission.service';

/** The bag at checkout. Tells the guest about changes from other tabs before they pay. */
@Injectable()
export class CheckoutBag {
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly basketActions = inject(BasketActions);
  private readonly checkoutActions = inject(CheckoutActions);
  private readonly groupOrdering = inject(GroupOrdering);
  private readonly submission = inject(OrderSubmission);

  readonly basket = this.store.appState.basket;
  /** Keeps showing the ordered bag until the confirmation opens. */
  readonly shown = linkedSignal<Basket | undefined, Basket | undefined>({
    source: () => this.submission.basket() ?? this.basket(),
    computation: (basket, shown) => (basket && !basket.isEmpty() ? basket : shown?.value),
  });
  /** True if the bag expired, or was removed when the user signed out. */
  readonly isGone = computed(
    () => !this.basket() && !isOrderOf(this.shown(), this.store.appState.lastSessionOrder()),
  );
  /** False once the last product has sold out, or the host of a group order has signed out. */
  readonly isPayable = computed(() => {
    const isEmptied = this.basket()?.isEmpty() && this.basket()?.id === this.shown()?.id;
    return !isEmptied && !this.groupOrdering.isParticipant();
  });

  constructor() {
    let previousName: string | undefined;
    effectOnTop(() => {
      const restaurantName = this.basket()?.restaurant?.name;
      const isMoved = restaurantName && previousName && restaurantName !== previousName;
      // During submission, the guest is told about this together with all other changes.
      if (isMoved && !this.submission.busy()) void this.announceMove(restaurantName);
      previousName = restaurantName ?? previousName;
    });
    whileOnTop(() => () => {
      // Guests who move the bag themselves on another page know it.
      previousName = undefined;
      this.store.dispatch(basketValidated(false));
      void this.groupOrdering.setLocked(false);
    });
  }

  /** Says that another tab moved the bag, which the guest may miss if the total is the same. */
  private async announceMove(name: string): Promise<void> {
    await this.overlays.confirm({
      title: 'Common.Labels.heads_up',
      description: escapeHtml(translate('Menu.bag_is_elsewhere', { name })),
    });
  }

  /** Asks the platform whether the bag can be ordered. Locks a group order first. */
  async validateBag(): Promise<void> {
    if (this.groupOrdering.isHost()) {
      // Load what friends added before the lock: the host pays for it.
      await this.groupOrdering.setLocked(true);
      await this.basketActions.getBasket(true);
    }
    const { basket, basketWasValidated } = this.store.getValue().appState;
    if (basket && !basketWasValidated) await this.basketActions.validateBasket();
  }

  /** Returns whether the bag has items and still matches `agreedBag`. Otherwise tells the guest. */
  async checkUnchanged(agreedBag: Basket): Promise<boolean> {
    try {
      if (this.basket()?.hasFormerOwner || this.isChangedElsewhere()) {
        await this.busyScreen.showDuring(() => this.checkoutActions.refreshBasket());
      }
      const basket = this.basket();
      if (!basket || basket.isEmpty()) return false;
      // `announceMove()` has told the guest already.
      if (basket.restaurant?.name !== agreedBag.restaurant?.name) return false;
      this.submission.requireUnchangedBag(agreedBag);
      return true;
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return false;
    }
  }

  /** Compares with the saved bag: a visible tab doesn't sync until the guest returns to it. */
  private isChangedElsewhere(): boolean {
    const [basket, saved] = [this.basket(), savedBasket()];
    if (!basket || !saved) return false;
    return changedTerms(basket, new Basket(saved)) !== '';
  }
}
