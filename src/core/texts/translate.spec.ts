/*
 * Tests the key lookup with its fallback to the key itself, and the filling of placeholders.
 */
import { translate } from './translate';

describe('translate', () => {
  // Lookup is case-sensitive and must end at a text: Common.Labels is a group and toString is only
  // inherited, so both keys come back unchanged.
  it.each([
    { key: 'Common.Labels.Or', text: 'Or' },
    { key: 'Common.Labels.or', text: 'or' },
    { key: 'Common.labels.or', text: 'Common.labels.or' },
    { key: 'Common.Labels', text: 'Common.Labels' },
    { key: 'Common.toString', text: 'Common.toString' },
    { key: 'Covers compostable boxes.', text: 'Covers compostable boxes.' },
    { key: 'Alert_Action.remove_product.subtitle', text: '' },
    { key: 'Common.Labels.loading_message', text: 'Loading' },
  ])('returns "$text" for $key', ({ key, text }) => {
    expect(translate(key)).toBe(text);
  });

  it('fills in placeholders, with or without spaces in them', () => {
    expect(translate('Common.Labels.no_restaurants_nearby', { searchRadius: '30' })).toContain(
      '30',
    );
    // The `$` requires the text to end with the inserted value.
    expect(translate('Error.item_unavailable.mobile_desc', { invalids: 'Toast' })).toMatch(
      /from your bag Toast$/,
    );
  });
});
