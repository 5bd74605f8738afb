/*
 * Checks how a change of handoff mode, address or time reaches the server and comes back into the
 * store. Tests create their own basket, except the one that shows what happens without a bag. They
 * count requests with requestsOf, drop a response with loseAnswer or reject a request with refuse,
 * and then look at the basket in the store or at the error.
 */
import { TestBed } from '@angular/core/testing';
import { DeliveryAddress } from '../../core/order/delivery-address';
import { dayjs } from '../../core/time/dayjs';
import { readFailure } from '../failure';
import { LocalSignOut } from '../identity/local-sign-out';
import { breakfast, setUpLocalPlatform } from './testing/set-up-local-platform';

describe('the handoff and time of a basket', () => {
  const flows = setUpLocalPlatform();
  const noon = dayjs(breakfast).utcOffset(-5).hour(12).minute(0);

  it('send a request only when something changes', async () => {
    await flows.actions.createBasket(7001, noon);
    const { basket } = flows.state;

    // None of these differs from the new basket: it is for pickup already, a call without time or
    // manual fire returns at once, and noon is the moment it was created with.
    for (const unchanged of [
      flows.actions.makePickup(),
      flows.actions.setTimeWanted(),
      flows.actions.setTimeWanted(noon),
    ]) {
      expect(await flows.requestsOf(unchanged)).toEqual([]);
    }
    expect(flows.state.basket).toBe(basket);

    await flows.actions.makeCurbside();
    await flows.actions.setAsap();
    expect(flows.state.basket).toMatchObject({ deliverymode: 'curbside', timemode: 'asap' });
  });

  it('show a message when there is no bag', async () => {
    const failure = await flows.actions.makeCurbside().catch((failure: unknown) => failure);
    expect(readFailure(failure).message).toBe('Your bag is empty.');
  });

  it('take a saved address with instructions, without changing the saved one', async () => {
    const home = new DeliveryAddress({
      id: 15,
      streetaddress: '12 Tailor St',
      city: 'Quillhaven',
      zipcode: '60991',
    });
    await flows.actions.createBasket(7001);
    await flows.actions.makeDispatch(home);
    expect(home.id).toBe(15);

    // The basket is in dispatch mode by now, so this sends the whole address through
    // setDispatchAddress.
    await flows.actions.setDeliveryInstructions(
      new DeliveryAddress({ ...home, specialinstructions: 'Ring twice' }),
    );
    expect(flows.state.basket).toMatchObject({
      deliverymode: 'dispatch',
      deliveryaddress: { streetaddress: '12 Tailor St', specialinstructions: 'Ring twice' },
    });
  });

  it("update the restaurant's time field, even if a response is lost", async () => {
    await flows.actions.createBasket('old-mill');
    const noted = () => flows.state.basket?.customfields?.find((f) => f.label === 'timewanted');

    await flows.actions.setTimeWanted(null, true);
    expect(flows.state.basket?.timemode).toBe('manualfire');
    expect(noted()?.value).toBeNull();

    // A time change has two steps: first the time, then the field that repeats it. The first must
    // count as done despite the lost response, or the field would keep its old value.
    flows.loseAnswer('PUT /timewanted');
    await flows.actions.setTimeWanted(noon);
    expect(noted()?.value).toBe('2026-03-10T12:00:00.000-05:00');

    // ASAP leaves no time to show, so the field is deleted. A null value counts as up to date
    // then.
    flows.loseAnswer('DELETE /timewanted');
    await flows.actions.setAsap();
    expect(noted()?.value).toBeNull();
  });

  it('sign the user out when the platform no longer knows them', async () => {
    const signOut = vi.fn();
    // Angular takes an override only until the test module is instantiated, so this comes before
    // the first action.
    TestBed.overrideProvider(LocalSignOut, { useValue: { signOut } });
    await flows.actions.createBasket(7001);
    flows.refuse('PUT /olo/baskets/*/deliverymode', 400, { num: 101, message: 'Who are you?' });

    await expect(flows.actions.makeCurbside()).rejects.toMatchObject({ message: 'Who are you?' });
    expect(signOut).toHaveBeenCalledOnce();
  });
});
