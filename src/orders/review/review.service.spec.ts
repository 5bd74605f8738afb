import { TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular/platform';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { MobileAppSettings } from '../../core/user/mobile-app-settings';
import { DeviceService } from '../../shared/device/device.service';
import { setUpOverlays } from '../../shared/testing/fake-overlays';
import { FeedbackResponseType, ReviewService } from './review.service';

const phone = vi.hoisted(() => ({
  pause: (): void => undefined,
  review: async (): Promise<void> => undefined,
}));
vi.mock('@capacitor/app', () => ({
  App: {
    addListener: async (_event: string, listener: () => void) => {
      phone.pause = listener;
      return { remove: async () => undefined };
    },
  },
}));
vi.mock('@capacitor-community/in-app-review', () => ({
  InAppReview: { requestReview: () => phone.review() },
}));

describe('the review prompt', () => {
  const flows = setUpLocalPlatform();
  let isInstalled: boolean;
  let system: 'ios' | 'android';
  let asked: number;
  let answer: FeedbackResponseType | undefined;
  let opened: string[];

  beforeEach(() => {
    isInstalled = true;
    system = 'ios';
    asked = 0;
    opened = [];
    setUpOverlays().show.mockImplementation(async () => (asked++, answer));
    const device = {
      openStorePage: () => opened.push('store'),
      launchBrowser: (address: string) => opened.push(address),
    };
    TestBed.configureTestingModule({
      providers: [
        {
          provide: Platform,
          useValue: { is: (name: string) => isInstalled && name === system },
        },
        { provide: DeviceService, useValue: device },
      ],
    });
  });

  const ask = () => TestBed.inject(ReviewService).initReviewProcess();
  const know = (settings: Partial<MobileAppSettings>) =>
    flows.actions.setMobileAppSettings(new MobileAppSettings(settings));

  it.each([
    { settings: {}, isDue: true },
    { settings: { lastAppReview: '2025-12-10T13:59:00.000Z' }, isDue: true },
    { settings: { lastAppReview: '2025-12-11T14:00:00.000Z' }, isDue: false },
    { settings: { saidDoNotAskAboutReview: true }, isDue: false },
    { settings: {}, where: 'a browser', isDue: false },
  ])('is shown: $isDue, with $settings', async ({ settings, where, isDue }) => {
    isInstalled = !where;
    know(settings);

    await ask();

    expect(asked).toBe(isDue ? 1 : 0);
  });

  it.each([
    { on: 'ios', what: 'shows its own prompt', review: async () => undefined, opens: [] },
    { on: 'ios', what: 'fails', review: () => Promise.reject(new Error('No.')), opens: ['store'] },
    { on: 'android', what: 'shows its own prompt', review: async () => phone.pause(), opens: [] },
    { on: 'android', what: 'shows nothing', review: async () => undefined, opens: ['store'] },
  ] as const)('after a good rating, is not repeated; if $on $what, opens $opens', async (by) => {
    Object.assign(TestBed.inject(ENVIRONMENT), { isMobileApp: true });
    system = by.on;
    phone.review = by.review;
    know({ onboardingComplete: true });
    const before = flows.state.mobileAppSettings;
    answer = 'good';

    await ask();
    await ask();

    expect(asked).toBe(1);
    expect(opened).toEqual(by.opens);
    expect(flows.state.mobileAppSettings).toMatchObject({ onboardingComplete: true });
    expect(before?.lastAppReview).toBeNull();
  });

  it('a bad rating is reported to the brand and opens the contact page', async () => {
    know({});
    answer = 'bad';

    expect(await flows.requestsOf(ask())).toEqual(['POST /reviews/notify']);

    expect(opened).toMatchObject([expect.stringMatching(/\/contact\/$/)]);
  });

  it('if the guest declines for good, never appears again', async () => {
    know({});
    answer = 'do_not_ask_again';
    await ask();
    await ask();

    expect(asked).toBe(1);
  });
});
