import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { debounceTime, interval, skip } from 'rxjs';
import type { BasketProduct } from '../../core/basket/basket-product';
import { quantityLimits } from '../../core/basket/quantity-limits';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { NutritionAmounts } from '../../core/menu/nutrition';
import { soldOut, unavailabilityOf } from '../../core/menu/unavailability';
import { formatUSD } from '../../core/money/money';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { isInLine } from '../../core/waitlist/waitlist-party';
import { UnavailableDishComponent } from '../../handoff/unavailable-dish.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import type { ProductForm } from '../form/product-form';
import { ProductOrder } from './product-order';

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
  private readonly store = inject(StoreHandle);
  private readonly canChoosePlace = inject(UtilitiesService).canChooseRestaurant();
  protected readonly order = inject(ProductOrder);

  readonly restaurant = input.required<Restaurant>();
  readonly product = input.required<CategoryProduct>();
  /** Absent until the options are there: nothing can be counted before. */
  readonly form = input<ProductForm>();
  /** The line of the bag that is edited. */
  readonly line = input<BasketProduct>();
  /** The question that has to be answered first. */
  readonly missing = input<string>();
  /** None before the guest has chosen what they depend on. */
  readonly amounts = input<NutritionAmounts>();
  /** What is added waits for it, so there is no order to begin first. */
  readonly awaitsBag = input(false);

  readonly add = output();
  /** Without a bag there is an order to begin first. */
  readonly started = output();
  readonly nutritionOpened = output();

  protected readonly basket = this.store.appState.basket;
  private readonly waitlistDetails = this.store.localAppState.waitlistDetails;
  /** Whether the guest could get in line for a table here instead. */
  protected readonly offersTable = computed(
    () =>
      this.canChoosePlace && this.restaurant().hasWaitlist() && !isInLine(this.waitlistDetails()),
  );

  /** Breakfast can end while the guest reads. */
  private readonly clockTick = toSignal(interval(1000));
  protected readonly unavailability = computed(
    () => {
      this.clockTick();
      if (this.form()?.isSoldOut) return soldOut();
      return unavailabilityOf(this.product(), this.basket());
    },
    { equal: (before, now) => before?.note === now?.note },
  );

  protected readonly quantity = computed(
    () => this.form()?.quantity() ?? this.line()?.quantity ?? this.product().minimumquantity,
  );
  protected readonly limits = computed(() =>
    this.form()
      ? quantityLimits(this.product(), this.basket(), this.line())
      : { least: this.quantity(), most: this.quantity() },
  );
  /** Of all pieces, with their options. */
  protected readonly cost = computed(() => {
    const { cost, minimumquantity } = this.product();
    return this.form()?.cost() ?? this.line()?.totalcost ?? cost * minimumquantity;
  });

  /** Read out once the guest has stopped tapping. */
  protected readonly news = toSignal(
    toObservable(
      computed(() => {
        const cost = formatUSD(this.cost());
        const calories = this.amounts()?.calories;
        return calories == null
          ? translate('Common.Labels.Product.new_cost', { cost })
          : translate('Common.Labels.Product.new_total', { cost, calories });
      }),
    ).pipe(skip(1), debounceTime(1000)),
  );

  protected readonly label = computed(() =>
    this.line() ? 'Common.Labels.Product.update_item' : 'Common.Labels.add_to_bag',
  );
  protected readonly nutrition = computed(() => {
    const { calories, protein, fat, carb } = this.amounts() ?? {};
    return [
      { amount: calories, unit: '', label: 'cal' },
      { amount: protein, unit: 'g', label: 'protein' },
      { amount: fat, unit: 'g', label: 'fat' },
      { amount: carb, unit: 'g', label: 'carbs' },
    ].filter(({ amount }) => amount != null);
  });
}
