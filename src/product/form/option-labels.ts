import { hasEntry } from '../../core/menu/metadata-entry';
import { formatPriceChange, formatUSD } from '../../core/money/money';
import { translate } from '../../core/texts/translate';
import type { GroupNode, OptionNode } from './option-nodes';

/** "adds 120 Cal.", in short "+120 cal."; with what is chosen below the option where asked for. */
export function getSubLabel(
  option: OptionNode,
  { withChildren = false, short = false } = {},
): string | null {
  const { basecalories, maxcalories } = option.record;
  const calories = withChildren ? getChildCalories(option) : basecalories;
  const change = short ? (calories < 0 ? '-' : '+') : `${addsOrRemoves(calories)} `;
  const amount = `${change}${Math.abs(calories)}`;
  if (withChildren) return `${amount} cal.`;
  if (maxcalories) return `${amount} - ${maxcalories} cal.`;
  return basecalories ? `${amount} ${short ? 'cal.' : 'Cal.'}` : null;
}

/** "+$1.50, adds 90 cal." */
export function basicCalorieAndPriceInfo({ record }: OptionNode): string {
  const { cost, basecalories } = record;
  const price = cost > 0 ? formatPriceChange(cost) : '';
  return [price, basecalories && caloriesLabel(basecalories)].filter(Boolean).join(', ');
}

/** The same with what is chosen below, and calories as the difference to another option. */
export function customGetSubLabel(option: OptionNode, compared?: OptionNode): string {
  const { cost, basecalories, maxcalories } = option.record;
  const total = formatUSD(Math.abs(getChildTotalCost(option)));
  const price = cost && `${cost < 0 ? '-' : '+'}${total}`;
  const hasCalories = basecalories > 0 || maxcalories > 0;
  const difference = getChildCalories(option) - (compared ? getChildCalories(compared) : 0);
  return [price, hasCalories && caloriesLabel(difference)].filter(Boolean).join(', ');
}

export function getChildCalories(option: OptionNode): number {
  return withChosenBelow(option, ({ record }) => record.basecalories);
}

export function getChildTotalCost(option: OptionNode): number {
  return withChosenBelow(option, ({ record }) => record.cost);
}

/** Groups that open in a window of their own are told there. */
function withChosenBelow(option: OptionNode, amount: (option: OptionNode) => number): number {
  return option.groups
    .filter(
      ({ record }) => !record.metadata?.some(({ value }) => value === 'render-children-modal'),
    )
    .flatMap((group) => group.chosen())
    .reduce((sum, chosen) => sum + withChosenBelow(chosen, amount), amount(option));
}

function caloriesLabel(calories: number): string {
  return `${addsOrRemoves(calories)} ${Math.abs(calories)} cal.`;
}

function addsOrRemoves(calories: number): string {
  return translate(calories < 0 ? 'Common.Labels.removes' : 'Common.Labels.adds');
}

/** The groups to show below a group: of its chosen options or, before a choice, of all of them. */
export function findChildGroupings(group: GroupNode, onlySelected = false): GroupNode[] {
  const chosen = group.chosen();
  const found = new Map<string, GroupNode>();
  for (const { groups } of chosen.length || onlySelected ? chosen : group.options) {
    for (const nested of groups) {
      const { description, metadata } = nested.record;
      const isOption = hasEntry(metadata, 'layout', 'render-option-as-child');
      if (!isOption && !found.has(description)) found.set(description, nested);
    }
  }
  return [...found.values()];
}
