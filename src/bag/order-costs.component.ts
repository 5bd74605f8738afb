import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { Basket } from '../core/basket/basket';
import { toUSD } from '../core/money/money';
import type { Order } from '../core/order/order';
import { translate } from '../core/texts/translate';
import { SvgIconComponent } from '../shared/icon/svg-icon.component';
import { TranslatePipe } from '../shared/texts/translate.pipe';
import { UsdDirective } from '../shared/texts/usd.directive';
import { CustomTooltipComponent } from '../shared/tooltip/custom-tooltip.component';
import { TipService } from './tip.service';

/** What the food, fees, tax and tip of a bag or an order come to, less what the guest saves. */
@Component({
  selector: 'app-order-costs',
  templateUrl: './order-costs.component.html',
  styleUrl: './order-costs.component.scss',
  imports: [CustomTooltipComponent, SvgIconComponent, TranslatePipe, UsdDirective],
  host: { '[class.updating]': 'updating()', '[attr.aria-busy]': 'updating()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderCostsComponent {
  private readonly tipService = inject(TipService);

  readonly basket = input.required<Basket | Order>();
  /** The bag that an order was: it alone knows the coupon's code, and what the fees are for. */
  readonly bag = input<Basket | null>();
  /** The platform is working out new sums. */
  readonly updating = input(false);

  protected readonly savings = computed(() => {
    const record = this.bag() ?? this.basket();
    return record instanceof Basket ? savingsIn(record) : (record.discounts ?? []);
  });
  /** An answer can leave it out. */
  protected readonly isTaxKnown = computed(() => this.basket().salestax != null);
  protected readonly fees = computed(() => this.bag()?.fees ?? this.basket().fees ?? []);
  protected readonly isFeesExpanded = signal(false);
  protected readonly feeTotal = computed(() =>
    toUSD(this.fees().reduce((sum, { amount }) => sum + amount, 0)),
  );
  protected readonly tipPercent = computed(() => this.tipService.percentOf(this.basket()));
}

/** A coupon's discount comes first. What the platform doesn't list stands in one line. */
function savingsIn({ coupon, appliedrewards, discounts, discount }: Basket) {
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
