/*
 * Checks which differences between two bags count as changed terms for a guest. The tests share
 * one bag of two equal omelets and lay changes over it, so a row lists only what differs. The
 * first table holds differences that must not count, the second those that must be named, in the
 * order of the terms list.
 */
import type { DataOf } from '../record/base-model';
import { aBasket, aLine } from '../testing/records';
import { Basket } from './basket';
import { changedTerms } from './agreed-terms';

describe('changedTerms', () => {
  const cheese = { id: 1, choiceid: 7, name: 'Cheddar', price: 1 };
  const toast = { id: 2, choiceid: 8, name: 'Toast', price: 0 };
  const omelet = aLine({ choices: [cheese, toast] });
  const address = { streetaddress: '12 Tailor St', city: 'Quillhaven', zipcode: '60991' };
  const noon: DataOf<Basket> = { timemode: 'advance', timewanted: '20260310 12:00' };
  const delivery: DataOf<Basket> = { deliverymode: 'dispatch', deliveryaddress: address };
  const bag: DataOf<Basket> = { products: [omelet, omelet], total: 25 };

  // The rebuilt bag has one line of quantity 2 in place of two lines, with its options reversed.
  // It matches because lines are split into units and options sorted. An absent building and an
  // empty one give the same address text.
  it.each<{ made: string; read: DataOf<Basket>; now: DataOf<Basket> }>([
    {
      made: 'rebuilt',
      read: bag,
      now: {
        id: 'bk-2',
        products: [
          aLine({ id: 9, quantity: 2, specialinstructions: '', choices: [toast, cheese] }),
        ],
      },
    },
    {
      made: 'ready later',
      read: { ...bag, readytime: '20260310 09:12' },
      now: { readytime: '20260310 09:14', earliestreadytime: '20260310 09:14' },
    },
    {
      made: 'for the same address',
      read: { ...bag, ...delivery },
      now: {
        deliverymode: 'delivery',
        deliveryaddress: { ...address, id: 7, building: '', specialinstructions: 'Ring twice' },
      },
    },
  ])('returns nothing for a bag that is $made', ({ read, now }) => {
    expect(changedTerms(aBasket(read), aBasket({ ...read, ...now }))).toBe('');
  });

  // JSON turns the time into text, and the constructor reads it back with the restaurant's offset,
  // so the restaurant is attached again.
  it('returns nothing for a bag restored from storage', () => {
    const basket = aBasket({ ...bag, ...noon });
    const kept = JSON.parse(JSON.stringify({ ...basket, restaurant: undefined }));
    expect(changedTerms(basket, new Basket({ ...kept, restaurant: basket.restaurant }))).toBe('');
  });

  // Switching to delivery also reports the address, which is not compared while the bag is for
  // pickup.
  it.each<{ now: DataOf<Basket>; changes: string }>([
    { now: { vendorid: 7002 }, changes: 'restaurant' },
    { now: { deliverymode: 'curbside' }, changes: 'pickup or delivery' },
    { now: delivery, changes: 'pickup or delivery, address' },
    { now: noon, changes: 'time' },
    { now: { products: [omelet, aLine({ choices: [cheese] })] }, changes: 'items' },
    { now: { products: [omelet], total: 13 }, changes: 'items, total' },
    { now: { discount: 5, total: 20 }, changes: 'discount, total' },
  ])('returns the changed terms: $changes', ({ now, changes }) => {
    expect(changedTerms(aBasket(bag), aBasket({ ...bag, ...now }))).toBe(changes);
  });
});
