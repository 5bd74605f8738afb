/*
 * Exercises the start of an order on the local platform: with an empty basket, by adding products,
 * and by repeating an earlier order. The tests count requests, so an extra call fails them even if
 * the final state is right. Others refuse or lose a response midway and check that the old basket
 * and restaurant stay, or that the start still succeeds.
 */
import { TestBed } from '@angular/core/testing';
import { BasketProduct } from '../../core/basket/basket-product';
import { FavoriteOrder } from '../../core/order/favorite-order';
import { Order } from '../../core/order/order';
import { Restaurant } from '../../core/restaurant/restaurant';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { signInDana } from '../testing/local-platform';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('starting an order', () => {
  const flows = setUpLocalPlatform();
  // Shared by the tests and compared by identity, so the state has to hold this very object.
  const marketStreet = new Restaurant({ id: 7001, slug: 'market-street' });
  const bacon = new BasketProduct({ productid: 70011701, quantity: 1 });

  it('takes three requests, and one more for the first product', async () => {
    const start = flows.actions.createBasket(marketStreet);
    expect(await flows.requestsOf(start)).toEqual([
      'GET /olo/restaurants/7001/menu',
      'GET /stores/by-id-ref-or-slug/7001',
      'POST /olo/baskets/create',
    ]);
    // The basket exists by now, so adding the product takes a single request.
    const add = flows.actions.addToBasket([bacon]);
    expect(await flows.requestsOf(add)).toEqual(['POST /olo/baskets/*/products/batch']);

    const { basket, selectedLocation, selectedMenu } = flows.state;
    expect(basket?.products).toMatchObject([{ name: 'Bacon', quantity: 1 }]);
    expect(selectedLocation).toBe(marketStreet);
    // The menu in the state and that of the basket's restaurant have to be one object.
    expect(selectedMenu).toBe(basket?.restaurant?.menu);
  });

  it('creates one basket and one line, however often the guest taps', async () => {
    await flows.actions.setLocation(marketStreet);
    const cocoa = new BasketProduct({ productid: 70011823, quantity: 1 });
    // None of the calls waits for another. The two equal bacon calls are sent as one, the cocoa
    // goes in a batch of its own, and both share the new basket.
    const taps = Promise.all([
      flows.actions.addToBasket([bacon]),
      flows.actions.addToBasket([bacon]),
      flows.actions.addToBasket([cocoa]),
    ]);

    // The list reads alphabetically, not in the order of sending: the basket is created before
    // products can be added, yet its request stands last.
    expect(await flows.requestsOf(taps)).toEqual([
      'GET /stores/by-id-ref-or-slug/7001',
      'POST /olo/baskets/*/products/batch',
      'POST /olo/baskets/*/products/batch',
      'POST /olo/baskets/create',
    ]);
    expect(flows.state.basket?.products.map(({ name }) => name)).toEqual([
      'Bacon',
      'Hot Chocolate',
    ]);
  });

  it('keeps the old basket when the new one fails', async () => {
    await flows.actions.createBasket(marketStreet);
    const { basket } = flows.state;
    flows.refuse('POST /olo/baskets/create', 400, { message: 'Ordering is off.' });

    await expect(flows.actions.createBasket(7002)).rejects.toThrow('Ordering is off.');

    // The new basket and restaurant are selected together, after the platform has created the
    // basket, so a refusal leaves both old values. The failure is recorded as well.
    expect(flows.state).toMatchObject({ basket, selectedLocation: marketStreet });
    expect(flows.state.errors).toMatchObject({ error: { message: 'Ordering is off.' } });
  });

  it("keeps the old basket when the new one can't have the chosen handoff", async () => {
    await flows.actions.createBasket(marketStreet);
    const { basket } = flows.state;
    flows.refuse('PUT /olo/baskets/*/deliverymode', 400, { message: 'No curbside today.' });

    // The basket at 7003 is created, but the refused mode stops the start before anything is
    // selected. The null time skips the request for a time.
    const start = flows.actions.createBasket(7003, null, 'drivethru');

    await expect(start).rejects.toThrow('No curbside today.');
    expect(flows.state).toMatchObject({ basket, selectedLocation: marketStreet });
  });

  it('succeeds even if the response to the handoff mode is lost', async () => {
    // The platform has set the mode, but the app doesn't hear of it. The start reads the basket
    // again and accepts it because its `deliverymode` is already 'curbside'.
    flows.loseAnswer('PUT /deliverymode');

    await flows.actions.createBasket(marketStreet, null, 'curbside');

    expect(flows.state.basket).toMatchObject({ vendorid: 7001, deliverymode: 'curbside' });
  });

  describe('from an earlier order', () => {
    // Signs Dana in and repeats the first recent order that matches. If none does, the call fails
    // on reading the `id` of undefined, so the platform's data has to contain such an order.
    const repeat = async (isMeant: (order: Order) => boolean) => {
      await signInDana();
      const orders = await TestBed.inject(OloOrderingService).recent(flows.state.authentication);
      return flows.actions.createBasketFromOrder(orders.find(isMeant)!);
    };

    it('fails for a favorite when nobody is signed in', async () => {
      // Nobody is signed in here, since `repeat()` isn't used; the failure must not leave a basket
      // behind.
      const favorite = new FavoriteOrder({ id: 31, vendorid: 7001 });
      const repeated = flows.actions.createBasketFromOrder(favorite);
      await expect(repeated).rejects.toThrow('Authentication');
      expect(flows.state.basket).toBeUndefined();
    });

    it('leaves out hidden utensils', async () => {
      const { payload } = await repeat(
        ({ products }) => products[0]?.name === 'Utensils & Napkins',
      );
      // Without this check, an empty basket would pass the next one.
      expect(payload?.products.length).toBeGreaterThan(0);
      expect(payload?.products.map(({ name }) => name)).not.toContain('Utensils & Napkins');
      expect(flows.state.selectedLocation?.id).toBe(7001);
    });

    it('adds the companions of a product', async () => {
      const { payload } = await repeat(({ products }) => products[0]?.name === 'Buttermilk Stack');
      const names = payload?.products.map(({ name }) => name);
      expect(names).toEqual(['Buttermilk Stack', 'Orange Juice', 'Maple Syrup Cup']);
    });

    it('keeps curbside', async () => {
      // The mode isn't part of the copied food: it is set after the switch to the new basket, if
      // the restaurant supports curbside.
      await repeat((order) => order.isCurbside());
      expect(flows.state.basket?.deliverymode).toBe('curbside');
    });
  });
});
