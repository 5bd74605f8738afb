import { OptionGroup } from '../../core/menu/option-group';
import { changeCount, Counts, isSatisfied, rulesOf } from './choice-rules';

type Limits = Record<string, unknown>;

const metadata = (key: string, value: string) => [{ key, value }];
const one: Limits = { mandatory: true, minselects: '1', maxselects: '1' };
const upTo = (most: number): Limits => ({ minselects: '0', maxselects: `${most}` });
const counted: Limits = { supportschoicequantities: true, minselects: '0' };
const halves: Limits = { ...counted, maxaggregatequantity: '2' };
const halfWhole = { ...halves, mandatory: true, metadata: metadata('sides', 'half-whole') };
const halfSide = { ...halves, metadata: metadata('sides', 'half-side') };
const shared = { ...counted, metadata: metadata('distribute', 'auto') };

const rules = (limits: Limits) => rulesOf(new OptionGroup({ mandatory: false, ...limits }));

/** `change` is the index of the option and the wanted quantity. */
interface Case {
  limits: Limits;
  before: Counts;
  change: [number, number];
  after: Counts | 'full' | 'needed';
}

describe('changeCount', () => {
  const cases: Record<string, Case[]> = {
    'a single choice replaces the last one': [
      { limits: one, before: [1, 0, 0], change: [2, 1], after: [0, 0, 1] },
      { limits: upTo(1), before: [1, 0], change: [1, 1], after: [0, 1] },
      { limits: upTo(1), before: [1, 0], change: [0, 0], after: [0, 0] },
      { limits: { ...one, maxselects: '3' }, before: [1, 0], change: [1, 1], after: [0, 1] },
      { limits: { mandatory: true }, before: [1, 0], change: [1, 1], after: [0, 1] },
    ],
    'a group that requires two accepts two': [
      {
        limits: { mandatory: true, minselects: '2', maxselects: '2' },
        before: [1, 0],
        change: [1, 1],
        after: [1, 1],
      },
    ],
    'a required group keeps its last choice': [
      { limits: one, before: [1, 0], change: [0, 0], after: 'needed' },
      { limits: { minselects: '1' }, before: [1, 0], change: [0, 0], after: 'needed' },
      { limits: { minselects: '1' }, before: [1, 1], change: [0, 0], after: [0, 1] },
    ],
    'no change exceeds the maximum': [
      { limits: upTo(2), before: [1, 1, 0], change: [2, 1], after: 'full' },
      { limits: upTo(2), before: [1, 1, 1], change: [2, 0], after: [1, 1, 0] },
      { limits: upTo(2), before: [1, 0], change: [0, 2], after: 'full' },
      { limits: { ...halves, maxselects: '1' }, before: [2, 0], change: [1, 1], after: [0, 1] },
    ],
    'a limit that is missing, null or 0 is ignored': [
      { limits: {}, before: [1, 1, 1, 0], change: [3, 1], after: [1, 1, 1, 1] },
      { limits: { maxselects: null }, before: [1, 0], change: [1, 1], after: [1, 1] },
      { limits: counted, before: [7], change: [0, 8], after: [8] },
      {
        limits: { ...counted, maxchoicequantity: null, maxaggregatequantity: '0' },
        before: [0],
        change: [0, 1],
        after: [1],
      },
    ],
    'quantities stay within their limits': [
      { limits: { ...counted, maxchoicequantity: 2 }, before: [2], change: [0, 3], after: 'full' },
      {
        limits: { ...counted, minchoicequantity: 2 },
        before: [2],
        change: [0, 1],
        after: 'needed',
      },
      { limits: { ...counted, minchoicequantity: 2 }, before: [0], change: [0, 1], after: [2] },
      { limits: { ...counted, minchoicequantity: 2 }, before: [2], change: [0, 0], after: [0] },
      { limits: halves, before: [1, 1], change: [0, 2], after: 'full' },
      { limits: { ...halves, mandatory: true }, before: [1], change: [0, 0], after: [0] },
    ],
    'a fixed total is distributed evenly': [
      { limits: halfWhole, before: [0, 0, 0], change: [1, 1], after: [0, 2, 0] },
      { limits: halfWhole, before: [0, 2, 0], change: [0, 1], after: [1, 1, 0] },
      { limits: halfWhole, before: [1, 1, 0], change: [2, 1], after: 'full' },
      { limits: halfWhole, before: [1, 1, 0], change: [0, 0], after: [0, 2, 0] },
      {
        limits: { ...shared, maxaggregatequantity: 3 },
        before: [0, 3],
        change: [0, 1],
        after: [1, 2],
      },
      {
        limits: { ...shared, maxaggregatequantity: 4 },
        before: [2, 0, 2],
        change: [1, 1],
        after: [2, 1, 1],
      },
      { limits: shared, before: [1, 0], change: [1, 1], after: [1, 1] },
    ],
    'halves add up to a whole': [
      { limits: halfSide, before: [0, 0, 0], change: [0, 1], after: [2, 0, 0] },
      { limits: halfSide, before: [2, 0, 0], change: [2, 1], after: [1, 0, 1] },
      { limits: halfSide, before: [1, 0, 1], change: [1, 1], after: 'full' },
      { limits: halfSide, before: [1, 0, 1], change: [2, 2], after: [0, 0, 2] },
      { limits: halfSide, before: [1, 0, 1], change: [0, 0], after: [0, 0, 2] },
      { limits: halfSide, before: [2, 0, 0], change: [0, 1], after: [2, 0, 0] },
      { limits: halfSide, before: [2, 0, 0], change: [0, 0], after: [0, 0, 0] },
    ],
  };
  it.each(Object.entries(cases))('%s', (_, rows) => {
    for (const { limits, before, change, after } of rows) {
      const what = `${JSON.stringify(limits)}: ${before} with ${change}`;
      expect(changeCount(rules(limits), before, ...change), what).toEqual(after);
    }
  });
});

describe('isSatisfied', () => {
  const filling = { ...counted, mandatory: true, minchoicequantity: 1, maxchoicequantity: 2 };
  it.each([
    { limits: one, counts: [0, 0], satisfied: false },
    { limits: one, counts: [0, 1], satisfied: true },
    { limits: upTo(2), counts: [0, 0], satisfied: true },
    { limits: { minselects: '2' }, counts: [1, 0], satisfied: false },
    { limits: halfWhole, counts: [0, 0], satisfied: false },
    { limits: { ...halves, minaggregatequantity: 2 }, counts: [1, 0], satisfied: false },
    { limits: { ...filling, maxaggregatequantity: 4 }, counts: [2, 2], satisfied: true },
    { limits: { ...filling, maxaggregatequantity: 4 }, counts: [2, 2, 1], satisfied: false },
  ])('$limits with $counts: $satisfied', ({ limits, counts, satisfied }) => {
    expect(isSatisfied(rules(limits), counts)).toBe(satisfied);
  });
});
