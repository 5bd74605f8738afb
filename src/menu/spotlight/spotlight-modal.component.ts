/*
 * Shows one product in a modal and lets the guest add it, choose an option first, or leave for
 * another step. The product's metadata decides the type of spotlight, and unless that is the
 * customize type, opening it reports a view and loads the options. The guest's choices are kept in
 * signals, from which the price, the nutrition facts and whether the product can be added are
 * computed. Adding goes through QuickAdd, and the opener learns the outcome through the close
 * function it passed in.
 */
import { Component, computed, inject, input, linkedSignal, OnInit, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { LocationActions } from '../../api/store-actions/location-actions';
import { quantityLimits } from '../../core/basket/quantity-limits';
import { LoggerService } from '../../core/logger/logger.service';
import type { CategoryProduct } from '../../core/menu/category-product';
import { findProductByProperty } from '../../core/menu/menu-search';
import { findMetadataValue } from '../../core/menu/metadata-entry';
import type { Option, OptionGroup } from '../../core/menu/option-group';
import { unavailabilityOf } from '../../core/menu/unavailability';
import { formatUSD } from '../../core/money/money';
import { ProductViewedEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { isOnWaitlist } from '../../core/waitlist/waitlist-party';
import { UnavailableProductComponent } from '../../handoff/unavailable-product.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { BeginOrder } from '../../shared/order/begin-order';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { CustomQuantitySelectorComponent } from '../../shared/quantity-selector/custom-quantity-selector.component';
import { FoldedTextComponent } from '../../shared/texts/folded-text.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdDirective } from '../../shared/texts/usd.directive';
import { UsdPipe } from '../../shared/texts/usd.pipe';
import { costWith, QuickAdd } from './quick-add';

const logger = new LoggerService('SpotlightModal');

/** The guest's choice; undefined if they just closed the modal. */
export type SpotlightOutcome = 'added' | 'customize' | 'start-order' | 'change-order' | undefined;

/** How a product can be ordered from its spotlight. Its metadata decides. */
export const SpotlightType = {
  customize: 'CUSTOMIZE',
  quickadd: 'QUICKADD',
  oneoption: 'ONEOPTION',
} as const;
/**
 * Has the same name as the object above, so one import gives both the values and the union of
 * them.
 */
export type SpotlightType = (typeof SpotlightType)[keyof typeof SpotlightType];

export function spotlightTypeOf({ metadata }: CategoryProduct): SpotlightType {
  const kind = findMetadataValue('spotlight', metadata);
  // The metadata value has to match exactly: "oneoption" gives ONEOPTION, while a missing, unknown
  // or differently written value falls back to customize.
  return kind === 'quickadd' || kind === 'oneoption'
    ? SpotlightType[kind]
    : SpotlightType.customize;
}

/** A modal with one product and the quickest way to order it. */
@Component({
  selector: 'app-spotlight-modal',
  templateUrl: './spotlight-modal.component.html',
  styleUrl: './spotlight-modal.component.scss',
  imports: [
    CustomQuantitySelectorComponent,
    FoldedTextComponent,
    GenericModalComponent,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
    UnavailableProductComponent,
    UsdDirective,
    UsdPipe,
  ],
})
export class SpotlightModalComponent implements OnInit {
  private readonly store = inject(StoreHandle);
  private readonly locationActions = inject(LocationActions);
  private readonly quickAdd = inject(QuickAdd);
  private readonly overlays = inject(OverlayService);
  private readonly eventStateActions = inject(EventStateActions);

  readonly product = input.required<CategoryProduct>();
  readonly productImageUrl = input('');
  /**
   * An input that holds a function, so it is read first and then called: `close()('added')`.
   */
  readonly close = input.required<(outcome?: SpotlightOutcome) => void>();

  protected readonly basket = this.store.appState.basket;
  /**
   * True while a bag is being created or moved. The guest can already add the product, which then
   * waits for the bag.
   */
  protected readonly isBagPending = inject(BeginOrder).isMovingBag;
  private readonly restaurant = this.store.appState.selectedLocation;
  private readonly canChooseRestaurant = inject(UtilitiesService).canChooseRestaurant();
  private readonly waitlistDetails = this.store.localAppState.waitlistDetails;
  /**
   * Also falsy while no restaurant is selected.
   */
  protected readonly offersTable = computed(
    () =>
      this.canChooseRestaurant &&
      this.restaurant()?.hasWaitlist() &&
      !isOnWaitlist(this.waitlistDetails()),
  );

  protected readonly title = computed(
    () => `${this.product().name}: ${formatUSD(this.product().cost)}`,
  );
  /**
   * Templates can't see module constants, so the class hands this one on.
   */
  protected readonly spotlightTypes = SpotlightType;
  protected readonly spotlightType = computed(() =>
    // Without its options, the product can only be ordered on its own page.
    this.optionsFailed() ? SpotlightType.customize : spotlightTypeOf(this.product()),
  );
  protected readonly nutrition = computed(() => {
    const { name, cuvel } = this.product();
    const { calories, protein, fat, carb } = cuvel?.nutrition ?? {};
    // The calories are unknown, or depend on options chosen on the product's page.
    const isOpen = this.spotlightType() === SpotlightType.customize ? !calories : calories == null;
    // For the customize type 0 counts as unknown as well; for the other types 0 is a real value
    // and is shown. Names with "cookbook" in any case never get nutrition facts.
    if (isOpen || /cookbook/i.test(name)) return undefined;
    // Missing amounts are dropped but zeros stay: 540 calories, 0 g protein and no other values
    // give two rows.
    return [
      { amount: calories, unit: '', label: 'calories' },
      { amount: protein, unit: 'g', label: 'protein' },
      { amount: fat, unit: 'g', label: 'fat' },
      { amount: carb, unit: 'g', label: 'carbs' },
    ].filter(({ amount }) => amount != null);
  });
  /**
   * Undefined until the options have loaded. An empty list means that the product has none, which
   * `canAdd` treats differently.
   */
  protected readonly productModifiers = signal<OptionGroup[] | undefined>(undefined);
  private readonly optionsFailed = signal(false);
  /** The chosen add-ons, as whole groups. For other options, see `selectedOption`. */
  protected readonly selectedModifiers = signal<OptionGroup[]>([]);
  protected readonly selectedOption = signal<Option | undefined>(undefined);
  /**
   * A single selected option takes precedence over the add-ons. Otherwise every option of each
   * chosen group counts.
   */
  private readonly chosen = computed(() => {
    const option = this.selectedOption();
    return option ? [option] : this.selectedModifiers().flatMap(({ options }) => options);
  });
  protected readonly unavailability = computed(() =>
    unavailabilityOf(this.product(), this.basket()),
  );
  protected readonly limits = computed(() => quantityLimits(this.product(), this.basket()));
  /**
   * The guest can change it, but it goes back to the minimum whenever the product input changes.
   */
  protected readonly productQty = linkedSignal(() => this.product().minimumquantity);
  /**
   * The options are paid for each piece: a product at $5.00 with a $1.50 option costs $13.00 for
   * two.
   */
  protected readonly totalCost = computed(
    () => costWith(this.product(), this.chosen()) * this.productQty(),
  );
  /**
   * The one-option type needs a choice, unless the loaded list turns out to be empty. While the
   * list is still undefined, the comparison with 0 fails and the product can't be added yet.
   */
  protected readonly canAdd = computed(
    () =>
      this.spotlightType() !== SpotlightType.oneoption ||
      !!this.selectedOption() ||
      this.productModifiers()?.length === 0,
  );
  private isAdded = false;

  /**
   * Required inputs can't be read in the constructor, so the product is first used here.
   */
  ngOnInit(): void {
    if (this.spotlightType() === SpotlightType.customize) return;
    const { context } = this.store.getValue().eventState;
    this.eventStateActions.productViewed(
      new ProductViewedEvent({ categoryProduct: this.product(), list: context, spotlight: true }),
    );
    void this.loadOptions();
  }

  private async loadOptions(): Promise<void> {
    const { selectedLocation } = this.store.getValue().appState;
    // The options belong to a restaurant. Without one they stay undefined, so a one-option product
    // can't be added.
    if (!selectedLocation) return;
    try {
      this.productModifiers.set(
        await this.locationActions.getModifiers(selectedLocation, this.product()),
      );
    } catch (failure) {
      logger.error('options: ', failure);
      // A quick-add product can still be ordered without its add-ons, so it keeps its type. A
      // one-option product can't, and switches to customize.
      this.optionsFailed.set(this.spotlightType() === SpotlightType.oneoption);
    }
  }

  /** For example "120 cals • + $1.50". */
  protected factsOf({ cuvel, cost }: Option): string {
    // Calories of 0 are shown, while a cost of 0 adds no text, so a free option with known
    // calories has just the first part.
    const calories = cuvel?.nutrition?.calories;
    return [
      calories == null ? '' : translate('Common.Labels.Product.cals', { calories }),
      cost ? `+ ${formatUSD(cost)}` : '',
    ]
      .filter(Boolean)
      .join(' • ');
  }

  /**
   * Groups are compared by identity, so the template must pass the same objects that were loaded.
   * Each change makes a new array, which the signal needs to notice it.
   */
  protected toggleModifier(group: OptionGroup): void {
    this.selectedModifiers.update((groups) =>
      groups.includes(group) ? groups.filter((other) => other !== group) : [...groups, group],
    );
  }

  protected async addToBag(): Promise<void> {
    // A second tap while the modal closes must not add another one.
    if (this.isAdded) return;
    try {
      // False means that the guest cancelled: the modal stays open and can be used again. A
      // failure skips the assignment, so another try is possible then too.
      this.isAdded = await this.quickAdd.add(this.product(), this.productQty(), this.chosen());
      if (this.isAdded) this.close()('added');
    } catch (failure) {
      // Waits until the alert is done, so that the modal doesn't disappear beneath the message.
      await this.overlays.alertFailure(failure, 'Error.title');
      // Read after the attempt, because the menu in the store may have been replaced meanwhile.
      const { selectedMenu } = this.store.getValue().appState;
      // Close the modal if the product has sold out in the meantime.
      if (!findProductByProperty('id', this.product().id, selectedMenu)) this.close()();
    }
  }
}
