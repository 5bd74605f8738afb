/*
 * Checks when an item counts as having details and how its allergens and description are chosen,
 * using metadata entries shaped like those of a menu.
 */
import { detailsOf, hasDetails } from './item-details';

describe('item details', () => {
  // Strings are stored as given, so a case can supply broken JSON. Other values become JSON with a
  // backslash before each quote, which the parsing has to cope with.
  const item = (metadata: Record<string, unknown>, description?: string) => ({
    name: 'Chili Crisp',
    description,
    metadata: Object.entries(metadata).map(([key, value]) => ({
      key,
      value: typeof value === 'string' ? value : JSON.stringify(value).replaceAll('"', '\\"'),
    })),
  });
  // Vitest treats a function returned from this hook as cleanup; void keeps the spy from being
  // returned.
  beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
  afterEach(() => vi.restoreAllMocks());

  // In the third case the broken nutrition entry comes first and decides, so the flavor
  // description after it does not count.
  it.each([
    { metadata: { 'nutritional-data': [{ key: 'fat', value: '9 g' }] }, has: true },
    { metadata: { 'nutritional-data': { key: 'fat' } }, has: false },
    { metadata: { 'nutritional-data': '[{', 'flavor-description': 'Hot' }, has: false },
    { metadata: { 'flavor-description': 'Hot' }, has: true },
    { metadata: { disclaimer: 'Hot!' }, has: false },
  ])('exist with metadata $metadata: $has', ({ metadata, has }) => {
    expect(hasDetails(item(metadata))).toBe(has);
  });

  it.each([
    { names: ['Soy'], text: 'Contains Soy.' },
    { names: ['Soy', 'Egg'], text: 'Contains Soy and Egg.' },
    { names: ['Soy', 'Egg', 'Milk'], text: 'Contains Soy, Egg and Milk.' },
    { names: [], text: '' },
  ])('list allergens: $text', ({ names, text }) => {
    const allergens = names.map((name) => ({ name }));
    expect(detailsOf(item({ 'allergen-data': allergens })).allergens).toBe(text);
  });

  it('prefer the description in the metadata', () => {
    expect(detailsOf(item({ description: 'Hot' }, 'Plain')).description).toBe('Hot');
    expect(detailsOf(item({}, 'Plain')).description).toBe('Plain');
  });
});
