import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { debounceTime, skip } from 'rxjs';
import type { QuantityLimits } from '../../core/basket/quantity-limits';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { NutritionAmounts } from '../../core/menu/nutrition';
import type { Unavailability } from '../../core/menu/unavailability';
import { formatUSD } from '../../core/money/money';
import { translate } from '../../core/texts/translate';
import { UnavailableDishComponent } from '../../handoff/unavailable-dish.component';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';

/** Stands below the product page: what is in it, how many, what that costs, and into the bag with it. */
@Component({
  selector: 'app-add-bar',
  templateUrl: './add-bar.component.html',
  styleUrl: './add-bar.component.scss',
  imports: [
    CustomQuantitySelectorComponent,
    RouterLink,
    TranslatePipe,
    UnavailableDishComponent,
    UsdDirective,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddBarComponent {
  readonly product = input.required<CategoryProduct>();
  readonly quantity = input(1);
  readonly limits = input.required<QuantityLimits>();
  /** Of all of them, with their options. */
  readonly cost = input.required<number>();
  /** None before the guest has chosen what they depend on. */
  readonly amounts = input<NutritionAmounts>();
  /** The question that has to be answered first. */
  readonly missing = input<string>();
  readonly unavailability = input<Unavailability>();
  /** Whether it changes a line of the bag. */
  readonly editing = input(false);
  /** Without a bag there is an order to begin first. */
  readonly canAdd = input(true);
  /** Whether the guest could get in line for a table here instead. */
  readonly offersTable = input(false);

  readonly quantityChange = output<number>();
  readonly add = output();
  readonly started = output();
  /** To the window where the order's time or its way can be changed. */
  readonly orderChanged = output();
  readonly nutritionOpened = output();

  /** Read out once the guest has stopped tapping. */
  protected readonly news = toSignal(
    toObservable(
      computed(() =>
        translate('Common.Labels.Product.new_total', {
          cost: formatUSD(this.cost()),
          calories: this.amounts()?.calories ?? 0,
        }),
      ),
    ).pipe(skip(1), debounceTime(1000)),
  );

  protected readonly label = computed(() =>
    this.editing() ? 'Common.Labels.Product.update_item' : 'Common.Labels.add_to_bag',
  );
  protected readonly nutrition = computed(() => {
    const { calories, protein, fat, carb } = this.amounts() ?? {};
    return [
      { amount: `${calories ?? 0}`, label: 'cal' },
      { amount: `${protein ?? 0}g`, label: 'protein' },
      { amount: `${fat ?? 0}g`, label: 'fat' },
      { amount: `${carb ?? 0}g`, label: 'carbs' },
    ];
  });
}
