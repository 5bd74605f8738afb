import type { BasketProduct } from '../../core/basket/basket-product';
import { changeCount, Counts } from './choice-rules';
import type { Choices, GroupNode, OptionNode } from './option-nodes';

/**
 * Returns the initial choices. A new product starts with its defaults; an edited line starts with
 * what the guest chose. Defaults then only apply to hidden groups without a choice, and below
 * options that the line doesn't have.
 */
export function startingChoices(groups: readonly GroupNode[], line?: BasketProduct): Choices {
  const choices = new Map<OptionNode, number>();
  for (const group of groups) {
    const ofLine = line && countsOfLine(group, line);
    const isAnswered = ofLine && (!group.isHidden || ofLine.some(Boolean));
    const counts = isAnswered ? ofLine : defaultCounts(group);
    group.options.forEach((option, index) => {
      const count = counts[index] ?? 0;
      choices.set(option, count);
      const below = startingChoices(option.groups, isAnswered && count ? line : undefined);
      for (const [nested, start] of below) choices.set(nested, start);
    });
  }
  return choices;
}

function countsOfLine({ options }: GroupNode, line: BasketProduct): Counts {
  return options.map(({ id, isAvailable }) => {
    const choice = line.choices.find(({ optionid }) => optionid === id);
    return isAvailable ? (choice?.quantity ?? 0) : 0;
  });
}

/** Selects the defaults one by one, so the rules of the group apply. */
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
