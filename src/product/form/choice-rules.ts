import type { OptionGroup } from '../../core/menu/option-group';
import { findMetadataValue, Metadata } from '../../core/menu/metadata-entry';

/** How often each option of a group is chosen, in the order of the options. */
export type Counts = readonly number[];

/** Why a change does nothing: the group is full, or cannot do without this option. */
export type Obstacle = 'full' | 'needed';

/** What the ordering platform allows in a group. */
export interface ChoiceRules {
  isRequired: boolean;
  /** A new choice takes the place of the old one. */
  isSingle: boolean;
  /** Options can be taken several times. */
  hasQuantities: boolean;
  /** How many different options. */
  selects: Range;
  /** How often one option. */
  each: Range;
  /** How much of all options together. */
  total: Range;
  /** The total is always used up: in equal shares, or in wholes and halves. */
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

/** A limit that the platform leaves out is not a number in the record, one of null is 0: no limit. */
function range(least: number, most: number): Range {
  return { least: least || 0, most: most || Infinity };
}

/** The counts after the guest has asked for so much of one option, or why they stay. */
export function changeCount(
  rules: ChoiceRules,
  counts: Counts,
  index: number,
  wanted: number,
): Counts | Obstacle {
  const had = counts[index] ?? 0;
  if (wanted === had) return counts;
  if (wanted < had) return lessOf(rules, counts, index, wanted);

  const kept = !had && rules.isSingle ? counts.map(() => 0) : counts;
  if (!had && chosenIn(kept) >= rules.selects.most) return 'full';
  const next = shared(rules, kept, index, Math.max(wanted, rules.each.least));
  const count = next[index] ?? 0;
  const fits = count > had && count <= rules.each.most && sum(next) <= rules.total.most;
  return fits ? next : 'full';
}

function lessOf(rules: ChoiceRules, counts: Counts, index: number, wanted: number) {
  const isAlone = sum(counts) === counts[index];
  // Where quantities count, a group may be empty for a moment.
  const isNeeded = wanted
    ? wanted < rules.each.least
    : isAlone && rules.isRequired && !rules.hasQuantities;
  return isNeeded ? 'needed' : shared(rules, counts, index, wanted);
}

function shared(rules: ChoiceRules, counts: Counts, index: number, wanted: number): Counts {
  const total = rules.total.most;
  const joinsOrLeaves = !counts[index] || !wanted;
  if (rules.sharing === 'halves') return inHalves(counts, index, wanted, total);
  if (rules.sharing === 'even' && joinsOrLeaves) {
    return inEqualShares(counts, index, wanted, total, rules.each.most);
  }
  return replaced(counts, index, wanted);
}

/** Larger shares go to the first options, and the one that joins comes last. */
function inEqualShares(
  counts: Counts,
  index: number,
  wanted: number,
  total: number,
  mostOfEach: number,
): Counts {
  const sharers = [...counts.keys()].filter((other) => other !== index && counts[other]);
  if (wanted) sharers.push(index);
  const shareOf = (place: number) =>
    Math.floor(total / sharers.length) + (place < total % sharers.length ? 1 : 0);
  return counts.map((_, option) => {
    const place = sharers.indexOf(option);
    return place < 0 ? 0 : Math.min(shareOf(place), mostOfEach);
  });
}

/** Who joins takes half of the largest; else the first of the others gives or takes the difference. */
function inHalves(counts: Counts, index: number, wanted: number, total: number): Counts {
  const joins = !counts[index];
  const others = replaced(counts, index, 0);
  const partner = others.indexOf(joins ? Math.max(...others) : (others.find(Boolean) ?? 0));
  const share = others[partner];
  if (!share) return replaced(counts, index, wanted && total);
  const own = joins ? Math.floor(share / 2) : wanted;
  const rest = total - own - sum(replaced(others, partner, 0));
  return replaced(replaced(others, index, own), partner, Math.max(rest, 0));
}

/** Whether the platform accepts the group like this. */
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

/** The most that a guest can choose, to be told beforehand. */
export function mostChoices({ isSingle, selects, total }: ChoiceRules, options: number): number {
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

function replaced(counts: Counts, index: number, count: number): Counts {
  return counts.map((old, place) => (place === index ? count : old));
}
