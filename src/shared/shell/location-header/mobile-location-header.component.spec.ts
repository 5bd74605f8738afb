import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { signInAs } from '../../../api/testing/set-up-api';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../../api/store-actions/testing/set-up-local-platform';
import { openScreen } from '../../testing/open-screen';
import { setBasket, setLocation } from '../../../core/state/app-state/app-state.actions';
import {
  setGroupOrder,
  setWaitlistDetails,
} from '../../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../../core/state/root-state';
import { aBasket, aGroupOrder } from '../../../core/testing/records';
import { dayjs } from '../../../core/time/dayjs';
import { User } from '../../../core/user/user';
import { UtilitiesService } from '../../platform/utilities.service';
import { MobileLocationHeaderComponent } from './mobile-location-header.component';

describe('the order details above the pages on phones', () => {
  const flows = setUpLocalPlatform();

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', children: [] }])],
    });
    await flows.actions.createBasket(7001);
    await TestBed.inject(Router).navigateByUrl('/location/market-street/menu');
  });

  const text = async () => (await openScreen(MobileLocationHeaderComponent)).text();
  const store = () => TestBed.inject(StoreHandle);

  it('show the time and place, with a button to change them', async () => {
    expect(await text()).toBe('ASAP Pickup from Market Street Change');

    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(3, 'hour'));
    expect(await text()).toBe('3/10 at 12:00 PM Pickup from Market Street Change');
  });

  it.each([
    { deliverymode: 'curbside', line: 'ASAP Curbside pickup from Market Street Change' },
    { deliverymode: 'drivethru', line: 'ASAP Drive-thru from Market Street Change' },
    { deliverymode: 'delivery', line: 'ASAP Delivery to 12 Tailor St, Quillhaven 60991 Change' },
    { deliverymode: 'dispatch', line: 'ASAP Delivery to 12 Tailor St, Quillhaven 60991 Change' },
  ] as const)('show the handoff for $deliverymode', async ({ deliverymode, line }) => {
    const deliveryaddress = { streetaddress: '12 Tailor St', city: 'Quillhaven', zipcode: '60991' };
    store().dispatch(setBasket(aBasket({ deliverymode, deliveryaddress })));

    expect(await text()).toBe(line);
  });

  it('show an empty bag outside the menu only after the guest chose a time', async () => {
    await TestBed.inject(Router).navigateByUrl('/home');
    expect(await text()).toBe('Market Street Change');

    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(3, 'hour'));
    const header = await openScreen(MobileLocationHeaderComponent);
    expect(header.text()).toBe('3/10 at 12:00 PM Pickup from Market Street Change');
    expect(header.find('Change, Edit Order Details')).toBeDefined();
  });

  it.each([
    { way: 'a canceled navigation', from: '/location/market-street/menu', to: '/kept' },
    { way: 'a redirect', from: '/home', to: '/short' },
  ])('show an empty bag on the menu after $way', async ({ from, to }) => {
    const router = TestBed.inject(Router);
    router.resetConfig([
      { path: 'kept', canActivate: [() => false], children: [] },
      { path: 'short', redirectTo: 'location/market-street/menu' },
      { path: '**', children: [] },
    ]);
    await router.navigateByUrl(from);
    const header = await openScreen(MobileLocationHeaderComponent);
    await router.navigateByUrl(to);
    await header.fixture.whenStable();

    expect(router.url).toBe('/location/market-street/menu');
    expect(header.text()).toBe('ASAP Pickup from Market Street Change');
  });

  it('name the restaurant when its menu opens without a bag', async () => {
    store().dispatch(setBasket());
    TestBed.inject(Router).resetConfig([{ path: '**', component: MobileLocationHeaderComponent }]);
    const page = await RouterTestingHarness.create('/location/market-street/menu');

    expect(page.routeNativeElement!.textContent).toContain('Menu for Market Street');
  });

  it.each([
    { problem: 'fails to load', status: 500 },
    { problem: 'no longer exists', status: 404 },
  ])('take no room if the favorite restaurant $problem', async ({ status }) => {
    store().dispatch(setLocation());
    store().dispatch(setBasket());
    flows.refuse('GET /stores/by-id-ref-or-slug/*', status);
    signInAs(new User({ favouriteLocationExtrefs: '103' }));

    const header = await openScreen(MobileLocationHeaderComponent);
    expect(header.element.childElementCount).toBe(0);
  });

  it("can't be changed by a participant of a group order", async () => {
    store().dispatch(setGroupOrder(aGroupOrder()));

    expect(await text()).toBe('ASAP Pickup from Market Street');
  });

  it.each([
    { status: 'WAITING', isUser: true, inApp: true, line: "You're 11th in line at Old Mill" },
    { status: 'WAITING', isUser: true, inApp: false, line: 'Your waitlist at Old Mill' },
    { status: 'WAITING', isUser: false, inApp: true, line: 'Your waitlist at Old Mill' },
    {
      status: 'NOTIFIED',
      isUser: false,
      inApp: true,
      line: 'ASAP Pickup from Market Street Change',
    },
  ] as const)(
    'show "$line" for a party ($status, signed in: $isUser, in the app: $inApp)',
    async ({ status, isUser, inApp, line }) => {
      vi.spyOn(TestBed.inject(UtilitiesService), 'canFollowParty').mockReturnValue(inApp);
      if (isUser) signInAs(new User({ email: 'dana@example.com' }));
      const party = { id: 'p-1', party_size: 2, name: 'Dana', phone: '2175550143' };
      const location = { name: 'Old Mill' };
      store().dispatch(setWaitlistDetails({ ...party, status, waitlist_position: 11, location }));

      expect(await text()).toBe(line);
    },
  );
});
