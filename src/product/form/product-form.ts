import { computed, Signal, signal } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import type { BasketProduct } from '../../core/basket/basket-product';
import { CategoryProduct, CostAndCalories } from '../../core/menu/category-product';
import type { OptionGroup } from '../../core/menu/option-group';
import { changeCount } from './choice-rules';
import { startingChoices } from './starting-choices';
import { addUp, Choices, GroupNode, OptionNode } from './option-nodes';

/**
 * A product as a guest makes it their own. Pages and widgets read signals of the form, its groups
 * and their options, and change options through the form alone, which keeps the rules:
 *
 *     const form = productFormService.productForm(() => product, optionGroups, editedLine);
 *     form.toggle(option);          // what a tap on a card does; where it does nothing,
 *     option.refusal();             // this says why, before and after the tap
 *     form.setQuantity(option, 2);  // 1 chooses it however often it is called, 0 takes it off
 *     const takeBack = form.remember();  // when a window opens; call it if the guest cancels
 *     form.incompleteGroups()[0];   // where "Add to Bag" leads until there is none
 *     await productFormService.addToBag(form);
 */
export class ProductForm {
  readonly groups: readonly GroupNode[];
  /** Whether it can't be had because a question has no answer left. */
  readonly isSoldOut: boolean;

  /** Of the whole product, as are the next two. `quantityLimits()` says how many it may be. */
  readonly quantity = signal(1);
  readonly recipient = signal('');
  readonly specialInstructions = signal('');

  private readonly choices = signal<Choices>(new Map());

  /** In the order of the page, each before what lies below it. */
  readonly incompleteGroups: Signal<GroupNode[]> = computed(() =>
    this.groups.flatMap((group) => group.incompleteGroups()),
  );

  /** Of one piece, with all that is chosen. The calories that guests see are those of `nutritionOf()`. */
  readonly costAndCalories: Signal<CostAndCalories> = computed(() => {
    const { cost, basecalories, maxcalories } = this.product();
    const sums = this.groups.map((group) => group.costAndCalories());
    return addUp([
      { cost, baseCalories: basecalories, maxCalories: maxcalories || basecalories },
      ...sums,
    ]);
  });
  /** Of as many as the guest wants. */
  readonly cost = computed(() => this.costAndCalories().cost * this.quantity());

  constructor(
    /** The menu can be read again meanwhile, with another price. */
    readonly product: () => CategoryProduct,
    groups: OptionGroup[],
    /** The line of the bag that is edited, as the guest has found it. */
    readonly line?: BasketProduct,
  ) {
    this.groups = groups.map((group) => new GroupNode(group, this.choices));
    this.isSoldOut = this.groups.some(({ isSoldOut }) => isSoldOut);
    this.choices.set(startingChoices(this.groups, line));
    this.quantity.set(line?.quantity ?? product().minimumquantity);
    this.recipient.set(line?.recipient ?? '');
    this.specialInstructions.set(line?.specialinstructions ?? '');
  }

  /** Of what a product comes with, some can be had differently. */
  toggle(option: OptionNode): void {
    const { owner } = option.group;
    const different = option.groups.flatMap((group) => group.chosen())[0];
    if (owner?.group.isInverted) {
      // "Extra peppers" is an answer to what happens to the peppers, "regular" is to say nothing.
      const isWanted = !option.selected();
      this.setQuantity(owner, isWanted ? 1 : 0);
      if (isWanted) this.setQuantity(option, 1);
    } else if (option.group.isInverted && different) {
      this.setQuantity(different, 0);
    } else {
      this.setQuantity(option, option.selected() ? 0 : 1);
    }
  }

  /** Does nothing where the rules of its group do not allow it. */
  setQuantity(option: OptionNode, quantity: number): void {
    const { rules, options, counts } = option.group;
    if (quantity && !option.isAvailable) return;
    const changed = changeCount(rules, counts(), options.indexOf(option), quantity);
    if (typeof changed === 'string') return;

    const choices = new Map(this.choices());
    options.forEach((other, index) => {
      const count = changed[index] ?? 0;
      // What was chosen below an option goes with it.
      if (other.selected() && !count) {
        for (const [below, start] of startingChoices(other.groups)) choices.set(below, start);
      }
      choices.set(other, count);
    });
    this.choices.set(choices);
  }

  /** The edited line as it is now; none once somebody else has taken it out of the bag. */
  lineIn(basket: Basket | undefined): BasketProduct | undefined {
    return this.line && basket?.products.find(({ id }) => id === this.line!.id);
  }

  /** Takes all options, with what lies below them, back to how they are now. */
  remember(): () => void {
    const choices = this.choices();
    return () => this.choices.set(choices);
  }
}
