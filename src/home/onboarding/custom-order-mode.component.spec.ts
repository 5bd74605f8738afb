import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { openScreen } from '../../shared/testing/open-screen';
import { CustomOrderModeComponent } from './custom-order-mode.component';

describe('the first start of the phone app', () => {
  const flows = setUpLocalPlatform();

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
    await TestBed.inject(Router).navigateByUrl('/home/onboarding');
  });

  it('shows the live screens in order, and completes the onboarding when the guest leaves', async () => {
    const page = await openScreen(CustomOrderModeComponent);
    const pictures = () => [...page.element.querySelectorAll('img')].map(({ alt }) => alt);
    await vi.waitFor(() =>
      expect(pictures()).toEqual([
        'A stack of buttermilk pancakes',
        'An omelet on a plate',
        'A bowl of grains and greens',
        'A glass of orange juice',
        'A basket of biscuits',
      ]),
    );
    expect(page.text()).toContain('Good morning');

    await page.leave();
    expect(flows.state.mobileAppSettings?.onboardingComplete).toBe(true);
    await page.comeBack();
    expect(page.find('Start a new order')).toBeDefined();
  });

  it.each([
    { disableDelivery: false, way: 'Order as a Guest' },
    { disableDelivery: true, way: 'Start a new order' },
  ])('offers "$way" if the page is opened later', async ({ way, ...settings }) => {
    Object.assign(TestBed.inject(ENVIRONMENT), settings);
    await TestBed.inject(Router).navigateByUrl('/order/mode');
    const page = await openScreen(CustomOrderModeComponent);

    expect(page.find(way)).toBeDefined();
  });

  it('shows a default greeting if its content fails to load', async () => {
    flows.refuse('GET /content/type/*/isActive/true', 500);
    const page = await openScreen(CustomOrderModeComponent);

    await vi.waitFor(() => expect(page.text()).toContain('Brighten your day'));
    expect(page.find('Continue as Guest')).toBeDefined();
  });
});
