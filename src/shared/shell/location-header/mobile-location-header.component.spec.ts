import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { signInAs } from '../../../api/testing/set-up-api';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../../api/store-actions/testing/set-up-local-platform';
import { openScreen } from '../../testing/open-screen';
import type { GroupOrder } from '../../../core/group-order/group-order';
import { setBasket, setLocation } from '../../../core/state/app-state/app-state.actions';
import {
  setGroupOrder,
  setWaitlistDetails,
} from '../../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../../core/state/root-state';
import { aBasket } from '../../../core/testing/records';
import { dayjs } from '../../../core/time/dayjs';
import { User } from '../../../core/user/user';
import { UtilitiesService } from '../../platform/utilities.service';
import { MobileLocationHeaderComponent } from './mobile-location-header.component';

describe('the line above the pages of phones', () => {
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

  it('tells when and where, and lets the guest change it', async () => {
    expect(await text()).toBe('ASAP Pickup from Market Street Change');

    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(3, 'hour'));
    expect(await text()).toBe('3/10 at 12:00 PM Pickup from Market Street Change');
  });

  it.each([
    { deliverymode: 'curbside', line: 'ASAP Curbside pickup from Market Street Change' },
    { deliverymode: 'drivethru', line: 'ASAP Drive-thru from Market Street Change' },
    { deliverymode: 'delivery', line: 'ASAP Delivery to 12 Tailor St, Quillhaven 60991 Change' },
    { deliverymode: 'dispatch', line: 'ASAP Delivery to 12 Tailor St, Quillhaven 60991 Change' },
  ] as const)('names the way of $deliverymode', async ({ deliverymode, line }) => {
    const deliveryaddress = { streetaddress: '12 Tailor St', city: 'Quillhaven', zipcode: '60991' };
    store().dispatch(setBasket(aBasket({ deliverymode, deliveryaddress })));

    expect(await text()).toBe(line);
  });

  it('speaks of an empty bag on other pages once the guest has chosen a time', async () => {
    await TestBed.inject(Router).navigateByUrl('/home');
    expect(await text()).toBe('Market Street Change');

    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(3, 'hour'));
    const header = await openScreen(MobileLocationHeaderComponent);
    expect(header.text()).toBe('3/10 at 12:00 PM Pickup from Market Street Change');
    expect(header.find('Change, Edit Order Details')).toBeDefined();
  });

  it.each([
    { way: 'a step that a window has taken', from: '/location/market-street/menu', to: '/kept' },
    { way: 'a shorter address', from: '/home', to: '/short' },
  ])('speaks of an empty bag on the menu after $way', async ({ from, to }) => {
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

  it('names the menu that opens with it', async () => {
    store().dispatch(setBasket());
    TestBed.inject(Router).resetConfig([{ path: '**', component: MobileLocationHeaderComponent }]);
    const page = await RouterTestingHarness.create('/location/market-street/menu');

    expect(page.routeNativeElement!.textContent).toContain('Menu for Market Street');
  });

  it('does without a favorite restaurant that cannot be loaded', async () => {
    store().dispatch(setLocation());
    store().dispatch(setBasket());
    flows.refuse('GET /stores/by-id-ref-or-slug/*', 500);
    signInAs(new User({ favouriteLocationExtrefs: '103' }));

    expect(await text()).toBe('');
  });

  it('leaves the time of a group order to its host', async () => {
    store().dispatch(setGroupOrder({ participants: [] } as unknown as GroupOrder));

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
    'tells who waits ($status, user: $isUser, in the app: $inApp) "$line"',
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
