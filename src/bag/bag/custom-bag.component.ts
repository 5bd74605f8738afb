import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { BasketActions } from '../../api/store-actions/basket-actions';
import type { BasketProduct } from '../../core/basket/basket-product';
import { dishesIn, soldOutIn } from '../../core/basket/dishes';
import { QuantityLimits, quantityLimits } from '../../core/basket/quantity-limits';
import { ENVIRONMENT } from '../../core/config/environment';
import { CartViewedEvent, linesOf } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { AvailabilityService } from '../../handoff/availability.service';
import { CustomBasketCardComponent } from '../../shared/basket-card/custom-basket-card.component';
import { describePage } from '../../shared/document/describe-page';
import { CustomFooterComponent } from '../../shared/footer/custom-footer.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { PaymentScripts } from '../../shared/payment/payment-scripts';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { NetworkService } from '../../shared/shell/network.service';
import { whileOnTop } from '../../shared/shell/page-stack';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import { BagChanges } from '../bag-changes';
import { GroupOrderBannerComponent } from '../group-order/group-order-banner.component';
import { RefreshButtonComponent } from '../group-order/refresh-button.component';
import { GroupOrdering } from '../group-ordering.service';
import { OfferCardsComponent } from '../offers/offer-cards.component';
import { RewardCardsComponent } from '../offers/reward-cards.component';
import { OrderCostsComponent } from '../order-costs.component';
import { OrderFactsComponent } from '../order-facts.component';
import { CustomPromosRewardsComponent } from '../promo/custom-promos-rewards.component';
import { SuggestionsComponent } from '../suggestions/suggestions.component';
import { TipService } from '../tip.service';
import { CustomTipComponent } from '../tip/custom-tip.component';
import { EditLinkComponent } from './edit-link.component';
import { LineQuantities } from './line-quantities';
import { UtensilsComponent } from './utensils.component';
import { WayToCheckout } from './way-to-checkout';

/** The bag: what the guest gets, when and where, and what it costs. */
@Component({
  selector: 'app-custom-bag',
  templateUrl: './custom-bag.component.html',
  styleUrl: './custom-bag.component.scss',
  imports: [
    CustomFooterComponent,
    CustomBasketCardComponent,
    CustomPromosRewardsComponent,
    CustomTipComponent,
    EditLinkComponent,
    GroupOrderBannerComponent,
    IonContent,
    NgTemplateOutlet,
    OfferCardsComponent,
    OrderCostsComponent,
    OrderFactsComponent,
    RefreshButtonComponent,
    RewardCardsComponent,
    RouterLink,
    SuggestionsComponent,
    SvgIconComponent,
    TranslatePipe,
    UsdDirective,
    UtensilsComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomBagComponent {
  private readonly store = inject(StoreHandle);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly paymentScripts = inject(PaymentScripts);
  protected readonly lineQuantities = inject(LineQuantities);
  protected readonly wayToCheckout = inject(WayToCheckout);
  protected readonly groupOrdering = inject(GroupOrdering);
  private readonly basketActions = inject(BasketActions);

  protected readonly connected = inject(NetworkService).connected;
  protected readonly updating = inject(BagChanges).underWay;
  protected readonly takesTip = inject(TipService).takesTip;
  protected readonly basket = this.store.appState.basket;
  /** The bag's own restaurant, also while another one is selected. */
  protected readonly restaurant = computed(() => this.basket()?.restaurant);
  protected readonly menuAddress = computed(() => {
    const slug = this.restaurant()?.slug;
    return slug ? `/location/${slug}/menu` : '/menu';
  });
  protected readonly lines = computed(() => dishesIn(this.basket()));
  protected readonly soldOut = computed(() => {
    const basket = this.basket();
    return basket ? soldOutIn(basket) : [];
  });

  private readonly allowGroupOrdering = this.store.localAppState.cmsGroupOrdering;
  private readonly environment = inject(ENVIRONMENT);
  private readonly isOwnDevice = inject(UtilitiesService).isOwnDevice();
  protected readonly hasRewards = this.environment.loyaltyProvider !== 'NONE';
  protected readonly canStartGroupOrder = computed(
    () =>
      this.isOwnDevice &&
      !this.groupOrdering.groupOrder() &&
      !!this.restaurant()?.supportsgrouporders &&
      this.allowGroupOrdering(),
  );

  private readonly promo = viewChild(CustomPromosRewardsComponent);

  constructor() {
    // From then on it takes out what can't be had any more, also where a visit begins in the bag.
    inject(AvailabilityService);
    describePage();
    whileOnTop(() => {
      this.reportView();
      void this.paymentScripts.prepare();
      void this.followGroup();
    });
  }

  /** What the guest has typed goes along. */
  protected async checkOut(): Promise<void> {
    await this.wayToCheckout.go(async () => (await this.promo()?.applyTyped()) ?? true);
  }

  private reportView(): void {
    if (!this.basket()) return;
    const products = linesOf({ products: this.lines() });
    this.eventStateActions.cartViewed(new CartViewedEvent({ products }));
  }

  /** Others may have changed the bag. */
  private async followGroup(): Promise<void> {
    await this.groupOrdering.resume();
    if (this.groupOrdering.groupOrder()) await this.basketActions.getBasket(true);
  }

  protected limitsOf(line: BasketProduct): QuantityLimits | undefined {
    const { categoryProduct } = line;
    return categoryProduct ? quantityLimits(categoryProduct, this.basket(), line) : undefined;
  }

  protected changeQuantity(line: BasketProduct, quantity: number): void {
    if (quantity > 0) this.lineQuantities.set(line, quantity);
    else void this.lineQuantities.remove(line);
  }
}
