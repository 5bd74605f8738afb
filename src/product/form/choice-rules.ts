import type { OptionGroup } from '../../core/menu/option-group';
import { findMetadataValue, Metadata } from '../../core/menu/metadata-entry';

/** The quantity of each option in a group, in the order of the options. */
export type Counts = readonly number[];

/** Why a change isn't allowed: the group is full, or it needs this option. */
export type Obstacle = 'full' | 'needed';

/** The limits that the ordering platform sets for a group. */
export interface ChoiceRules {
  isRequired: boolean;
  /** Whether a new choice replaces the old one. */
  isSingle: boolean;
  /** Whether an option can be chosen more than once. */
  hasQuantities: boolean;
  /** Limits for the number of different options. */
  selects: Range;
  /** Limits for the quantity of each option. */
  each: Range;
  /** Limits for the sum of all quantities. */
  total: Range;
  /**
   * If set, quantities always add up to the maximum total: in equal shares, or in wholes and
   * halves.
   */
  sharing?: 'even' | 'halves';
}

interface Range {
  least: number;
  most: number;
}

export function rulesOf(group: OptionGroup): ChoiceRules {
  const { mandatory, metadata } = group;
  const hasQuantities = group.supportschoicequantities > 0;
  const selects = range(group.minselects, group.maxselects);
  const total = range(group.minaggregatequantity, group.maxaggregatequantity);
  return {
    isRequired: mandatory || selects.least > 0,
    isSingle: selects.most === 1 || (mandatory && !hasQuantities && selects.least < 2),
    hasQuantities,
    selects,
    each: hasQuantities
      ? range(group.minchoicequantity, group.maxchoicequantity)
      : { least: 0, most: 1 },
    total: hasQuantities ? total : { least: 0, most: Infinity },
    sharing: hasQuantities && total.most < Infinity ? sharingOf(metadata) : undefined,
  };
}

function sharingOf(metadata: Metadata): ChoiceRules['sharing'] {
  const sides = findMetadataValue('sides', metadata);
  if (sides === 'half-side') return 'halves';
  return sides === 'half-whole' || findMetadataValue('distribute', metadata) === 'auto'
    ? 'even'
    : undefined;
}

/** Missing limits arrive as NaN or 0, and both mean "no limit". */
function range(least: number, most: number): Range {
  return { least: least || 0, most: most || Infinity };
}

/** Returns the counts after setting the quantity of one option, or why that isn't allowed. */
export function changeCount(
  rules: ChoiceRules,
  counts: Counts,
  index: number,
  wanted: number,
): Counts | Obstacle {
  const had = counts[index] ?? 0;
  if (wanted === had) return counts;
  if (wanted < had) return decreaseCount(rules, counts, index, wanted);

  const kept = !had && rules.isSingle ? counts.map(() => 0) : counts;
  if (!had && chosenIn(kept) >= rules.selects.most) return 'full';
  const next = distribute(rules, kept, index, Math.max(wanted, rules.each.least));
  const count = next[index] ?? 0;
  const fits = count > had && count <= rules.each.most && sum(next) <= rules.total.most;
  return fits ? next : 'full';
}

function decreaseCount(rules: ChoiceRules, counts: Counts, index: number, wanted: number) {
  const isAlone = sum(counts) === counts[index];
  // Required groups with quantities may be empty while the guest is choosing.
  const isNeeded = wanted
    ? wanted < rules.each.least
    : isAlone && rules.isRequired && !rules.hasQuantities;
  return isNeeded ? 'needed' : distribute(rules, counts, index, wanted);
}

function distribute(rules: ChoiceRules, counts: Counts, index: number, wanted: number): Counts {
  const total = rules.total.most;
  const joinsOrLeaves = !counts[index] || !wanted;
  if (rules.sharing === 'halves') return distributeInHalves(counts, index, wanted, total);
  if (rules.sharing === 'even' && joinsOrLeaves) {
    return distributeEvenly(counts, index, wanted, total, rules.each.most);
  }
  return withCount(counts, index, wanted);
}

/** Splits the total evenly. Any remainder goes to the first options; a new one comes last. */
function distributeEvenly(
  counts: Counts,
  index: number,
  wanted: number,
  total: number,
  mostOfEach: number,
): Counts {
  const sharers = [...counts.keys()].filter((other) => other !== index && counts[other]);
  if (wanted) sharers.push(index);
  const shareOf = (position: number) =>
    Math.floor(total / sharers.length) + (position < total % sharers.length ? 1 : 0);
  return counts.map((_, option) => {
    const position = sharers.indexOf(option);
    return position < 0 ? 0 : Math.min(shareOf(position), mostOfEach);
  });
}

/**
 * A new option takes half of the largest share. Otherwise, the first other option gives or takes
 * the difference.
 */
function distributeInHalves(counts: Counts, index: number, wanted: number, total: number): Counts {
  const joins = !counts[index];
  const others = withCount(counts, index, 0);
  const partner = others.indexOf(joins ? Math.max(...others) : (others.find(Boolean) ?? 0));
  const share = others[partner];
  if (!share) return withCount(counts, index, wanted && total);
  const own = joins ? Math.floor(share / 2) : wanted;
  const rest = total - own - sum(withCount(others, partner, 0));
  return withCount(withCount(others, index, own), partner, Math.max(rest, 0));
}

export function isSatisfied(rules: ChoiceRules, counts: Counts): boolean {
  const chosen = chosenIn(counts);
  if (!chosen) return !rules.isRequired;
  return (
    isWithin(rules.selects, chosen) &&
    isWithin(rules.total, sum(counts)) &&
    counts.every((count) => !count || isWithin(rules.each, count))
  );
}

function isWithin({ least, most }: Range, count: number): boolean {
  return least <= count && count <= most;
}

/** Returns the maximum number of choices, for texts such as "Choose up to 3". */
export function maxChoices({ isSingle, selects, total }: ChoiceRules, options: number): number {
  if (isSingle) return 1;
  if (selects.most < Infinity) return selects.most;
  return total.most < Infinity ? total.most : options;
}

function chosenIn(counts: Counts): number {
  return counts.filter(Boolean).length;
}

export function sum(numbers: readonly number[]): number {
  return numbers.reduce((total, number) => total + number, 0);
}

function withCount(counts: Counts, index: number, count: number): Counts {
  return counts.map((old, position) => (position === index ? count : old));
}
