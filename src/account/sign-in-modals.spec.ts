import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpLocalPlatform } from '../api/store-actions/testing/set-up-local-platform';
import { ENVIRONMENT, libraryEnvironment } from '../core/config/environment';
import { setRedirect } from '../core/state/app-state/app-state.actions';
import { setAuthenticationPhone } from '../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { AccountService } from '../shared/account/account.service';
import { FakeOverlays, setUpOverlays } from '../shared/testing/fake-overlays';
import { openScreen, Screen } from '../shared/testing/open-screen';
import { accountRoutes } from './account.routes';
import { CustomCompleteProfileComponent } from './complete-profile/custom-complete-profile.component';
import { ProviderPage } from './provider-page.service';
import { SignInProgress } from './sign-in/sign-in-progress.service';
import { SignInModalComponent } from './sign-in/sign-in-modal.component';
import { ReturnUrl } from './sign-in/return-url.service';
import { SignInModals } from './sign-in-modals.service';

describe('signing in on top of a page', () => {
  const flows = setUpLocalPlatform();
  let overlays: FakeOverlays;
  /** The guest's actions in each modal, by its class. */
  let guest: Map<unknown, (screen: Screen) => Promise<void>>;

  beforeEach(() => {
    guest = new Map();
    overlays = setUpOverlays();
    overlays.isOpen.mockReturnValue(true);
    overlays.show.mockImplementation(async (modal, inputs) => {
      let close!: () => void;
      const closed = new Promise<void>((resolve) => (close = resolve));
      const screen = await openScreen(modal as typeof SignInModalComponent, { ...inputs, close });
      await guest.get(modal)?.(screen);
      await closed;
    });
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: 'menu', children: [] }])],
    });
  });

  const account = () => TestBed.inject(AccountService);

  async function enterCode(screen: Screen, button: string): Promise<void> {
    await vi.waitFor(() => expect(screen.text()).toContain('We sent a code to'));
    await screen.fill('Code', '123456');
    await screen.press(button);
  }

  it('returns false if the guest cancels', async () => {
    guest.set(SignInModalComponent, async (screen) => {
      await screen.fill('Phone', '2175550143');
      await screen.press('Continue');
      await vi.waitFor(() => expect(screen.text()).toContain('We sent a code to'));
      await screen.press('Cancel');
      expect(screen.text()).toContain("Let's Get Started");
      await screen.press('Cancel');
    });
    await expect(account().openGetStartedModal('group order')).resolves.toBe(false);
    expect(TestBed.inject(StoreHandle).getValue().localAppState.authPhone).toBeUndefined();
  });

  it('starts with the code if the phone number is known', async () => {
    guest.set(SignInModalComponent, (screen) => enterCode(screen, 'Log in'));
    const signedIn = account().initiateSignup('order confirmation', '+1 (217) 555-0143');
    await expect(signedIn).resolves.toBe(true);
    expect(flows.state.authentication?.firstname).toBe('Dana');
    await expect(account().openGetStartedModal('checkout')).resolves.toBe(true);
  });

  it('can be closed with one tap', async () => {
    guest.set(SignInModalComponent, (screen) => screen.press('Close modal'));
    await expect(account().initiateSignup('confirmation', '2175554711')).resolves.toBe(false);
  });

  it.each([
    { who: 'opened it', offers: false, told: ['The ink is out'] },
    { who: 'was only offered an account', offers: true, told: [] },
  ])('if the guest $who, shows the errors $told', async ({ offers, told }) => {
    flows.refuse('POST /profiles/login', 500, { message: 'The ink is out' });
    const open = offers
      ? account().offerSignup('confirmation', '2175550143', {})
      : account().initiateSignup('waitlist', '2175550143');
    await expect(open).resolves.toBe(false);
    expect(overlays.failureTexts).toEqual(told);
  });

  it('does not open if the guest has left the page', async () => {
    flows.delay('POST /profiles/login', 100);
    const signedIn = account().offerSignup('confirmation', '2175550143', {});
    await TestBed.inject(Router).navigateByUrl('/menu');
    await expect(signedIn).resolves.toBe(false);
  });

  it('opens the pages of Azure if the accounts are there', async () => {
    const azure = {
      azure: true,
      azureEndpoint: 'https://id.example/in?p=1',
      azureSignupEndpoint: 'https://id.example/up?p=1',
      azureLogoutEndpoint: 'https://id.example/out?p=1',
    };
    const pages: string[] = [];
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'account', children: accountRoutes }]),
        { provide: ENVIRONMENT, useValue: { ...libraryEnvironment, ...azure } },
        {
          provide: ProviderPage,
          useValue: { open: async (page: string) => void pages.push(page) },
        },
      ],
    });
    await expect(account().openGetStartedModal('group order')).resolves.toBe(false);
    await expect(account().initiateSignup('waitlist', '2175554711')).resolves.toBe(false);
    await account().signOut();
    expect(pages).toEqual([
      expect.stringMatching(/in\?p=1/),
      expect.stringMatching(/up\?p=1/),
      expect.stringMatching(/out\?p=1/),
    ]);
  });

  it('fills in known details for a new guest, and saves their restaurant and birthday', async () => {
    await flows.actions.setLocation(7001);
    guest.set(SignInModalComponent, async (screen) => {
      expect(screen.find<HTMLInputElement>('First Name')).toBeDefined();
      await screen.press('I have read');
      await screen.press('Continue');
      await enterCode(screen, 'Continue');
    });
    const store = TestBed.inject(StoreHandle);
    const event = () => store.getValue().localAppState.trackingEvent?.type;
    guest.set(CustomCompleteProfileComponent, async (screen) => {
      await screen.fill('Birthday', '02/29');
      await screen.press('Save & Continue');
      expect(screen.text()).toContain('40 Market St Ground Floor');
      flows.refuse('PUT /profiles', 500, { message: 'The ink is out' });
      expect(screen.find('Close')).toBeUndefined();
      await screen.press('Finish Signup');
      await vi.waitFor(() => expect(overlays.failureTexts).toEqual(['The ink is out']));
      expect(event()).toBeUndefined();
      expect(screen.find('Close')).toBeDefined();
      await screen.press('Finish Signup');
    });

    const known = { firstName: 'Ann', lastName: 'Otter', email: 'ann@example.com' };
    const location = flows.state.selectedLocation;
    await account().initiateSignup('waitlist', '2175554711', { ...known, location });

    expect(event()).toBe('PROFILE_COMPLETE');
    expect(flows.state.authentication).toMatchObject({
      firstname: 'Ann',
      birthday: '2000-02-29',
      favouriteLocationExtrefs: '101',
    });
  });

  it('still has the details from the order when it opens again after a reload', async () => {
    let email: string | undefined;
    guest.set(SignInModalComponent, async (screen) => {
      // The new page only knows what was saved.
      const reloaded = await openScreen(SignInModalComponent, { close: () => undefined });
      email = reloaded.element.querySelector<HTMLInputElement>('[type=email]')?.value;
      await screen.press('Close modal');
    });
    const known = { firstName: 'Ann', lastName: 'Otter', email: 'ann@example.com' };
    await account().offerSignup('order confirmation', '2175554711', known);
    expect(email).toBe('ann@example.com');
  });

  it.each([
    { where: 'on the same page', page: '/menu', isMobileApp: false, continues: true },
    { where: 'on another page', page: '/', isMobileApp: false, continues: false },
    { where: 'at home in the phone app', page: '/', isMobileApp: true, continues: true },
  ])('continues after a restart $where: $continues', async ({ page, isMobileApp, continues }) => {
    const environment = { ...libraryEnvironment, isMobileApp };
    TestBed.configureTestingModule({
      providers: [{ provide: ENVIRONMENT, useValue: environment }],
    });
    const store = TestBed.inject(StoreHandle);
    store.dispatch(setRedirect('/menu'));
    store.dispatch(setAuthenticationPhone('2175554711'));
    // The app starts and reads `redirect`.
    account();
    await TestBed.inject(Router).navigateByUrl(page);
    // The guest can open the next page before the sign-in continues.
    store.dispatch(setRedirect(page));

    account().resumeSignIn();

    expect(!!store.getValue().localAppState.authPhone).toBe(continues);
    if (continues) await vi.waitFor(() => expect(overlays.show).toHaveBeenCalledOnce());
  });

  it('skips optional questions at kiosks', async () => {
    const kiosk = { ...libraryEnvironment, isKiosk: true };
    TestBed.configureTestingModule({ providers: [{ provide: ENVIRONMENT, useValue: kiosk }] });
    TestBed.inject(SignInProgress).isNew.set(true);

    await TestBed.inject(SignInModals).completeProfile();

    expect(overlays.show).not.toHaveBeenCalled();
  });

  it.each([
    { redirect: '/order/my-bag', back: '/order/my-bag' },
    { redirect: '/location/null/menu?filter=vegan', back: '/location/null/menu?filter=vegan' },
    { redirect: undefined, back: '/' },
    { redirect: '/account/login', back: '/' },
    { redirect: '/oauth?code=1', back: '/' },
    { redirect: '//example.com/order', back: '/' },
    { redirect: 'https://example.com/order', back: '/' },
  ])('returns to $back if the saved page is $redirect', ({ redirect, back }) => {
    TestBed.inject(StoreHandle).dispatch(setRedirect(redirect));
    expect(TestBed.inject(ReturnUrl).url).toBe(back);
  });
});
