import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { Basket } from '../../core/basket/basket';
import { DeliveryAddress } from '../../core/order/delivery-address';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { bacon, fillBag } from '../../handoff/testing/fill-bag';
import { HandoffLink } from './handoff-link';

describe('a link that asks for curbside', () => {
  const flows = setUpLocalPlatform();
  const home = new DeliveryAddress({
    streetaddress: '12 Tailor St',
    city: 'Quillhaven',
    zipcode: '60991',
  });

  it.each([
    { answer: 200, mode: 'curbside' },
    { answer: 500, mode: 'pickup' },
  ])('applies once; after status $answer the mode is $mode', async ({ answer, mode }) => {
    await flows.actions.createBasket(7001);
    const router = TestBed.inject(Router);
    router.resetConfig([{ path: '**', children: [] }]);
    await router.navigateByUrl('/location/market-street/menu?mode=curbside&filter=vegan');
    for (const _ of answer === 200 ? [] : [1, 2]) {
      flows.refuse('PUT /olo/baskets/*/deliverymode', answer);
    }

    await TestBed.inject(HandoffLink).apply({ mode: 'curbside' });

    expect(flows.state.basket?.deliverymode).toBe(mode);
    expect(router.url).toBe('/location/market-street/menu?filter=vegan');
  });

  it('starts a curbside order for a guest who has only read this menu so far', async () => {
    await flows.actions.setLocation(7001);

    await TestBed.inject(HandoffLink).apply({ mode: 'curbside' });

    expect(flows.state.basket?.deliverymode).toBe('curbside');
  });

  it.each([
    {
      dish: 'not available for curbside',
      data: { unavailablehandoffmodes: ['curbside'] },
      mode: 'pickup',
    },
    { dish: 'sold out', data: { availability: { isdisabled: true } }, mode: 'curbside' },
  ])('with a dish that is $dish, the mode is $mode afterward', async ({ data, mode }) => {
    await fillBag(bacon);
    await flows.actions.setLocation(7001);
    Object.assign(flows.state.selectedMenu!.getProductById(bacon)!, data);
    // After a reload, the restaurant of the saved bag has no menu.
    const { basket } = flows.state;
    const restaurant = new Restaurant({ ...basket!.restaurant!, menu: null });
    TestBed.inject(StoreHandle).dispatch(setBasket(new Basket({ ...basket!, restaurant })));

    await TestBed.inject(HandoffLink).apply({ mode: 'curbside' });

    expect(flows.state.basket?.deliverymode).toBe(mode);
  });

  it.each([
    { bag: 'at another restaurant', change: () => flows.actions.setLocation(7003), mode: 'pickup' },
    { bag: 'for a delivery', change: () => flows.actions.makeDispatch(home), mode: 'dispatch' },
  ])('does not change a bag $bag', async ({ change, mode }) => {
    await fillBag(bacon);
    await change();

    await TestBed.inject(HandoffLink).apply({ mode: 'curbside' });

    expect(flows.state.basket?.deliverymode).toBe(mode);
  });
});
