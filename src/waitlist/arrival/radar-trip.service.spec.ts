/*
 * Runs the trip service against a fake Radar plug-in, with the app's own store holding the party
 * and the active trip. The proxy records the names of the calls and fails, hangs or answers as
 * `calls` says, while `calls.listeners` lets a test send events as the phone would. The tests then
 * compare the recorded calls with the state that the service has saved.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { libraryEnvironment } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import type { ListedParty } from '../../core/waitlist/waitlist-party';
import { DeviceService } from '../../shared/device/device.service';
import { FakePhone } from '../../shared/device/testing/fake-phone';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { PartyActions } from '../party-actions';
import { WaitlistStatusChanges } from '../waitlist-status-changes';
import { RADAR } from './radar';
import { RadarTripService } from './radar-trip.service';

vi.mock('@capacitor/keyboard', () => ({ Keyboard: { addListener: async () => undefined } }));
vi.mock('@capacitor/app', () => ({ App: { getState: async () => ({ isActive: false }) } }));
/**
 * Hoisted, because Vitest moves `vi.mock` above the imports, where its factories can't rely on
 * ordinary constants of the module.
 */
const tray = vi.hoisted(() => ({
  notifications: [] as object[],
  tap: (_tapped: { notification?: object }) => {},
}));
vi.mock('@capacitor/local-notifications', () => ({
  LocalNotifications: {
    checkPermissions: async () => ({ display: 'granted' }),
    schedule: async (sent: { notifications: object[] }) => Object.assign(tray, sent),
    addListener: async (_event: string, tap: () => void) => Object.assign(tray, { tap }),
  },
}));

const calls = {
  made: [] as string[],
  fail: '',
  silent: '',
  status: 'SUCCESS',
  listeners: new Map<string, (event: object) => void>(),
};
const radar = new Proxy(
  {},
  {
    get: (_plugin, name: string) => async (option: string, listener: () => void) => {
      // Registrations return before the call is recorded, so `calls.made` lists just the other
      // calls. A later listener for the same event replaces the earlier one.
      if (name === 'addListener') return calls.listeners.set(option, listener);
      calls.made.push(name);
      if (name === calls.fail) throw new Error('No.');
      // Never settles, so the service's own timeout has to end the wait.
      if (name === calls.silent) await new Promise(() => undefined);
      return { status: calls.status };
    },
  },
);

const party: ListedParty = { id: 'pa-1', status: 'WAITING', party_size: 2 };

