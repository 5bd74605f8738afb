import type { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import { changeCount, Counts } from './choice-rules';
import type { Choices, GroupNode, OptionNode } from './option-nodes';

/** What a guest has entered for a product: a basket line, or a draft of one. */
export interface ProductInput extends Pick<
  BasketProduct,
  'quantity' | 'recipient' | 'specialinstructions'
> {
  /** The id of the basket line; undefined for a new one. */
  id?: number;
  /** The quantity in the bag while the guest was editing; undefined for a new line. */
  quantityInBag?: number;
  /** The note and the options in the bag when the guest opened the line. */
  contentsAtStart?: string;
  choices: Pick<BasketChoice, 'optionid' | 'name' | 'quantity'>[];
}

/**
 * Returns the initial choices: the defaults of a new product, or what the guest has entered. Their
 * input still gets the defaults in hidden groups without a saved choice, and in groups below
 * options that the guest hadn't chosen.
 */
export function startingChoices(groups: readonly GroupNode[], input?: ProductInput): Choices {
  const choices = new Map<OptionNode, number>();
  for (const group of groups) {
    const savedCounts = input && savedCountsOf(group, input);
    const isSaved = savedCounts && (!group.isHidden || savedCounts.some(Boolean));
    const counts = isSaved ? savedCounts : defaultCounts(group);
    group.options.forEach((option, index) => {
      const count = counts[index] ?? 0;
      choices.set(option, count);
      const below = startingChoices(option.groups, isSaved && count ? input : undefined);
      for (const [nested, start] of below) choices.set(nested, start);
    });
  }
  return choices;
}

function savedCountsOf({ options }: GroupNode, { choices }: ProductInput): Counts {
  return options.map(({ id, isAvailable }) => {
    const choice = choices.find(({ optionid }) => optionid === id);
    return isAvailable ? (choice?.quantity ?? 0) : 0;
  });
}

/** Selects the default options one by one, and skips those that break the group's rules. */
function defaultCounts({ options, rules, isHidden }: GroupNode): Counts {
  const offered = options.filter(({ isAvailable }) => isAvailable);
  const defaults = offered.filter(({ record }) => record.isdefault);
  // Guests can't choose in a hidden group, so take the first option.
  if (isHidden && rules.isRequired && !defaults.length) defaults.push(...offered.slice(0, 1));
  return defaults.reduce<Counts>(
    (counts, option) => {
      const changed = changeCount(rules, counts, options.indexOf(option), 1);
      return typeof changed === 'string' ? counts : changed;
    },
    options.map(() => 0),
  );
}
