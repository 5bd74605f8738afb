import { FavoriteOrder } from '../core/order/favorite-order';
import { Order } from '../core/order/order';
import { aBasket, aLine } from '../core/testing/records';
import { findFavorite, reorderChanges } from './order-lines';

describe('an earlier order', () => {
  const withCheese = { chainproductid: 1202, choices: [{ chainchoiceid: 7, name: 'Cheddar' }] };
  const withMuchCheese = {
    chainproductid: 1202,
    choices: [{ chainchoiceid: 7, name: 'Cheddar', quantity: 2 }],
  };
  const plain = { chainproductid: 1202, choices: [] };
  const utensils = { chainproductid: 9, name: 'UTENSILS & Napkins' };

  it('lists missing products and higher prices, but no utensils', () => {
    const order = new Order({
      products: [
        aLine({ ...withCheese, costperproduct: 12 }),
        aLine({ chainproductid: 1, name: 'Toast', costperproduct: 4 }),
        aLine(utensils),
      ],
      unavailableproducts: [aLine({ chainproductid: 2, name: 'Tea', costperproduct: 3 })],
    });
    const now = aBasket({
      products: [
        aLine({ ...plain, costperproduct: 11 }),
        aLine({ ...withMuchCheese, costperproduct: 13 }),
        aLine({ ...withCheese, costperproduct: 12.5 }),
        aLine({ chainproductid: 1, name: 'Toast', costperproduct: 3.5 }),
      ],
    });

    expect(reorderChanges(order, now)).toEqual({
      missing: [{ name: 'Tea' }],
      priceIncreases: [{ name: 'Market Omelet', before: 12, now: 12.5 }],
    });
  });

  it.each([
    { favorite: [plain, withCheese], isSame: true },
    { favorite: [plain, plain], isSame: false },
    { favorite: [withCheese], isSame: false },
    { favorite: [plain, withMuchCheese], isSame: false },
    { favorite: [plain, { ...withCheese, quantity: 2 }], isSame: false },
    { favorite: [withCheese, plain, utensils], isSame: true },
  ])('is a favorite if it has the same dishes, made the same way: $isSame', (row) => {
    const order = new Order({ vendorid: 7001, products: [aLine(withCheese), aLine(plain)] });
    const products = row.favorite.map((line) => aLine(line));

    const isFavorite = (vendorid: number) =>
      !!findFavorite([new FavoriteOrder({ vendorid, products })], order);
    expect([isFavorite(7001), isFavorite(7002)]).toEqual([row.isSame, false]);
  });

  it.each([
    { dishes: 'all but the unavailable dish', favorite: [plain], isSame: true },
    { dishes: 'all dishes', favorite: [plain, withCheese], isSame: true },
    { dishes: 'only the unavailable dish', favorite: [withCheese], isSame: false },
  ])('is the same as a favorite with $dishes: $isSame', (row) => {
    const products = row.favorite.map((line) => aLine(line));
    const order = new Order({
      vendorid: 7001,
      products: [aLine(plain)],
      unavailableproducts: [aLine(withCheese)],
    });
    const favorite = new FavoriteOrder({ vendorid: 7001, products });
    expect(!!findFavorite([favorite], order)).toBe(row.isSame);
  });

  it('is the favorite with all its dishes rather than one without the unavailable dish', () => {
    const [without, complete] = [[plain], [plain, withCheese]].map(
      (lines) => new FavoriteOrder({ vendorid: 7001, products: lines.map((line) => aLine(line)) }),
    );
    const order = new Order({
      vendorid: 7001,
      products: [aLine(plain)],
      unavailableproducts: [aLine(withCheese)],
    });
    expect(findFavorite([without!, complete!], order)).toBe(complete);
  });
});
