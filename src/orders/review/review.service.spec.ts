import { TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular/platform';
import { walkFlows } from '../../api/store-actions/testing/walk-flows';
import { MobileAppSettings } from '../../core/user/mobile-app-settings';
import { DeviceService } from '../../shared/device/device.service';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { FeedbackResponseType, ReviewService } from './review.service';

describe('the question how it was', () => {
  const flows = walkFlows();
  let isInstalled: boolean;
  let asked: number;
  let answer: FeedbackResponseType | undefined;
  let opened: string[];

  beforeEach(() => {
    isInstalled = true;
    asked = 0;
    opened = [];
    const overlays = { show: async () => (asked++, answer), ask: async () => true };
    const device = {
      openStorePage: () => opened.push('store'),
      launchBrowser: (address: string) => opened.push(address),
    };
    TestBed.configureTestingModule({
      providers: [
        {
          provide: Platform,
          useValue: { is: (name: string) => isInstalled && name === 'ios' },
        },
        { provide: OverlayService, useValue: overlays },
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
  ])('is due: $isDue with $settings', async ({ settings, where, isDue }) => {
    isInstalled = !where;
    know(settings);

    await ask();

    expect(asked).toBe(isDue ? 1 : 0);
  });

  it('rests after a good answer, and leads to the store where the system does not ask', async () => {
    know({ onboardingComplete: true });
    const before = flows.state.mobileAppSettings;
    answer = 'good';

    await ask();
    await ask();

    expect(asked).toBe(1);
    expect(opened).toEqual(['store']);
    expect(flows.state.mobileAppSettings).toMatchObject({ onboardingComplete: true });
    expect(before?.lastAppReview).toBeNull();
  });

  it('tells the brand of a bad answer, and where to say more', async () => {
    know({});
    answer = 'bad';

    expect(await flows.requestsOf(ask())).toEqual(['POST /reviews/notify']);

    expect(opened).toMatchObject([expect.stringMatching(/\/contact\/$/)]);
  });

  it('is never asked again if the guest says so', async () => {
    know({});
    answer = 'do_not_ask_again';
    await ask();
    await ask();

    expect(asked).toBe(1);
  });
});
