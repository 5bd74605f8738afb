import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { stringify } from 'flatted';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { BasketProduct } from '../../core/basket/basket-product';
import { libraryEnvironment } from '../../core/config/environment';
import { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { AccountService } from '../../shared/account/account.service';
import { startProviderSignIn } from '../../shared/account/provider-start';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { ToastService } from '../../shared/toasts/toast.service';
import { PhoneSignIn } from './phone-sign-in.service';
import { type ProviderResponse, ProviderPage } from '../provider-page.service';
import { ProviderSignIn } from './provider-sign-in.service';
import { SignInProgress } from './sign-in-progress.service';
import { SignInStepsComponent } from './steps/sign-in-steps.component';

const [dana, sam, nobody] = ['(217) 555-0143', '(217) 555-0188', '(217) 555-4711'];
const login = 'POST /profiles/login';

describe('signing in', () => {
  const flows = setUpLocalPlatform();
  let overlays: FakeOverlays;
  const providerPages: string[] = [];

  beforeEach(async () => {
    providerPages.length = 0;
    overlays = setUpOverlays();
    const providerPage = { open: async (address: string) => void providerPages.push(address) };
    TestBed.configureTestingModule({
      imports: [SignInStepsComponent],
      providers: [provideRouter([]), { provide: ProviderPage, useValue: providerPage }],
    });
    // The component has deferred parts.
    await TestBed.compileComponents();
  });

  const open = () => openScreen(SignInStepsComponent);
  const state = () => TestBed.inject(SignInProgress).state();
  const local = () => TestBed.inject(StoreHandle).getValue().localAppState;
  const toasts = () =>
    TestBed.inject(ToastService)
      .toasts()
      .map(({ message }) => message);

  async function reachCode(phone: string) {
    const screen = await open();
    await screen.fill('Phone', phone);
    await screen.press('Continue');
    await vi.waitFor(() => expect(screen.text()).toContain(`We sent a code to ${phone}.`));
    return screen;
  }

  async function reachDetails() {
    const screen = await open();
    await screen.fill('Phone', nobody);
    await screen.press('Continue');
    await vi.waitFor(() => expect(screen.text()).toContain('Sign Up'));
    return screen;
  }

  async function signIn(phone: string): Promise<void> {
    const screen = await reachCode(phone);
    await screen.fill('Code', '123 4567');
    await screen.press('Log in');
    await vi.waitFor(() => expect(state()).toBe('signed-in'));
  }

  async function fillBag(): Promise<void> {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 1, choices: [] });
    await flows.actions.addToBasket([bacon], new Restaurant({ id: 7001 }));
  }

  it('takes two fields and two buttons, and keeps the bag', async () => {
    await fillBag();
    const { id } = flows.state.basket!;
    await signIn(dana);

    expect(flows.state.authentication?.firstname).toBe('Dana');
    expect(flows.state.basket).toMatchObject({ id, products: [{ name: 'Bacon' }] });
    expect(local()).toMatchObject({ authPhone: undefined, authRequestId: undefined });
  });

  it('after a sign-out keeps the bag, but no data of the previous user', async () => {
    await signIn(dana);
    await fillBag();
    await flows.actions.getUserAddresses();
    const { id } = flows.state.basket!;
    const party = { id: 'pa-1', name: 'Dana Reyes', party_size: 2 };
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(party);
    const requests = await flows.requestsOf(TestBed.inject(AccountService).handleOnLogout());

    expect(requests).toContain('DELETE /profiles/logout');
    expect(flows.state.basket).toMatchObject({ products: [{ name: 'Bacon' }] });
    expect(flows.state.basket?.id).not.toBe(id);
    expect(local().waitlistDetails).toMatchObject({ id: 'pa-1', party_size: 2 });
    await flows.actions.addToBasket([{ productid: 70011101, quantity: 1 }]);
    await signIn(sam);
    expect(flows.state.authentication?.firstname).toBe('Sam');
    expect(flows.state.basket).toMatchObject({
      products: [{ name: 'Bacon' }, { name: 'Buttermilk Stack' }],
    });
    const kept = stringify([flows.state, local()]);
    expect(/dana|reyes|12 tailor|5550143/i.exec(kept)).toBeNull();
  });

  it('shows a new guest what to correct, and saves what they agreed to', async () => {
    const screen = await reachDetails();
    await screen.fill('First Name', '<Ann>');
    await screen.fill('Last Name', "O'Hara");
    await screen.fill('Email', 'TAKEN@example.com');
    await screen.press('I have read');
    expect(screen.text()).toContain("Please don't use symbols");
    await screen.fill('First Name', 'Ann');
    await screen.press('Continue');
    await vi.waitFor(() => expect(screen.text()).toContain('This email is in use.'));

    await screen.fill('Email', 'Ann@Example.museum ');
    await screen.press('Continue');
    await vi.waitFor(() => expect(screen.text()).toContain(`We sent a code to ${nobody}.`));
    await screen.fill('Code', '123456');
    await screen.press('Continue');

    await vi.waitFor(() => expect(state()).toBe('signed-in'));
    expect(flows.state.authentication).toMatchObject({
      firstName: 'Ann',
      email: 'Ann@Example.museum',
      termsAndConditions: true,
      emailOptIn: false,
    });
    expect(TestBed.inject(SignInProgress).isNew()).toBe(true);
  });

  it('confirms a new code only if it was sent', async () => {
    const screen = await reachCode(dana);
    flows.refuse(login, 500, { message: 'No texts today' });
    await screen.press('Send another code');
    await vi.waitFor(() => expect(screen.text()).toContain('No texts today'));
    expect(toasts()).toEqual([]);

    await screen.press('Send another code');
    await vi.waitFor(() => expect(toasts()).toEqual(['Code sent']));
    expect(screen.find('Send another code')?.disabled).toBe(true);
    expect(screen.text()).toContain('00:30');

    flows.setTime(breakfast + 31_000);
    await screen.fill('Code', '999999');
    await screen.press('Log in');
    await vi.waitFor(() => expect(screen.text()).toContain('Please enter a valid code'));
    expect(document.activeElement?.id).toBe('code');
    const another = () => screen.find('Send another code')?.disabled;
    await vi.waitFor(() => expect(another()).toBe(false), { timeout: 3000 });
  });

  it.each([
    { what: 'the request failed', status: 503 },
    { what: 'the response had no token', status: 200 },
  ])('can submit the same code again if $what', async ({ status }) => {
    const screen = await reachCode(dana);
    flows.refuse(login, status);
    await screen.fill('Code', '123456');
    await screen.press('Log in');
    await vi.waitFor(() => expect(screen.text()).toContain('An unknown error occurred.'));
    await screen.press('Log in');
    await vi.waitFor(() => expect(state()).toBe('signed-in'));
  });

  it('sends a new code if the response to the last one was lost', async () => {
    const screen = await reachCode(dana);
    flows.loseAnswer(login);
    await screen.fill('Code', '123456');
    await screen.press('Log in');
    await vi.waitFor(() => expect(screen.text()).toContain('connect'));
    await screen.press('Log in');
    await vi.waitFor(() => expect(toasts()).toEqual(['Code sent']));
    await screen.fill('Code', '123456');
    await screen.press('Log in');
    await vi.waitFor(() => expect(state()).toBe('signed-in'));
  });

  it('signs a new guest in if only the sign-up’s response was lost', async () => {
    const screen = await reachDetails();
    await screen.fill('First Name', 'Ann');
    await screen.fill('Last Name', 'Lee');
    await screen.fill('Email', 'ann@example.com');
    await screen.press('I have read');
    await screen.press('Continue');
    await vi.waitFor(() => expect(screen.text()).toContain(`We sent a code to ${nobody}.`));
    flows.loseAnswer('POST /profiles');
    await screen.fill('Code', '123456');
    await screen.press('Continue');
    await vi.waitFor(() => expect(screen.find('Continue')?.disabled).toBe(false));

    await screen.press('Send another code');
    await vi.waitFor(() => expect(toasts()).toEqual(['Code sent']));
    await screen.fill('Code', '123456');
    await screen.press('Log in');
    await vi.waitFor(() => expect(state()).toBe('signed-in'));
  });

  it('asks for another e-mail address if it was taken in the meantime', async () => {
    const screen = await reachDetails();
    await screen.fill('First Name', 'Ann');
    await screen.fill('Last Name', 'Lee');
    await screen.fill('Email', 'ann@example.com');
    await screen.press('I have read');
    await screen.press('Continue');
    await vi.waitFor(() => expect(screen.text()).toContain(`We sent a code to ${nobody}.`));
    flows.refuse('POST /profiles', 409);
    await screen.fill('Code', '123456');
    await screen.press('Continue');

    await vi.waitFor(() => expect(screen.text()).toContain('This email is in use.'));
    const name = screen.find<HTMLLabelElement>('First Name')?.control;
    expect(name).toMatchObject({ value: 'Ann' });
    await screen.fill('Email', 'lee@example.com');
    await screen.press('Continue');
    await screen.fill('Code', '123456');
    await screen.press('Continue');
    await vi.waitFor(() => expect(state()).toBe('signed-in'));
  });

  it('sends one request for two taps, and ignores the response once the guest has left', async () => {
    const screen = await open();
    await screen.fill('Phone', dana);
    const asked = vi.spyOn(TestBed.inject(PhoneSignIn), 'tryLogin');
    const button = screen.find('Continue')!;
    const tapTwiceAndLeave = async () => {
      button.click();
      button.click();
      TestBed.inject(SignInProgress).reset();
      await Promise.all(asked.mock.results.map(({ value }) => value));
    };
    const requests = await flows.requestsOf(tapTwiceAndLeave());
    await screen.fixture.whenStable();

    expect(requests).toEqual([login]);
    expect(state()).toBe('nothing');
    expect(screen.find('Continue')?.disabled).toBe(false);
  });

  it('shows errors in the first step', async () => {
    const screen = await open();
    await screen.fill('Phone', dana);
    flows.refuse(login, 503, { message: 'Back at noon' });
    await screen.press('Continue');
    await vi.waitFor(() => expect(overlays.failureTexts).toEqual(['Back at noon']));

    flows.refuse('POST /profiles/sso', 500, { message: 'Google is away' });
    await screen.press('Continue with Google');
    await vi.waitFor(() =>
      expect(overlays.failureTexts).toEqual(['Back at noon', 'Google is away']),
    );
    await screen.press('Continue');
    await vi.waitFor(() => expect(state()).toBe('code-sent'));
  });

  /** Returns the response of the fake Apple or Google page for a person. */
  async function chooseAtProvider(person: string): Promise<ProviderResponse> {
    const text = await (await fetch(providerPages[0]!)).text();
    const links = new DOMParser().parseFromString(text, 'text/html').querySelectorAll('a');
    const link = [...links].find(({ textContent }) => textContent === person)!;
    return Object.fromEntries(new URL(link.href).searchParams);
  }

  it('with Google asks a new guest for their phone number', async () => {
    const screen = await open();
    await screen.press('Continue with Google');
    await vi.waitFor(() => expect(providerPages).toHaveLength(1));
    await TestBed.inject(ProviderSignIn).finish(await chooseAtProvider('Imre Valk'));
    await vi.waitFor(() => expect(screen.text()).toContain('Sign Up'));
    expect(screen.find('Email')).toBeUndefined();

    await screen.fill('Phone', '(217) 555-0199');
    await screen.press('I have read');
    await screen.press('Continue');
    await vi.waitFor(() => expect(screen.text()).toContain('Phone number already in use'));
    await screen.fill('Phone', nobody);
    await screen.press('Continue');
    await vi.waitFor(() => expect(state()).toBe('signed-in'));
    expect(flows.state.authentication).toMatchObject({
      firstname: 'Imre',
      phone: '+12175554711',
      termsAndConditions: true,
    });
  });

  it('says who is logged in if they go back to Google and choose another account', async () => {
    const screen = await open();
    await screen.press('Continue with Google');
    await vi.waitFor(() => expect(providerPages).toHaveLength(1));
    const [wrong, right] = [
      await chooseAtProvider('Sam Okar'),
      await chooseAtProvider('Dana Reyes'),
    ];
    const providerSignIn = TestBed.inject(ProviderSignIn);
    await expect(providerSignIn.finish(wrong)).resolves.toBe(true);
    // The guest reloads the callback page.
    await expect(providerSignIn.finish(wrong)).resolves.toBe(false);

    await expect(providerSignIn.finish(right)).rejects.toThrow(
      "You're already logged in as sam@example.com. To use another account, log out first.",
    );
    await expect(providerSignIn.finish({ ...right, state: 'older' })).resolves.toBe(false);
    expect(flows.state.authentication?.firstname).toBe('Sam');
  });

  it('logs no secrets to the console', async () => {
    const written: unknown[] = [];
    for (const channel of ['log', 'info', 'warn', 'error', 'trace'] as const) {
      vi.spyOn(console, channel).mockImplementation((...values) => void written.push(values));
    }
    libraryEnvironment.loggerLevels = 'all';

    startProviderSignIn('google', 'https://id.example/in');
    await TestBed.inject(ProviderSignIn)
      .finish({ code: 'secret-code' })
      .catch(() => undefined);
    const screen = await reachCode(dana);
    const requestId = local().authRequestId!;
    await screen.fill('Code', '424242');
    await screen.press('Log in');
    await vi.waitFor(() => expect(screen.text()).toContain('Please enter a valid code'));
    await screen.fill('Code', '123456');
    await screen.press('Log in');
    await vi.waitFor(() => expect(state()).toBe('signed-in'));
    const { token } = flows.state.authenticationOauth!;

    const text = JSON.stringify(written);
    for (const secret of [requestId, '424242', '123456', 'secret-code', token!]) {
      expect(text).not.toContain(secret);
    }
    vi.restoreAllMocks();
  });
});
