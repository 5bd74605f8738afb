/*
 * Checks what initializeBasket does with a basket that a guest filled before signing in. The setup
 * builds a curbside basket at restaurant 7001, keeps it in `old` and then signs in. Each test then
 * prepares one circumstance, such as a later clock, a refused request or a pending payment, and
 * calls initializeBasket. The store then holds either a new basket with the same food or still the
 * object in `old`.
 */
import { TestBed } from '@angular/core/testing';
import { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import { changedTerms } from '../../core/basket/agreed-terms';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { setGroupOrder } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { dayjs } from '../../core/time/dayjs';
import { signInDana } from '../testing/local-platform';
import { PendingPayment } from './pending-payment';
import { breakfast, setUpLocalPlatform } from './testing/set-up-local-platform';

describe('the basket of a guest who signs in', () => {
  const flows = setUpLocalPlatform();
  // The offset is set before the hour, so 12 means noon at -05:00 and not in the time zone of the
  // machine that runs the test.
  const noon = dayjs(breakfast).utcOffset(-5).hour(12).minute(0);
  let old: Basket;

  beforeEach(async () => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 2, recipient: 'Grace' });
    await flows.actions.createBasket(new Restaurant({ id: 7001 }), noon, 'curbside');
    await flows.actions.addToBasket([bacon]);
    const make = flows.state.basket!.customfields!.find(({ label }) => label === 'Vehicle Make')!;
    await flows.actions.setCustomField({ ...make, value: 'Blue Heron' });
    await flows.actions.applyTip(null, 3, false);
    // Read after the last change and before the sign-in, so it has the food, car and tip. The
    // tests below compare it by identity, so it must be the store's own object and not a copy.
    old = flows.state.basket!;
    await signInDana();
  });

  const lines = [{ name: 'Bacon', quantity: 2, recipient: 'Grace' }];

  it('is replaced by one with the same food, time, car and tip', async () => {
    await flows.actions.initializeBasket();

    const { basket } = flows.state;
    // Without this check, the comparisons below would also pass if the old basket had simply
    // stayed.
    expect(basket?.id).not.toBe(old.id);
    expect(changedTerms(old, basket!)).toBe('');
    expect(basket).toMatchObject({ products: lines, deliverymode: 'curbside', tip: 3 });
    expect(basket?.timewanted?.isSame(old.timewanted)).toBe(true);
    expect(basket?.customfields).toContainEqual(expect.objectContaining({ value: 'Blue Heron' }));
  });

  it('changes to ASAP when its time has passed', async () => {
    // Moves the clock to 13:00, one hour after the time that the basket asks for.
    flows.setTime(noon.add(1, 'hour').valueOf());
    await flows.actions.initializeBasket();
    expect(flows.state.basket).toMatchObject({ products: lines, timemode: 'asap' });
  });

  // `refused` is the last part of the path that fails, and `news` is the only message expected.
  // The food must arrive in each case.
  it.each([
    { refused: 'coupon', news: 'TENPERCENT no longer applies to your bag.' },
    { refused: 'timewanted', news: 'Your order is now set for ASAP.' },
    { refused: 'deliverymode', news: 'Please come in to pick up your order at Market Street.' },
  ])('tells the guest if the new one does not accept its $refused', async ({ refused, news }) => {
    await flows.actions.applyCoupon('TENPERCENT');
    // Set after applyCoupon, so that it can only hit the requests of initializeBasket.
    flows.refuse(`PUT /olo/baskets/*/${refused}`, 400);
    await flows.actions.initializeBasket();
    expect(flows.state.basket).toMatchObject({ products: lines });
    expect(flows.state.alertContent?.description).toEqual([news]);
  });

  it('stays if adding its food to the new one fails', async () => {
    flows.refuse('POST /olo/baskets/*/products/batch', 400);
    await flows.actions.initializeBasket();
    expect(flows.state.basket).toBe(old);
  });

  it('stays while its payment is pending', async () => {
    TestBed.inject(PendingPayment).save();
    await flows.actions.initializeBasket();
    expect(flows.state.basket).toBe(old);
  });

  it('stays if it belongs to a group order', async () => {
    const groupOrder = aGroupOrder({ basket: old });
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));
    await flows.actions.initializeBasket();
    expect(flows.state.basket).toBe(old);
  });

  it('is refreshed first after a restart', async () => {
    // Has the id and terms of the old basket but no products, so the bacon expected below can only
    // come from the server.
    const restored = new Basket({ ...old, products: [] });
    TestBed.inject(StoreHandle).dispatch(setBasket(restored));
    await flows.actions.initializeBasket();
    expect(flows.state.basket).toMatchObject({ products: lines });
  });
});