describe('RadarTripService', () => {
  let trips: RadarTripService;
  const state = () => TestBed.inject(StoreHandle).getValue().localAppState;

  beforeEach(() => {
    new FakePhone();
    TestBed.configureTestingModule({
      providers: [{ provide: RADAR, useValue: { plugin: radar } }],
    });
    libraryEnvironment.loggerLevels = 'none';
    Object.assign(calls, { made: [], fail: '', silent: '', status: 'SUCCESS' });
    // Saved first, because `startTrip` cancels the new trip if the store holds no party with that
    // id.
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(party);
    trips = TestBed.inject(RadarTripService);
  });

  it('starting a trip tracks the guest until they arrive', async () => {
    const arrived = vi.fn();
    trips.arrival.subscribe(arrived);
    await trips.start();
    await trips.startTrip(party);
    expect(state()).toMatchObject({
      activeTrip: { partyId: 'pa-1' },
      trackingEvent: { type: 'WAITLIST_CHECKIN_ENABLED' },
    });

    calls.made = [];
    calls.listeners.get('events')?.({ events: [{ type: 'user.arrived_at_trip_destination' }] });
    // Waits, because the event handler starts `completeTrip` without awaiting it.
    await vi.waitFor(() => expect(calls.made).toEqual(['completeTrip', 'stopTracking']));
    expect(arrived).toHaveBeenCalledOnce();
    // The arrival has already cleared the active trip, so this returns early and the count stays
    // at two.
    await trips.cancelTrip();
    expect(calls.made).toHaveLength(2);
  });

  it('a notification about the wrong restaurant opens the details of the party', async () => {
    const open = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    // Without a party, there is nothing to poll.
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(null);
    await TestBed.inject(WaitlistStatusChanges).start();
    calls.listeners.get('events')?.({
      events: [{ type: 'user.arrived_at_wrong_trip_destination' }],
    });
    await vi.waitFor(() => expect(tray.notifications).toHaveLength(1));
    tray.tap({ notification: tray.notifications[0] });
    expect(open).toHaveBeenCalledWith('/waitlist/info', expect.anything());
  });

  it.each([
    { what: 'starting the trip fails', fail: 'startTrip' },
    { what: 'Radar starts no trip', status: 'ERROR_PERMISSIONS' },
    { what: 'ending the trip fails', fail: 'completeTrip' },
  ])('tracking stops when $what', async ({ fail = '', status = 'SUCCESS' }) => {
    Object.assign(calls, { fail, status });
    await trips.startTrip(party);
    await trips.completeTrip();
    expect(calls.made.at(-1)).toBe('stopTracking');
    expect(state().activeTrip).toBeUndefined();
    // In the first two cases no trip starts, so the host must check in the party. In the last one
    // the trip had started, and failing to end it doesn't mark the party.
    expect(!!state().waitlistDetails?.checksInWithHost).toBe(fail !== 'completeTrip');
  });

  it('restarting the app restarts the trip, which is only reported once', async () => {
    await trips.startTrip(party);
    const report = vi.spyOn(TestBed.inject(LocalAppStateActions), 'setTrackingEvent');
    // Built by hand to act as a new run of the app: it reads `pa-1` from the saved trip as
    // `earlierPartyId`, cancels that trip in `start` and then skips the report for the same party.
    const restarted = TestBed.runInInjectionContext(() => new RadarTripService());
    await restarted.start();
    calls.made = [];
    await restarted.startTrip(party);
    expect(calls.made).toContain('startTrip');
    expect(report).not.toHaveBeenCalled();
  });

  it('a trip starts only once, and a timeout leaves the check-in to the host', async () => {
    vi.useFakeTimers();
    calls.silent = 'startTrip';
    void trips.startTrip(party);
    // Returns early, because the first call has set `startingFor` before its first `await`.
    void trips.startTrip(party);
    await vi.advanceTimersByTimeAsync(10_000);
    vi.useRealTimers();
    expect(calls.made.filter((call) => call === 'startTrip')).toHaveLength(1);
    expect(state().waitlistDetails?.checksInWithHost).toBe(true);
  });

  it('returning to the app tries a failed trip again, until the guest has arrived', async () => {
    vi.spyOn(TestBed.inject(DeviceService), 'hasLocationPermission').mockResolvedValue(true);
    const comeBack = () => TestBed.inject(PartyActions).checkInOnArrival();
    const checksInWithHost = () => !!state().waitlistDetails?.checksInWithHost;
    calls.fail = 'startTrip';
    await comeBack();
    await vi.waitFor(() => expect(checksInWithHost()).toBe(true));
    calls.fail = '';
    // Tried repeatedly, because the party is marked before the failed attempt has stopped
    // tracking. Until then `startingFor` still holds the id, and a new `startTrip` returns without
    // doing anything.
    await vi.waitFor(async () => {
      await comeBack();
      expect(checksInWithHost()).toBe(false);
    });
    expect(state().activeTrip).toMatchObject({ partyId: 'pa-1' });

    // Ends the trip first, or the active trip alone could explain why returning makes no calls.
    await trips.completeTrip();
    trips.requireHostCheckIn(party, { hasArrived: true });
    calls.made = [];
    await comeBack();
    expect(calls.made).toEqual([]);
    expect(checksInWithHost()).toBe(true);
  });

  it('leaving the waitlist while a trip starts cancels it', async () => {
    const started = trips.startTrip(party);
    // `startTrip` has run up to its first `await`, so the party disappears while the trip is
    // starting. The check after the plug-in's answer then finds no party and cancels.
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(null);
    await started;
    expect(calls.made.slice(-2)).toEqual(['cancelTrip', 'stopTracking']);
  });
});
