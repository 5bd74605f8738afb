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

/** The bag that is being paid. What somebody else changes in it, the guest reads before paying. */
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
  /** What has been ordered stays in sight until the next page is there. */
  readonly shown = linkedSignal<Basket | undefined, Basket | undefined>({
    source: () => this.submission.basket() ?? this.basket(),
    computation: (basket, shown) => (basket && !basket.isEmpty() ? basket : shown?.value),
  });
  /** It can expire while the guest is here, or go with the user who signs out. */
  readonly isGone = computed(
    () => !this.basket() && !isOrderOf(this.shown(), this.store.appState.lastSessionOrder()),
  );
  /** The last dish can sell out while the guest is here, and the host of friends can log out. */
  readonly isPayable = computed(() => {
    const isEmptied = this.basket()?.isEmpty() && this.basket()?.id === this.shown()?.id;
    return !isEmptied && !this.groupOrdering.isParticipant();
  });

  constructor() {
    let known: string | undefined;
    effectOnTop(() => {
      const place = this.basket()?.restaurant?.name;
      const isMoved = place && known && place !== known;
      // Who has tapped already reads it with all that has changed.
      if (isMoved && !this.submission.busy()) void this.tellPlace(place);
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

  /** Whether there is something to pay, and still what the guest has read. */
  async isStill(read: Basket): Promise<boolean> {
    try {
      if (this.isChangedElsewhere()) {
        await this.busyScreen.showDuring(() => this.checkoutActions.renewBasket());
      }
      const basket = this.basket();
      if (!basket || basket.isEmpty()) return false;
      // The guest reads already where it is now.
      if (basket.restaurant?.name !== read.restaurant?.name) return false;
      this.submission.expectUnchanged(read);
      return true;
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return false;
    }
  }

  /** A tab in a window beside this one hears of what is done there only once it is touched. */
  private isChangedElsewhere(): boolean {
    const [basket, saved] = [this.basket(), savedBasket()];
    if (!basket || !saved) return false;
    return changedTerms(basket, new Basket(saved)) !== '';
  }
}
