import { Component, computed, inject, input, signal } from '@angular/core';
import { Basket } from '../core/basket/basket';
import { toUSD } from '../core/money/money';
import type { Order } from '../core/order/order';
import { translate } from '../core/texts/translate';
import { SvgIconComponent } from '../shared/icon/svg-icon.component';
import { TranslatePipe } from '../shared/texts/translate.pipe';
import { UsdDirective } from '../shared/texts/usd.directive';
import { CustomTooltipComponent } from '../shared/tooltip/custom-tooltip.component';
import { TipService } from './tip.service';

/** Lists the costs and discounts of a bag or an order. */
@Component({
  selector: 'app-order-costs',
  templateUrl: './order-costs.component.html',
  styleUrl: './order-costs.component.scss',
  imports: [CustomTooltipComponent, SvgIconComponent, TranslatePipe, UsdDirective],
  host: { '[class.updating]': 'updating()', '[attr.aria-busy]': 'updating()' },
})
export class OrderCostsComponent {
  private readonly tipService = inject(TipService);

  readonly basket = input.required<Basket | Order>();
  /** An order's former basket, which has the coupon code and the names of fees. */
  readonly bag = input<Basket | null>();
  /** The platform is calculating new totals. */
  readonly updating = input(false);

  protected readonly savings = computed(() => {
    const bag = this.bag();
    // A code that saved nothing only matters while the guest can still replace it.
    if (bag) return listDiscounts(bag).filter(({ amount }) => amount);
    const record = this.basket();
    return record instanceof Basket ? listDiscounts(record) : (record.discounts ?? []);
  });
  /** Missing in some responses. */
  protected readonly isTaxKnown = computed(() => this.basket().salestax != null);
  protected readonly fees = computed(() => this.bag()?.fees ?? this.basket().fees ?? []);
  protected readonly isFeesExpanded = signal(false);
  protected readonly feeTotal = computed(() =>
    toUSD(this.fees().reduce((sum, { amount }) => sum + amount, 0)),
  );
  protected readonly tipPercent = computed(() => this.tipService.percentOf(this.basket()));
}

/** Lists the coupon first, and discounts without details as one sum. */
function listDiscounts({ coupon, appliedrewards, discounts, discount }: Basket) {
  const code = `${translate('Common.Labels.Promo_or_Offer')}: ${coupon?.couponcode}`;
  const name = appliedrewards?.[0]?.label ?? translate('Common.Labels.Discount');
  const listed = discounts?.length ? discounts : [{ description: null, amount: discount }];
  return listed
    .map(({ description, amount }, index) => ({
      description: coupon && index === 0 ? code : description || name,
      amount,
    }))
    .filter(({ amount }) => coupon || amount);
}
