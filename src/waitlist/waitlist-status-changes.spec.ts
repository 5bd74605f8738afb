/*
 * Tests how the app reacts when the party changes on the platform, on arrival at the restaurant,
 * or when the guest returns to the app. A fake server supplies the platform's answers, two
 * subjects trigger arrival and resume, and fake timers move the polling along. Each test starts
 * with a signed-in guest, a waiting party and a running WaitlistStatusChanges, then changes the
 * answer or the held party and checks the state, the route, the overlays or the trips.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Platform } from '@ionic/angular/platform';
import { Subject } from 'rxjs';
import { setUpFakeApi, signInAs } from '../api/testing/set-up-api';
import type { FakeServer } from '../api/testing/fake-server';
import { libraryEnvironment } from '../core/config/environment';
import { StoreHandle } from '../core/state/root-state';
import { clock } from '../core/time/clock';
import { User } from '../core/user/user';
import type { WaitlistParty } from '../core/waitlist/waitlist-party';
import { DeviceService } from '../shared/device/device.service';
import { LocalNotificationService } from '../shared/notifications/local-notification.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { FakeOverlays, setUpOverlays } from '../shared/testing/fake-overlays';
import { openScreen } from '../shared/testing/open-screen';
import { RadarTripService } from './arrival/radar-trip.service';
import { PongGameComponent } from './game/pong-game.component';
import { PongGameState } from './game/pong-game-state';
import { PartyActions } from './party-actions';
import { WaitlistStatusChanges } from './waitlist-status-changes';
import { WaitlistService } from './waitlist.service';

// Vitest moves this call above the imports, so the plugin is already replaced when the services
// load it.
vi.mock('@capacitor/local-notifications', () => ({
  LocalNotifications: { addListener: async () => undefined },
}));

/**
 * Its place is 4 while the server answers with 3, which shows whether an answer has reached the
 * state.
 */
const party: WaitlistParty = {
  id: 'pa-1',
  status: 'WAITING',
  party_size: 2,
  waitlist_position: 4,
  firstName: 'Eva',
};
const call = '/olo-engage/guest/waitlist/pa-1';

