/*
 * Derives the fee total and the tip's percentage from the basket it is given, so both follow when
 * a new basket comes in. While `updating` is set, the host element carries a class and
 * `aria-busy`, and the old sums stay in place.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { UsdPipe } from '../../app/texts/usd.pipe';
import { CustomTooltipComponent } from '../../app/tooltip/custom-tooltip.component';
import type { Basket } from '../../core/basket/basket';
import { toUSD } from '../../core/money/money';
import { TipService } from '../tip.service';

/** What the food, fees, tax and tip come to, less what the guest saves. */
@Component({
  selector: 'app-order-costs',
  templateUrl: './order-costs.component.html',
  styleUrl: './order-costs.component.scss',
  imports: [CustomTooltipComponent, SvgIconComponent, TranslatePipe, UsdPipe],
  host: { '[class.updating]': 'updating()', '[attr.aria-busy]': 'updating()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderCostsComponent {
  private readonly tipService = inject(TipService);

  readonly basket = input.required<Basket>();
  /** The platform is working out new sums. */
  readonly updating = input(false);

  protected readonly isFeesExpanded = signal(false);
  /**
   * Fees of 1.50 and 0.99 add up to 2.49 before `toUSD`; a basket without fees gives 0.
   */
  protected readonly feeTotal = computed(() =>
    toUSD((this.basket().fees ?? []).reduce((sum, { amount }) => sum + amount, 0)),
  );
  protected readonly tipPercent = computed(() => this.tipService.percentOf(this.basket().tip));
}
