import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { TemplateService } from '../../../api/scripts/template.service';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../../api/store-actions/testing/set-up-local-platform';
import { waitForRequests } from '../../../api/testing/wait-for-requests';
import { libraryEnvironment } from '../../../core/config/environment';
import { openScreen } from '../../../shared/testing/open-screen';
import { SignInProgress } from '../sign-in-progress.service';
import { SignInStepsComponent } from '../steps/sign-in-steps.component';

describe('signing in with a password', () => {
  /** The fake captcha. */
  const captcha = { execute: vi.fn(), answer: (_token: string) => {} };

  const atApple = vi.fn();
  let comeFromGoogle = (_answer: object) => {};

  beforeEach(() => {
    const keys = { recaptchaKey: 'key', siwaWebClientId: 'a', googleOauthClientId: 'g' };
    Object.assign(libraryEnvironment, { ssoProvider: 'PUNCHH', ...keys });
    vi.stubGlobal('AppleID', { auth: { init: () => undefined, signIn: atApple } });
    const id = {
      initialize: (google: { callback: typeof comeFromGoogle }) => {
        comeFromGoogle = google.callback;
      },
      renderButton: () => undefined,
    };
    vi.stubGlobal('google', { accounts: { id } });
    vi.stubGlobal('grecaptcha', {
      ready: (then: () => void) => then(),
      render: (_place: Element, { callback }: { callback: typeof captcha.answer }) => {
        captcha.answer = callback;
        return 0;
      },
      reset: () => undefined,
      execute: captcha.execute.mockReset(),
    });
  });
  afterEach(() => vi.unstubAllGlobals());

  const flows = setUpLocalPlatform();

  beforeEach(async () => {
    TestBed.configureTestingModule({
      imports: [SignInStepsComponent],
      providers: [provideRouter([])],
    });
    // The forms are deferred.
    await TestBed.compileComponents();
    vi.spyOn(TestBed.inject(TemplateService), 'loadScript').mockResolvedValue(true);
  });

  async function open() {
    const screen = await openScreen(SignInStepsComponent);
    await vi.waitFor(() => expect(screen.find('Email')).toBeDefined());
    const passCaptcha = async () => {
      await vi.waitFor(() => expect(captcha.execute).toHaveBeenCalled());
      captcha.execute.mockReset();
      captcha.answer('a person');
    };
    const says = (text: string) => vi.waitFor(() => expect(screen.text()).toContain(text));
    return { screen, says, passCaptcha };
  }
  const state = () => TestBed.inject(SignInProgress).state();

  it('requires a captcha, but no phone number', async () => {
    const { screen, says, passCaptcha } = await open();
    await screen.press('Log in');
    await says('Please enter a Password');
    expect(captcha.execute).not.toHaveBeenCalled();

    await screen.fill('Email', 'imre@example.com ');
    await screen.fill('Password', 'Brunch-4-one!');
    await screen.press('Log in');
    await passCaptcha();
    await says('The e-mail address or the password is wrong.');

    await screen.fill('Email', 'dana@example.com ');
    await screen.fill('Password', 'Brunch-4-two!');
    await screen.press('Remember me');
    await screen.press('Log in');
    await passCaptcha();
    await vi.waitFor(() => expect(state()).toBe('signed-in'));

    await flows.actions.clearAuthentication(true);
    const { element } = (await open()).screen;
    expect(element.querySelector<HTMLInputElement>('[type=email]')?.value).toBe('dana@example.com');
  });

  it('lets new guests sign up, and shows the provider’s errors', async () => {
    const { screen, says, passCaptcha } = await open();
    await screen.press('Sign Up');
    await screen.fill('First Name', 'Ann');
    await screen.fill('Last Name', 'Lee');
    await screen.fill('Email', 'ann@example.com');
    await screen.fill('Password', 'waffle');
    await screen.press('I have read');
    await says('Include at least one uppercase letter');
    await screen.fill('Password', 'Waffles-all');
    await screen.fill('Confirm Password', 'Waffles-all');
    await screen.press('Continue');
    await passCaptcha();
    await says('Use at least one digit.');

    await screen.fill('Password', 'Waffles-4-all');
    await screen.fill('Confirm Password', 'Waffles-4-all');
    await screen.press('Continue');
    await passCaptcha();
    await vi.waitFor(() => expect(state()).toBe('signed-in'));
    expect(flows.state.authentication).toMatchObject({
      firstname: 'Ann',
      termsAndConditions: true,
    });
  });

  it('is replaced by Apple or Google, unless the guest cancels there', async () => {
    const { screen } = await open();
    const press = () => screen.press('Continue with Apple');
    atApple.mockRejectedValue({ error: 'popup_closed_by_user' });
    expect(await flows.requestsOf(press())).toEqual([]);

    const authToken = { token: 'at-1', expiresAt: breakfast + 3_600_000 };
    const answer = (userId: string) => flows.answer('POST /profiles/sso', { userId, authToken });
    answer('from-apple');
    const id_token = `.${btoa('{"sub":"a-1"}')}.`;
    atApple.mockResolvedValue({ authorization: { code: 'c-1', id_token } });
    await press();
    await vi.waitFor(() => expect(flows.state.authentication?.userId).toBe('from-apple'));

    await flows.actions.clearAuthentication(true);
    answer('from-google');
    comeFromGoogle({ credential: 'token' });
    await vi.waitFor(() => expect(flows.state.authentication?.userId).toBe('from-google'));
  });

  it('ignores a late response once the guest has left', async () => {
    const { screen, passCaptcha } = await open();
    await screen.fill('Email', 'dana@example.com');
    await screen.fill('Password', 'Brunch-4-two!');
    flows.delay('POST /profiles/login', 100);
    await screen.press('Log in');
    await passCaptcha();
    TestBed.inject(SignInProgress).reset();
    await waitForRequests();
    expect(state()).toBe('nothing');
  });
});
