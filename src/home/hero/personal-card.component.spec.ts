import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { setUpFakeApi, signInAs } from '../../api/testing/set-up-api';
import { LastSessionOrder } from '../../core/order/last-session-order';
import { Order } from '../../core/order/order';
import { PaymentData } from '../../core/payment/payment-data';
import {
  recent,
  setBasket,
  setLastSessionOrder,
  setReopenedOrder,
} from '../../core/state/app-state/app-state.actions';
import { setWaitlistDetails } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket, aLine, aRestaurant } from '../../core/testing/records';
import { clock } from '../../core/time/clock';
import { User } from '../../core/user/user';
import type { WaitlistParty } from '../../core/waitlist/waitlist-party';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { openScreen } from '../../shared/testing/open-screen';
import { PersonalCardComponent } from './personal-card.component';

describe('the first card of the home page', () => {
  beforeEach(() => {
    setUpFakeApi();
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
  });
  afterEach(() => clock.reset());

  const ready = Date.parse('2026-07-04T14:05:00Z');
  const store = () => TestBed.inject(StoreHandle);
  const text = async () => (await openScreen(PersonalCardComponent)).text();
  const anOrder = (data: object = {}) =>
    new Order({
      id: 'or-1',
      status: 'In Progress',
      deliverymode: 'pickup',
      timemode: 'asap',
      readytime: '20260704 09:05',
      vendorname: 'Market Street',
      deliveryaddress: { streetaddress: '12 Tailor St' },
      restaurant: aRestaurant(),
      ...data,
    } as never);

  it.each([
    { hour: 0, minute: 0, greeting: 'Good Morning!' },
    { hour: 11, minute: 59, greeting: 'Good Morning!' },
    { hour: 12, minute: 0, greeting: 'Good Afternoon!' },
    { hour: 16, minute: 59, greeting: 'Good Afternoon!' },
    { hour: 17, minute: 0, greeting: 'Good Evening!' },
  ])('at $hour:$minute shows "$greeting"', async ({ hour, minute, greeting }) => {
    clock.set(new Date(2026, 2, 10, hour, minute).getTime());
    expect(await text()).toContain(greeting);
  });

  it.each([
    { data: {}, says: 'PICKUP order! 9:05 AM Market Street' },
    { data: { deliverymode: 'curbside' }, says: 'CURBSIDE order! 9:05 AM Market Street' },
    { data: { deliverymode: 'dispatch' }, says: 'DELIVERY order! 9:05 AM 12 Tailor St' },
    {
      data: { status: 'Scheduled', timemode: 'advance' },
      says: 'PICKUP order! 07/04, 9:05 AM Market Street',
    },
  ])('shows the current order: $says', async ({ data, says }) => {
    clock.set(ready);
    signInAs(new User({ firstname: 'Dana' }));
    store().dispatch(setBasket(aBasket()));
    store().dispatch(recent([anOrder({ id: 'or-0', status: 'Completed' }), anOrder(data)]));

    const card = await text();

    expect(card.toLowerCase()).toContain(`hey dana, we’re working on your ${says}`.toLowerCase());
  });

  it.each([
    { browser: 'a phone', isPhone: true, target: '_self' },
    { browser: 'a computer', isPhone: false, target: '_blank' },
  ])('opens the app stores in $target on $browser', async ({ isPhone, target }) => {
    const utilities = TestBed.inject(UtilitiesService);
    vi.spyOn(utilities, 'isMobileWebPlatform').mockReturnValue(isPhone);
    const party = { id: 'pa-1', status: 'WAITING' } as WaitlistParty;
    store().dispatch(setWaitlistDetails(party));

    const { element } = await openScreen(PersonalCardComponent);
    const stores = [...element.querySelectorAll<HTMLAnchorElement>('.stores a')];
    expect(stores.map((store) => store.target)).toEqual([target, target]);
  });

  it.each([
    { place: 3, shows: true },
    { place: 0, shows: false },
  ])('shows the place in line if it is known: $place', async ({ place, shows }) => {
    vi.spyOn(TestBed.inject(UtilitiesService), 'canFollowParty').mockReturnValue(true);
    signInAs(new User({ firstname: 'Dana' }));
    const party = { id: 'pa-1', status: 'WAITING', party_size: 2 } as const;
    store().dispatch(setWaitlistDetails({ ...party, waitlist_position: place }));
    expect((await text()).includes('place in line')).toBe(shows);
  });

  it('shows a signed-out guest their own order, but none of a previous user', async () => {
    clock.set(ready);
    store().dispatch(recent([anOrder()]));
    store().dispatch(setBasket(aBasket()));
    expect(await text()).toContain('Ready to checkout?');

    store().dispatch(setLastSessionOrder(new LastSessionOrder({ orderResponse: anOrder() })));
    const card = await openScreen(PersonalCardComponent);
    expect(card.find<HTMLAnchorElement>('View Order')?.pathname).toBe('/order/confirmation');
  });

  it("hides a guest's order only while another person is signed in", async () => {
    clock.set(ready);
    const paymentData = new PaymentData({ emailaddress: 'eva@example.com' });
    const order = new LastSessionOrder({ orderResponse: anOrder(), paymentData });
    store().dispatch(setLastSessionOrder(order));
    signInAs(new User({ userId: 'us-2', phone: '2175550188', email: 'ben@example.com' }));
    expect(await text()).not.toContain('working on');
    signInAs();
    expect(await text()).toContain('working on');
  });

  it('ignores a bag with only utensils', async () => {
    store().dispatch(setBasket(aBasket({ products: [aLine({ name: 'Utensils' })] })));
    expect(await text()).not.toContain('Ready to checkout?');
  });

  it('says that a modified order must be placed again', async () => {
    store().dispatch(setBasket(aBasket()));
    store().dispatch(setReopenedOrder(true));
    expect(await text()).toContain('Please place it again.');
  });

  it('ignores an order that should have been ready last week', async () => {
    clock.set(ready + 7 * 24 * 3_600_000);
    store().dispatch(setLastSessionOrder(new LastSessionOrder({ orderResponse: anOrder() })));
    expect(await text()).not.toContain('working on');
  });
});
