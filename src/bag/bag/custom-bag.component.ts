/*
 * Backs the bag page with signals derived from the shared store, and runs a set of tasks when the
 * page comes to the top of the stack. The lines and the menu link are computed from the store's
 * basket, so they follow basket changes with no update code here. Coming to the top reports the
 * view, preloads payment scripts, refreshes a group order and reloads offers, while leaving saves
 * a typed tip. Checkout goes through the opener, which receives a callback that first applies a
 * typed promo code from the child component.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { foodLines } from '../../core/basket/food-lines';
import { ENVIRONMENT } from '../../core/config/environment';
import { CartViewedEvent, linesOf } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { AvailabilityService } from '../../handoff/availability.service';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { PaymentScripts } from '../../shared/payment/payment-scripts';
import { menuPage } from '../../shared/shell/menu-page';
import { NetworkService } from '../../shared/shell/network.service';
import { whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import { BagChanges } from '../bag-changes';
import { GroupOrderBannerComponent } from '../group-order/group-order-banner.component';
import { RefreshButtonComponent } from '../group-order/refresh-button.component';
import { StartGroupOrderComponent } from '../group-order/start-group-order.component';
import { GroupOrdering } from '../group-ordering.service';
import { OfferCardsComponent } from '../offers/offer-cards.component';
import { RewardCardsComponent } from '../offers/reward-cards.component';
import { OrderCostsComponent } from '../order-costs.component';
import { OrderFactsComponent } from '../order-facts.component';
import { CustomPromosRewardsComponent } from '../promo/custom-promos-rewards.component';
import { SuggestionsComponent } from '../suggestions/suggestions.component';
import { TipService } from '../tip.service';
import { CustomTipComponent } from '../tip/custom-tip.component';
import { BagLinesComponent } from './bag-lines.component';
import { UtensilsComponent } from './utensils.component';
import { CheckoutOpener } from './checkout-opener';

@Component({
  selector: 'app-custom-bag',
  templateUrl: './custom-bag.component.html',
  styleUrl: './custom-bag.component.scss',
  imports: [
    BagLinesComponent,
    CustomFooterComponent,
    CustomPromosRewardsComponent,
    CustomTipComponent,
    GroupOrderBannerComponent,
    IonContent,
    NgTemplateOutlet,
    OfferCardsComponent,
    OrderCostsComponent,
    OrderFactsComponent,
    RefreshButtonComponent,
    RewardCardsComponent,
    RouterLink,
    StartGroupOrderComponent,
    SuggestionsComponent,
    SvgIconComponent,
    TranslatePipe,
    UsdDirective,
    UtensilsComponent,
  ],
})
export class CustomBagComponent {
  private readonly eventStateActions = inject(EventStateActions);
  private readonly paymentScripts = inject(PaymentScripts);
  private readonly checkoutOpener = inject(CheckoutOpener);
  protected readonly groupOrdering = inject(GroupOrdering);
  private readonly basketActions = inject(BasketActions);

  protected readonly connected = inject(NetworkService).connected;
  protected readonly updating = inject(BagChanges).underWay;
  /**
   * Must stay above takesTip, because field initializers run in order and the next one reads
   * this.tipService.
   */
  private readonly tipService = inject(TipService);
  protected readonly takesTip = this.tipService.takesTip;
  /**
   * Must come before basket and hasReopenedOrder, which are taken from it, and before the computed
   * signals below that build on basket.
   */
  private readonly appState = inject(StoreHandle).appState;
  protected readonly basket = this.appState.basket;
  protected readonly hasReopenedOrder = this.appState.hasReopenedOrder;
  /** Opens the menu of the bag's restaurant, even if another restaurant is selected. */
  protected readonly menuRoute = computed(() => {
    // A missing basket, a missing restaurant and an empty slug all lead to '/menu'. With the slug
    // 'main-street' the link is menuPage('main-street').
    const slug = this.basket()?.restaurant?.slug;
    return slug ? menuPage(slug) : '/menu';
  });
  /**
   * Runs foodLines again only when the basket signal changes. It is also called while there is no
   * basket, so foodLines has to accept that case.
   */
  protected readonly lines = computed(() => foodLines(this.basket()));
  /**
   * A plain boolean read once at construction, unlike the signals around it, so it keeps its value
   * for the life of the component.
   */
  protected readonly hasRewards = inject(ENVIRONMENT).loyaltyProvider !== 'NONE';

  /**
   * Undefined until the view has rendered the child, or whenever the template leaves it out, so
   * readers of both queries use optional chaining.
   */
  private readonly offers = viewChild(OfferCardsComponent);
  private readonly promo = viewChild(CustomPromosRewardsComponent);

  constructor() {
    // Start the service, because no other page has done so if the visit begins here.
    inject(AvailabilityService);
    describePage();
    // The callback isn't async, because it has to return the leave handler directly rather than a
    // promise. The two void calls are therefore started without waiting, and a slow script load or
    // basket request doesn't hold up the offers reload.
    whileOnTop(() => {
      this.reportView();
      void this.paymentScripts.preload();
      void this.refreshGroupOrder();
      this.offers()?.reload();
      return () => this.saveTypedTip();
    });
  }

  /** Applies a promo code that the guest typed but didn't submit, then opens checkout. */
  protected async checkOut(): Promise<void> {
    // Without a promo component the optional call gives undefined, which ?? turns into true. A
    // false from applyTyped reaches the opener as false, since ?? replaces only null and
    // undefined; || would turn it into true.
    await this.checkoutOpener.openCheckout(async () => (await this.promo()?.applyTyped()) ?? true);
  }

  /** Applies a typed tip when the guest leaves, because closing the page clears the field. */
  private saveTypedTip(): void {
    // Nothing waits for this promise once the guest leaves, so the catch keeps a failed save from
    // surfacing as an unhandled rejection.
    this.tipService.applyTyped().catch(() => undefined);
  }

  /**
   * Sends the basket's lines as they are at this moment. With no basket loaded, no event is sent,
   * not even an empty one.
   */
  private reportView(): void {
    const basket = this.basket();
    if (!basket) return;
    this.eventStateActions.cartViewed(new CartViewedEvent({ products: linesOf(basket) }));
  }

  /** Loads changes by other participants or devices. */
  private async refreshGroupOrder(): Promise<void> {
    // Guests without a group order cause no request here.
    if (this.groupOrdering.groupOrder()) await this.basketActions.getBasket(true);
  }
}