describe('WaitlistStatusChanges', () => {
  let server: FakeServer;
  // Tests call next() on these to play an arrival or a return to the app.
  const arrival = new Subject<void>();
  const resume = new Subject<void>();
  const trips = {
    ...{ arrival, start: vi.fn(), completeTrip: vi.fn(), cancelTrip: vi.fn() },
    ...{ startTrip: vi.fn(), requireHostCheckIn: vi.fn() },
  };
  const hasLocationPermission = vi.fn(async () => true);
  const notifyInBackground = vi.fn(async (_notification: { message: string }) => undefined);
  // Wraps the other mock, so a custom notification is recorded by both.
  const sendCustomNotification = vi.fn(notifyInBackground);
  let show: FakeOverlays['show'];

  beforeEach(async () => {
    // Must come before start(), or polling would run on real timers that the tests can't advance.
    vi.useFakeTimers();
    // Clears the recorded calls but keeps the implementations, so location access stays allowed by
    // default.
    vi.clearAllMocks();
    trips.start.mockResolvedValue(undefined);
    server = setUpFakeApi();
    libraryEnvironment.isMobileApp = true;
    ({ show } = setUpOverlays());
    // Answers true to each platform name except "mobileweb", as in the installed app.
    const platform = { resume, is: (name: string) => name !== 'mobileweb' };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: Platform, useValue: platform },
        { provide: DeviceService, useValue: { hasLocationPermission } },
        { provide: RadarTripService, useValue: trips },
        {
          provide: LocalNotificationService,
          useValue: { notifyInBackground, sendCustomNotification },
        },
      ],
    });
    signInAs(new User({ firstName: 'Eva' }));
    // The answer and the party must be in place before start(), because a saved party is refreshed
    // at once.
    answer({});
    hold(party);
    void TestBed.inject(WaitlistStatusChanges).start();
  });
  afterEach(() => vi.useRealTimers());

  const state = () => TestBed.inject(StoreHandle).getValue().localAppState;
  const hold = (held: WaitlistParty | null) =>
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(held);
  // Replaces the answer for the party. The place comes separately from the party, as position.
  const answer = (changes: object) =>
    server.answer(`GET ${call}`, {
      party: { ...party, ...changes },
      position: { waitlist_position: 3 },
    });
  const hoursAgo = (hours: number) => new Date(clock.now() - hours * 3_600_000).toISOString();
  const yesterday = () => hoursAgo(24);
  // Moves time by 10.1 seconds, enough for one more poll. The async version also lets promises
  // settle between timers.
  const nextPoll = () => vi.advanceTimersByTimeAsync(10_100);

  it('a check-in by the host is shown once', async () => {
    answer({ status: 'CHECKED_IN' });
    await nextPoll();
    expect(state().waitlistDetails).toMatchObject({ status: 'CHECKED_IN', waitlist_position: 3 });
    expect(state().trackingEvent).toMatchObject({
      type: 'WAITLIST_CHECKED_IN',
      details: { checkin_mode: 'manual', location_mode: 'Location enabled' },
    });
    expect(trips.completeTrip).toHaveBeenCalledOnce();
    // The server repeats the same status, and the guest must not see the message again.
    await nextPoll();
    expect(show).toHaveBeenCalledOnce();
  });

  it('arriving checks in the party, or asks the guest to see the host if that fails', async () => {
    // First the check-in fails: the party must stay WAITING, and the guest is told to see the
    // host.
    server.answer(`PATCH ${call}`, { message: 'No.' }, 500);
    arrival.next();
    await vi.advanceTimersByTimeAsync(100);
    expect(state().waitlistDetails?.status).toBe('WAITING');
    expect(sendCustomNotification.mock.lastCall?.[0].message).toContain('check in with the host');

    // The user has logged out, which removed the phone number.
    const response = { ...party, phone: '+12175550143', status: 'CHECKED_IN' };
    server.answer(`PATCH ${call}`, { party: response });
    const report = vi.spyOn(TestBed.inject(LocalAppStateActions), 'setTrackingEvent');
    // Two arrivals in a row must lead to one check-in and one report.
    arrival.next();
    arrival.next();
    await vi.advanceTimersByTimeAsync(100);
    expect(state().waitlistDetails?.status).toBe('CHECKED_IN');
    expect(state().waitlistDetails?.phone).toBeUndefined();
    expect(report).toHaveBeenCalledOnce();
    expect(state().trackingEvent?.details).toMatchObject({ checkin_mode: 'auto' });
    expect(notifyInBackground.mock.lastCall?.[0].message).toContain('You’ve been checked in');

    // Without a party, an arrival must not send any request.
    hold(null);
    const sent = server.requests.length;
    arrival.next();
    await vi.advanceTimersByTimeAsync(100);
    expect(server.requests).toHaveLength(sent);
  });

  it('waiting starts a trip, also if the guest allows it later or is waiting again', async () => {
    // Advancing by 0 lets pending promises settle without reaching the next poll.
    await vi.advanceTimersByTimeAsync(0);
    expect(trips.startTrip).toHaveBeenCalledOnce();

    // Refuses access for one call only. The new party gets no trip until resuming asks again and
    // finds access allowed.
    hasLocationPermission.mockResolvedValueOnce(false);
    hold({ ...party, id: 'pa-2' });
    await vi.advanceTimersByTimeAsync(0);
    expect(trips.startTrip).toHaveBeenCalledOnce();
    resume.next();
    await vi.advanceTimersByTimeAsync(0);
    expect(trips.startTrip).toHaveBeenLastCalledWith(expect.objectContaining({ id: 'pa-2' }));

    // Resuming with a table that is ready must not start a trip, so the count stays at 2. Going
    // back to WAITING then starts the third.
    answer({ status: 'NOTIFIED' });
    hold({ ...party, status: 'NOTIFIED' });
    resume.next();
    await vi.advanceTimersByTimeAsync(0);
    expect(trips.startTrip).toHaveBeenCalledTimes(2);
    hold(party);
    await vi.advanceTimersByTimeAsync(0);
    expect(trips.startTrip).toHaveBeenCalledTimes(3);
  });

  it('a saved party is refreshed at once, and one that has left is not polled', async () => {
    answer({ status: 'CHECKED_IN' });
    await vi.advanceTimersByTimeAsync(0);
    expect(server.count(`GET ${call}`)).toBe(1);
    // The first request has been sent, but its answer hasn't changed the state yet.
    expect(state().waitlistDetails?.status).toBe('WAITING');
    // A party without an id has left. The answer to the earlier request must not bring the id
    // back, and the count of requests must stay at 1.
    hold({ ...party, id: undefined });
    await nextPoll();
    expect(state().waitlistDetails?.id).toBeUndefined();
    expect(server.count(`GET ${call}`)).toBe(1);
    expect(trips.cancelTrip).toHaveBeenCalledOnce();
  });

  it.each([
    {
      what: 'to the home page sees their place on the waitlist',
      changes: {},
      from: '/home',
      to: '/waitlist/info',
    },
    {
      what: 'after three hours on the waitlist still sees it',
      changes: { created_at: hoursAgo(3) },
      from: '/home',
      to: '/waitlist/info',
    },
    { what: 'to the menu stays there', changes: {}, from: '/menu', to: '/menu' },
    {
      what: 'after being seated stays there',
      changes: { status: 'SEATED' },
      from: '/home',
      to: '/home',
    },
    {
      what: 'a day later without a response stays there',
      changes: null,
      from: '/home',
      to: '/home',
    },
  ])('a guest who returns $what', async ({ changes, from, to }) => {
    const router = TestBed.inject(Router);
    await router.navigateByUrl(from);
    // A case without changes stands for a platform that fails. The party is then a day old, and
    // its age alone must keep the guest on the home page.
    if (changes) answer(changes);
    else {
      server.answer(`GET ${call}`, {}, 500);
      hold({ ...party, created_at: yesterday() });
    }
    resume.next();
    await vi.advanceTimersByTimeAsync(100);
    expect(router.url).toBe(to);
  });

  // The answers are set up inside functions because the server is only created before each test,
  // after this table has been built.
  it.each([
    { what: 'is still listed', play: () => answer({ created_at: yesterday() }) },
    { what: 'fails to load', play: () => server.answer(`GET ${call}`, {}, 500) },
    { what: 'loads slowly', play: () => server.leaveOpen(`GET ${call}`) },
  ])('a party from yesterday that $what is removed', async ({ play }) => {
    await TestBed.inject(Router).navigateByUrl('/waitlist/info');
    play();
    hold({ ...party, created_at: yesterday() });
    await nextPoll();
    await nextPoll();
    // The name is kept for joining again, while the missing id shows that the party is no longer
    // on the waitlist.
    expect(state().waitlistDetails).toMatchObject({ firstName: 'Eva' });
    expect(state().waitlistDetails?.id).toBeUndefined();
    expect(TestBed.inject(Router).url).toBe('/waitlist/form');
    expect(show).not.toHaveBeenCalled();
  });

  it('leaving shows no message about being removed', async () => {
    // The request to leave stays unanswered, so the next poll sees the deletion while the guest is
    // still leaving.
    server.leaveOpen(`DELETE ${call}`);
    void TestBed.inject(PartyActions).showCancelWaitlistModal();
    answer({ deleted_at: new Date(clock.now()).toISOString() });
    await nextPoll();
    expect(show).not.toHaveBeenCalled();
  });

  // "Not found" may mean that the party is already gone, so a second request decides. Leaving is
  // refused only if that request still finds the party.
  it.each([
    { then: 'finds the party', status: 200, isGone: false },
    { then: 'does not find the party', status: 404, isGone: true },
    { then: 'fails', status: 500, isGone: true },
  ])(
    'if leaving returns "not found" and a second request $then, the guest has left: $isGone',
    async ({ status, isGone }) => {
      server.answer(`DELETE ${call}`, {}, 404);
      // With status 200, the answer set before each test still applies and contains the party.
      if (status !== 200) server.answer(`GET ${call}`, {}, status);
      const leaving = TestBed.inject(WaitlistService).cancelWaitlist({ ...party, id: 'pa-1' });
      // Turns the outcome into true or false right away, so that a rejection is handled before the
      // timers advance.
      const isLet = leaving.then(
        () => true,
        () => false,
      );
      await vi.advanceTimersByTimeAsync(100);
      expect(await isLet).toBe(isGone);
    },
  );

  it.each<{ what: string; known: Partial<WaitlistParty>; messages: number }>([
    { what: 'whose table was ready', known: { status: 'NOTIFIED' }, messages: 0 },
    { what: 'that had checked in', known: { status: 'CHECKED_IN' }, messages: 0 },
    { what: 'that was waiting', known: {}, messages: 1 },
    // The check-in may have failed because the host had removed the party.
    { what: 'whose check-in failed', known: { hasArrived: true }, messages: 1 },
  ])(
    'if the platform no longer knows a party $what, messages about a removal: $messages',
    async ({ known, messages }) => {
      // Both flags mark earlier news as shown, so any overlay counted here is about the removal.
      // The spread comes last to let each case override the party.
      hold({ ...party, checkedInModalShown: true, tableReadyModalShown: true, ...known });
      server.answer(`GET ${call}`, {}, 404);
      await nextPoll();
      expect(state().waitlistDetails).toBeUndefined();
      expect(show).toHaveBeenCalledTimes(messages);
    },
  );

  it('news during a game waits until it ends', async () => {
    TestBed.inject(PongGameState).isRunning.set(true);
    answer({ status: 'NOTIFIED' });
    await nextPoll();
    expect(show).not.toHaveBeenCalled();
    // The score given here must reach the overlay, which shows it along with the news held back
    // during the game.
    await TestBed.inject(WaitlistStatusChanges).showNews(7);
    expect(show).toHaveBeenCalledWith(expect.anything(), { score: 7 }, expect.anything());
  });

  it('leaving a game early shows news that came during it, but only once', async () => {
    // The game screen is opened and left on real timers, so nothing has to be advanced by hand.
    vi.useRealTimers();
    const game = await openScreen(PongGameComponent);
    TestBed.inject(PongGameState).isRunning.set(true);
    hold({ ...party, status: 'CHECKED_IN' });
    expect(show).not.toHaveBeenCalled();
    await game.leave();
    expect(show).toHaveBeenCalledOnce();

    // The flag says that the guest has seen the message, so leaving the game a second time must
    // not show it again.
    hold({ ...party, status: 'CHECKED_IN', checkedInModalShown: true });
    await game.comeBack();
    await game.leave();
    expect(show).toHaveBeenCalledOnce();
  });

  it('being removed opens the form to join again, and being seated does not', async () => {
    const router = TestBed.inject(Router);
    // The guest answers the message about the removal by choosing to join again.
    show.mockResolvedValue('rejoin');
    answer({ deleted_at: new Date(clock.now()).toISOString() });
    await nextPoll();
    // Joining again keeps the name and the party size but not the id.
    expect(state().waitlistDetails).toMatchObject({ firstName: 'Eva', party_size: 2 });
    expect(state().waitlistDetails?.id).toBeUndefined();
    expect(router.url).toBe('/waitlist/form');

    // Leaves the form first, so that the last check can tell whether being seated opens it again.
    await router.navigateByUrl('/menu');
    hold(party);
    answer({ status: 'SEATED' });
    await nextPoll();
    // Unlike after a removal, no details are kept for joining again.
    expect(state().waitlistDetails).toBeUndefined();
    expect(router.url).toBe('/menu');
  });
});
