/*
 * Checks which parts of an address are removed or replaced by "-", and which addresses and texts
 * must come through unchanged.
 */
import { removePersonalData } from './safe-url';

describe('removePersonalData', () => {
  // In `%2540` the "@" is encoded twice, so it is still `%40` after the query has been parsed.
  it.each([
    ['/order?mail=eva%40example.com&filter=vegan', '/order?filter=vegan'],
    ['/order?x=eva%2540example.com', '/order'],
    ['/order?contact=%2B1+(217)+555-0166', '/order'],
    ['/oauth/callback?code=123456&state=a', '/oauth/callback?state=a'],
    ['/order?rwg_token=abc', '/order'],
    ['/order?k=AbCdEfGhIjKl&handoff=pickup', '/order?handoff=pickup'],
    ['/group-order/3f2504e0-4f89-41d3-9a0c-0305e82c3301', '/group-order/-'],
    ['/order#id_token=abc', '/order'],
    ['https://a.test/?utm_term=eva@example.com', 'https://a.test/'],
  ])('%s becomes %s', (address, cleaned) => {
    expect(removePersonalData(address)).toBe(cleaned);
  });

  // The campaign number and the app id look personal, but are kept in a campaign label and in
  // another site's path.
  it.each([
    '/menu/2-egg-breakfast-with-12oz-coffee',
    'https://a.test/?gclid=EAIaIQobChMI8t2X1w&utm_source=spring2026&utm_campaign=20260310',
    'https://a.test/app/MornvaleBrunch/id1234567890',
    '1/2 dozen: eva@example.com',
    'https://',
  ])('%s stays as it is', (address) => {
    expect(removePersonalData(address)).toBe(address);
  });
});
