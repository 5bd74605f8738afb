/*
 * Feeds `parseMenuUrl` with trees from Angular's serializer, which turns the repeated filter into
 * an array.
 */
import { DefaultUrlSerializer } from '@angular/router';
import { parseMenuUrl } from './menu-url';

describe('the URL of a menu', () => {
  const read = (address: string) => parseMenuUrl(new DefaultUrlSerializer().parse(address));

  it('contains the restaurant, a category and only the first filter', () => {
    expect(read('/location/old-mill/menu/sides?filter=vegan&filter=vegetarian')).toEqual({
      menuPath: '/location/old-mill/menu',
      restaurant: 'old-mill',
      category: 'sides',
      queryParams: { filter: 'vegan' },
    });
  });

  // The product page has a segment after the category. For "/" there is no primary child, so the
  // path is empty.
  it.each(['/location/old-mill/menu/sides/bacon', '/location', '/'])('is not %s', (address) => {
    expect(read(address)).toBeUndefined();
  });
});
