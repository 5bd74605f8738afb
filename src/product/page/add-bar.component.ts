import { Component, computed, inject, input, output } from '@angular/core';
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
import { isOnWaitlist } from '../../core/waitlist/waitlist-party';
import { UnavailableProductComponent } from '../../handoff/unavailable-product.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import type { ProductForm } from '../form/product-form';
import { ProductOrder } from './product-order';

/** The bar below a product: nutrition, quantity, price, and the button that adds it to the bag. */
@Component({
  selector: 'app-add-bar',
  templateUrl: './add-bar.component.html',
  styleUrl: './add-bar.component.scss',
  imports: [
    CustomQuantitySelectorComponent,
    RouterLink,
    TranslatePipe,
    UnavailableProductComponent,
    UsdDirective,
  ],
})
export class AddBarComponent {
  private readonly store = inject(StoreHandle);
  private readonly canChoosePlace = inject(UtilitiesService).canChooseRestaurant();
  protected readonly order = inject(ProductOrder);

  readonly restaurant = input.required<Restaurant>();
  readonly product = input.required<CategoryProduct>();
  /** Undefined until the options have loaded. */
  readonly form = input<ProductForm>();
  /** The basket line that the guest is editing. */
  readonly line = input<BasketProduct>();
  /** The name of the option group that still needs a choice. */
  readonly missing = input<string>();
  /** Whether the guest has come back to changes that they didn't save. */
  readonly isUnsaved = input(false);
  /** Undefined while the amounts depend on choices that the guest hasn't made yet. */
  readonly amounts = input<NutritionAmounts>();
  /** Whether the bag is still loading. Adding waits for it, so the button shows already. */
  readonly awaitsBag = input(false);

  readonly add = output();
  /** Emitted when a guest without a bag taps "Start an order". */
  readonly started = output();
  readonly nutritionOpened = output();

  protected readonly basket = this.store.appState.basket;
  private readonly waitlistDetails = this.store.localAppState.waitlistDetails;
  /** Whether to offer the waitlist for a table at this restaurant. */
  protected readonly offersTable = computed(
    () =>
      this.canChoosePlace &&
      this.restaurant().hasWaitlist() &&
      !isOnWaitlist(this.waitlistDetails()),
  );

  /** Rechecks availability every second: breakfast can end while the page is open. */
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
  /** The price of the whole quantity, including options. */
  protected readonly cost = computed(() => {
    const { cost, minimumquantity } = this.product();
    return this.form()?.cost() ?? this.line()?.totalcost ?? cost * minimumquantity;
  });

  /** The new total for screen readers, announced once the guest has stopped tapping. */
  protected readonly announcement = toSignal(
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
