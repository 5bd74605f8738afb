import { computed, linkedSignal, Signal, signal, untracked, WritableSignal } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import type { BasketProduct } from '../../core/basket/basket-product';
import { CategoryProduct, CostAndCalories } from '../../core/menu/category-product';
import type { OptionGroup } from '../../core/menu/option-group';
import { changeCount } from './choice-rules';
import { type ProductInput, startingChoices } from './starting-choices';
import { addUp, Choices, GroupNode, OptionNode } from './option-nodes';

/** The basket line that a form edits. */
interface LineInBag {
  /** Changes if the bag is copied. */
  id: () => number | undefined;
  /** Can still change in the bag or in another tab. */
  quantity: () => number | undefined;
  /** The note and the options that the line had when the guest opened it. */
  contentsAtStart: string | undefined;
}

/**
 * A product that the guest is customizing. Pages and widgets read the signals of the form, its
 * groups and their options. They change options only through the form, which enforces the rules:
 *
 *     const form = productFormService.productForm(() => product, optionGroups, editedLine);
 *     form.toggle(option);          // for a tap on a card
 *     option.blockedReason();       // why a tap would do nothing, if so
 *     form.setQuantity(option, 2);  // 0 deselects the option
 *     const undo = form.createUndo();  // before opening a modal; call it if the guest cancels
 *     form.incompleteGroups()[0];   // the group that "Add to Bag" scrolls to, if any
 *     await productFormService.addToBag(form);
 */
export class ProductForm {
  readonly groups: readonly GroupNode[];
  /** Whether a required group has too few options left. */
  readonly isSoldOut: boolean;
  /** What the guest chose earlier and is no longer offered. */
  readonly lostChoices: ProductInput['choices'];

  /** The number of products; `quantityLimits()` has the allowed range. */
  readonly quantity: WritableSignal<number>;
  readonly recipient = signal('');
  readonly specialInstructions = signal('');

  private readonly choices = signal<Choices>(new Map());

  /** Groups that still need choices, in page order. Parents come before nested groups. */
  readonly incompleteGroups: Signal<GroupNode[]> = computed(() =>
    this.groups.flatMap((group) => group.incompleteGroups()),
  );

  /**
   * The price and calories of one product with its options. Guests see the calories of
   * `nutritionOf()` instead.
   */
  readonly costAndCalories: Signal<CostAndCalories> = computed(() => {
    const { cost, basecalories, maxcalories } = this.product();
    const sums = this.groups.map((group) => group.costAndCalories());
    return addUp([
      { cost, baseCalories: basecalories, maxCalories: maxcalories || basecalories },
      ...sums,
    ]);
  });
  /** The price of the whole quantity. */
  readonly cost = computed(() => this.costAndCalories().cost * this.quantity());

  /** All chosen options, each followed by the choices below it. */
  readonly chosen = computed(() => chosenIn(this.groups));
  /** What the guest has entered, to continue with it later. */
  readonly input: Signal<ProductInput> = computed(() => ({
    quantity: this.quantity(),
    // Untracked, because saving or copying the line changes it, and that is no new input.
    ...untracked(() => ({ id: this.lineId, quantityInBag: this.lineInBag?.quantity() })),
    recipient: this.recipient(),
    specialinstructions: this.specialInstructions(),
    choices: [
      ...this.chosen().map(({ id, record, quantity }) => ({
        optionid: id,
        name: record.name,
        quantity: quantity(),
      })),
      ...this.lostChoices,
    ],
  }));
  /** The same object as `input()` until the guest changes something. */
  private readonly initialInput: ProductInput;
  readonly isChanged = computed(() => this.input() !== this.initialInput);

  constructor(
    /** A function, because a menu refresh can replace the product, for example with a new price. */
    readonly product: () => CategoryProduct,
    groups: OptionGroup[],
    start?: ProductInput,
    readonly lineInBag?: LineInBag,
  ) {
    this.groups = groups.map((group) => new GroupNode(group, this.choices));
    this.isSoldOut = this.groups.some(({ isSoldOut }) => isSoldOut);
    const choices = startingChoices(this.groups, start);
    this.choices.set(choices);
    const keptIds = [...choices].flatMap(([{ id }, quantity]) => (quantity ? id : []));
    this.lostChoices = (start?.choices ?? []).filter(({ optionid }) => !keptIds.includes(optionid));
    this.quantity = linkedSignal(
      computed(() => lineInBag?.quantity() ?? start?.quantity ?? product().minimumquantity),
    );
    // Only the draft of a dish in the bag has `quantityInBag`.
    const isQuantityInBagUnchanged =
      start?.quantityInBag !== undefined && start.quantityInBag === lineInBag?.quantity();
    if (isQuantityInBagUnchanged) this.quantity.set(start.quantity);
    this.recipient.set(start?.recipient ?? '');
    this.specialInstructions.set(start?.specialinstructions ?? '');
    this.initialInput = this.input();
  }

  /** The id of the basket line being edited; undefined for a new line. */
  get lineId(): number | undefined {
    return this.lineInBag?.id();
  }

  /** Does what a tap on the option's card should do. */
  toggle(option: OptionNode): void {
    const { owner, isSwitch } = option.group;
    const variants = option.groups.filter((group) => group.isSwitch);
    const different = variants.flatMap((group) => group.chosen())[0];
    if (owner?.group.isInverted && isSwitch) {
      // "Extra Peppers" belongs to the inverted option "Peppers": choosing it selects both, and
      // choosing "Regular" clears both.
      const isWanted = !option.selected();
      this.setQuantity(owner, isWanted ? 1 : 0);
      if (isWanted) this.setQuantity(option, 1);
    } else if (option.group.isInverted && different) {
      this.setQuantity(different, 0);
    } else {
      this.setQuantity(option, option.selected() ? 0 : 1);
    }
  }

  /** Does nothing if the rules of the group don't allow the quantity. */
  setQuantity(option: OptionNode, quantity: number): void {
    const { rules, options, counts, isInverted, modifierUi } = option.group;
    if (quantity && !option.isAvailable) return;
    const changed = changeCount(rules, counts(), options.indexOf(option), quantity);
    if (typeof changed === 'string') return;

    // A replaced option usually keeps the choices below it, in case the guest returns to it.
    const resetsReplaced =
      // Otherwise, "Extra Peppers" would still look chosen.
      isInverted ||
      // The cheese on eggs costs extra, so it mustn't come back after a change of the egg style.
      (modifierUi === 'egg_selector' && option.modifierUi !== 'sub_eggs');
    const choices = new Map(this.choices());
    options.forEach((other, index) => {
      const count = changed[index] ?? 0;
      if (other.selected() && !count && (other === option || resetsReplaced)) {
        for (const [below, start] of startingChoices(other.groups)) choices.set(below, start);
      }
      choices.set(other, count);
    });
    this.choices.set(choices);
  }

  /** Returns the current version of the edited line; undefined if it was removed from the bag. */
  lineIn(basket: Basket | undefined): BasketProduct | undefined {
    return basket?.products.find(({ id }) => id === this.lineId);
  }

  /** Returns a function that restores the current choices. */
  createUndo(): () => void {
    const choices = this.choices();
    return () => this.choices.set(choices);
  }
}

function chosenIn(groups: readonly GroupNode[]): OptionNode[] {
  return groups.flatMap((group) =>
    group.chosen().flatMap((option) => [option, ...chosenIn(option.groups)]),
  );
}
