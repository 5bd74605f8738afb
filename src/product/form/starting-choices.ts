import type { BasketProduct } from '../../core/basket/basket-product';
import { changeCount, Counts } from './choice-rules';
import type { Choices, GroupNode, OptionNode } from './option-nodes';

/**
 * A new product begins with its defaults. A line of the bag has what was chosen for it and no
 * defaults, which the guest may have taken off; they hold only where the line says nothing: in
 * hidden groups, and below options that it does not have.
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

/** As if the guest had tapped them one after the other. */
function defaultCounts({ options, rules, isHidden }: GroupNode): Counts {
  const offered = options.filter(({ isAvailable }) => isAvailable);
  const defaults = offered.filter(({ record }) => record.isdefault);
  // Nobody can answer a hidden question, so its first option does.
  if (isHidden && rules.isRequired && !defaults.length) defaults.push(...offered.slice(0, 1));
  return defaults.reduce<Counts>(
    (counts, option) => {
      const changed = changeCount(rules, counts, options.indexOf(option), 1);
      return typeof changed === 'string' ? counts : changed;
    },
    options.map(() => 0),
  );
}
