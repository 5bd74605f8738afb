/*
 * Tests the device service against fake plug-ins that share one state object, `plugins`, and a
 * `FakePhone` that plays the guest and the system. A test sets the state, calls the service, then
 * answers its question or emits `pause` or `resume`. The state isn't reset between tests, so a
 * test has to set the fields it depends on. The last test needs no service and checks how versions
 * are compared.
 */
import { TestBed } from '@angular/core/testing';
import { compareVersions } from '../../core/device/compare-versions';
import { DeviceService } from './device.service';
import { FakePhone } from './testing/fake-phone';

/**
 * Vitest moves `vi.mock` calls above the imports, so the state that their factories use has to be
 * created just as early.
 */
const plugins = vi.hoisted(() => ({
  location: '',
  coarseLocation: '',
  openSettings: vi.fn(async () => ({ status: true })),
  brightness: 0.4,
  keyboardShows: [] as (() => void)[],
}));
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: {
    // Returns the shared object itself, so a check sees the permissions that the test set last.
    checkPermissions: async () => plugins,
    // A request is granted whatever the state, so a refusal in these tests can't come from the
    // request.
    requestPermissions: async () => ({ location: 'granted' }),
  },
}));
vi.mock('capacitor-native-settings', () => ({
  AndroidSettings: { Location: 'location', ApplicationDetails: 'application_details' },
  IOSSettings: { App: 'app' },
  NativeSettings: { open: plugins.openSettings },
}));
vi.mock('@capacitor/keyboard', () => ({
  Keyboard: {
    // Keeps the listener, so that a test can call it as if the keyboard had appeared.
    addListener: async (_event: string, listener: () => void) =>
      void plugins.keyboardShows.push(listener),
    hide: async () => undefined,
  },
}));
vi.mock('@capacitor-community/screen-brightness', () => ({
  ScreenBrightness: {
    getBrightness: async () => ({ brightness: plugins.brightness }),
    // Writes to the field that `getBrightness` reads, so a test sees what the service has set.
    setBrightness: async ({ brightness }: { brightness: number }) =>
      void (plugins.brightness = brightness),
  },
}));

describe('the device service', () => {
  let phone: FakePhone;
  // A function, so that the service is created on the first call, after the test has prepared the
  // phone and the state.
  const device = () => TestBed.inject(DeviceService);

  beforeEach(() => (phone = new FakePhone()));
  afterEach(() => vi.restoreAllMocks());

  it.each([
    { permission: 'granted', silent: true, asked: true },
    { permission: 'prompt', silent: false, asked: true },
    { permission: 'denied', silent: false, asked: false },
  ])(
    'checks and requests a location permission that is $permission',
    async ({ permission, silent, asked }) => {
      plugins.location = permission;
      expect(await device().hasLocationPermission()).toBe(silent);
      expect(await device().requestLocationPermission()).toBe(asked);
    },
  );

  it('accepts an approximate location only if that is enough', async () => {
    // The exact location is denied and the approximate one granted, so the result depends only on
    // which of the two the caller asks for.
    Object.assign(plugins, { location: 'denied', coarseLocation: 'granted' });
    expect(await device().requestLocationPermission(false, 'coarseLocation')).toBe(true);
    expect(await device().requestLocationPermission()).toBe(false);
  });

  it('offers the settings if the permission was denied, and checks it again afterward', async () => {
    plugins.location = 'denied';

    // Not awaited yet, because the promise stays pending until the guest has answered.
    const refused = device().requestLocationPermission(true);
    const question = await phone.answer(false);
    expect(question.title).toBe('Open In Settings?');
    expect(await refused).toBe(false);

    const allowed = device().requestLocationPermission(true);
    await phone.answer(true, question);
    await vi.waitFor(() => expect(plugins.openSettings).toHaveBeenCalledOnce());
    // The permission has to change before `resume` emits, because the service checks it when the
    // guest returns from the settings.
    plugins.location = 'granted';
    phone.resume.next();
    expect(await allowed).toBe(true);
  });

  it.each([
    { system: 'ios', element: 'input', scrolled: true },
    { system: 'android', element: 'input', scrolled: false },
    { system: 'android', element: 'iframe', scrolled: true },
  ] as const)('scrolls an $element above the keyboard of $system: $scrolled', async (of) => {
    // Discards what `beforeEach` prepared, so that a phone with the system of this case can take
    // its place.
    TestBed.resetTestingModule();
    phone = new FakePhone(of.system);
    vi.stubGlobal('matchMedia', () => ({ matches: true }));
    const field = document.body.appendChild(document.createElement(of.element));
    field.scrollIntoView = vi.fn();
    field.focus();
    // Drops the listeners of services from earlier cases, so that the one awaited below belongs to
    // this service.
    plugins.keyboardShows = [];
    device();
    await vi.waitFor(() => expect(plugins.keyboardShows).toHaveLength(1));

    // Starts only after the listener is registered, because the wait above needs real time. From
    // here on, a delay in the listener ends at once.
    vi.useFakeTimers();
    plugins.keyboardShows[0]!();
    vi.runAllTimers();
    vi.useRealTimers();

    // `Number` turns true into one expected call and false into none.
    expect(field.scrollIntoView).toHaveBeenCalledTimes(Number(of.scrolled));
    field.remove();
    vi.unstubAllGlobals();
  });

  it('leaving the app restores the brightness; returning asks for a required update', async () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    await device().subscribeToPause();
    // The brightness was 0.4 at the time of subscribing. Leaving the app has to bring that value
    // back from 1.
    plugins.brightness = 1;
    phone.pause.next();
    await vi.waitFor(() => expect(plugins.brightness).toBe(0.4));

    device().updateRequired = true;
    phone.resume.next();
    const first = await phone.answer(true);
    expect(first.title).toBe('App Update Required');
    await vi.waitFor(() => expect(open).toHaveBeenCalledOnce());
    // `updateRequired` is still true, so returning without the update asks the same question
    // again.
    phone.resume.next();
    await phone.answer(true, first);
  });

  it("doesn't open a URL that could run code", () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    device().launchBrowser('javascript:alert(1)');
    expect(open).not.toHaveBeenCalled();
    // A `tel:` link passes and opens in the same window, which shows that the scheme decides and
    // not everything is refused.
    device().launchBrowser('tel:5552345678');
    expect(open).toHaveBeenCalledWith('tel:5552345678', '_self');
  });

  // Parts are compared as numbers, so 1.2.10 is below 1.10, because 2 is less than 10. Missing
  // parts count as zero, which makes 2 equal to 2.0.0, and a suffix such as `-beta` doesn't count.
  it.each([
    ['1.2.10', '1.10', -1],
    ['2', '2.0.0', 0],
    ['10.0', '9.9.9', 1],
    ['3.1-beta', '3.1', 0],
  ])('compares version %s with %s', (left, right, order) => {
    // Only the sign matters to callers of a comparison, so its size is left open.
    expect(Math.sign(compareVersions(left, right))).toBe(order);
  });
});
