import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { DeliveryAddress } from '../../core/order/delivery-address';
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
