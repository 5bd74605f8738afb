import { TestBed } from '@angular/core/testing';
import { StoreHandle } from '../../core/state/root-state';
import { Login, SocialAuthRequest } from '../../core/user/sign-in-requests';
import { PunchhSignUp, SignUp } from '../../core/user/sign-up-requests';
import { breakfast, setUpLocalPlatform } from './testing/set-up-local-platform';

describe('signing in', () => {
  const flows = setUpLocalPlatform();
  const danasLogin = new Login({ login: 'dana@example.com', password: 'Brunch-4-two!' });
  const events = () => TestBed.inject(StoreHandle).getValue().eventState;

  it('takes one request, and refreshes the bag if there is one', async () => {
    const signIn = () => flows.actions.authenticate(danasLogin);
    expect(await flows.requestsOf(signIn())).toEqual(['POST /profiles/login']);
    await flows.actions.clearAuthentication(true);

    await flows.actions.createBasket(7001);
    const { basket } = flows.state;
    const requests = flows.requestsOf(
      signIn().then(() => vi.waitUntil(() => flows.state.basket !== basket)),
    );
    expect(await requests).toEqual([
      'GET /olo/baskets/*',
      // Signing in clears the cache, so these are read again.
      'GET /olo/restaurants/7001/menu',
      'GET /stores/by-id-ref-or-slug/7001',
      'POST /profiles/login',
    ]);
    expect(flows.state.authentication?.firstname).toBe('Dana');
    expect(flows.state.basket?.id).toBe(basket?.id);
    expect(events().accountLogin).toEqual({ type: 'email', success: true });
  });

  it("shows the server's message when it fails", async () => {
    const login = new Login({ login: 'dana@example.com', password: 'Brunch-4-one!' });
    const message = 'The e-mail address or the password is wrong.';

    await expect(flows.actions.authenticate(login)).rejects.toMatchObject({ message });

    expect(flows.state.authentication).toBeUndefined();
    expect(flows.state.errors).toMatchObject({ error: { message } });
    expect(events().accountLogin).toEqual({ type: 'email', success: false });
  });

  it('sends no request for the sign-up of another provider', async () => {
    const signUp = new PunchhSignUp({ user: { email: 'dana@example.com', password: 'x' } });
    const signIn = flows.actions.authenticate(signUp);

    expect(await flows.requestsOf(signIn.catch(() => undefined))).toEqual([]);
    await expect(signIn).rejects.toThrow('punchh_signup');
  });

  it('with another service signs the guest in only after they return from it', async () => {
    const redirectUri = 'http://localhost/oauth/callback';
    const begun = await flows.actions.getOrCreateFromSocial({ provider: 'Apple', redirectUri });
    expect(begun.redirectUri).toContain('/signin');
    expect(flows.state.authentication).toBeUndefined();
    expect(events().accountLogin).toBeUndefined();

    const authToken = { token: 'at-1', refreshToken: 'rt-1', expiresAt: breakfast + 3_600_000 };
    flows.answer('POST /profiles/sso', { userId: 'us-7', authToken });
    const known = new SocialAuthRequest({ provider: 'Apple', providertoken: 'token' });
    await flows.actions.getOrCreateFromSocial(known);
    expect(flows.state.authentication?.userguid).toBe('us-7');
    expect(flows.state.authenticationOauth?.getRefreshToken()).toBe('rt-1');
    expect(events().accountLogin).toEqual({ type: 'apple', success: true });
  });

  it('waits until the guest confirms a new account', async () => {
    flows.answer('POST /profiles', { userId: 'us-9', deliveryMedium: 'SMS' });

    const answer = await flows.actions.createUser(new SignUp({ emailaddress: 'eva@example.com' }));

    expect(answer).toMatchObject({ deliveryMedium: 'SMS' });
    expect(flows.state.authentication).toBeUndefined();
    expect(events().accountCreated).toBeUndefined();
  });
});
