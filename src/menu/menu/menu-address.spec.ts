/*
 * Parses each address with Angular's own serializer before `readMenuAddress` sees it, so the cases
 * also depend on how Angular splits path and query.
 */
import { DefaultUrlSerializer } from '@angular/router';
import { readMenuAddress } from './menu-address';

describe('the address of a menu', () => {
  const read = (address: string) => readMenuAddress(new DefaultUrlSerializer().parse(address));

  it('names the restaurant, a category and one filter, however many are given', () => {
    expect(read('/location/old-mill/menu/sides?filter=vegan&filter=vegetarian')).toEqual({
      menuPath: '/location/old-mill/menu',
      restaurant: 'old-mill',
      category: 'sides',
      queryParams: { filter: 'vegan' },
    });
  });

  // A fifth segment is one too many, and the others have no third segment "menu".
  it.each(['/location/old-mill/menu/sides/bacon', '/location', '/'])('is not %s', (address) => {
    expect(read(address)).toBeUndefined();
  });
});
