import { TestBed } from '@angular/core/testing';
import { libraryEnvironment } from '../../core/config/environment';
import { Environment } from '../../core/config/environment.type';
import { CognitoResult } from '../../core/loyalty/cognito-user';
import { PunchhRedeemable } from '../../core/loyalty/punchh-rewards';
import { SessionmErrors } from '../../core/loyalty/sessionm-user';
import { ContactDetails } from '../../core/user/contact-details';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import {
  CognitoLogin,
  Login,
  PunchhLogin,
  SessionmLogin,
  ThanxLogin,
} from '../../core/user/sign-in-requests';
import { SessionmSignUp } from '../../core/user/sign-up-requests';
import { User } from '../../core/user/user';
import { FakeServer } from '../testing/fake-server';
import { setUpFakeApi, signInAs } from '../testing/set-up-api';
import { AzureService } from './azure.service';
import { CuvelLegacyIDPService, CuvelUser } from './cuvel-legacy-idp.service';

const settings: Partial<Environment> = {
  supportsAPIv5: false,
  apiClientId: 'mornvale',
  cognitoRedirectUri: 'https://a.b/c',
  sessionmApiKey: 'key',
};

let server: FakeServer;

function play(more: Partial<Environment> = {}): CuvelLegacyIDPService {
  TestBed.resetTestingModule();
  server = setUpFakeApi({ ...settings, ...more });
  return TestBed.inject(CuvelLegacyIDPService);
}

const calls = () => server.requests.map(({ call }) => call);

beforeEach(() => (libraryEnvironment.supportsAPIv5 = false));

describe('users of the ordering platform', () => {
  let provider: CuvelSSOProvider;
  const dana = new User({ authtoken: 'olo-1', firstname: 'Dana', lastname: 'Reyes' });
  dana.emailaddress = 'dana@example.com';

  beforeEach(() => {
    play({ ssoProvider: 'OLO' });
    provider = TestBed.inject(CuvelSSOProvider);
  });

  it('can sign in there if the build is set up for it', async () => {
    server.answer('POST /users/authenticate', { user: { authtoken: 'olo-1', firstname: 'Dana' } });

    const user = await provider.login(new Login({ login: 'a@b.us', password: 'x' }), 'ok');

    expect(provider.getProvider()).toBe('OLO');
    expect(user).toMatchObject({ authtoken: 'olo-1', firstname: 'Dana' });
    expect(server.requests[0]).toMatchObject({
      query: { challenge_response: 'ok' },
      body: { login: 'a@b.us', password: 'x' },
    });
  });

  it('can change a part of their profile, and the rest stays', async () => {
    server.answer('PUT /users/olo-1', {});
    await provider.updateUser(new Profile({ firstName: 'Dan' }), dana);
    const details = { firstname: 'Dan', lastname: 'Reyes', emailaddress: 'dana@example.com' };
    expect(JSON.parse(JSON.stringify(server.requests[0]!.body))).toEqual(details);
  });

  it('get an error before a request if the data has the wrong type', async () => {
    const login = { login: 'a@b.us', password: 'x' };
    await expect(provider.login(login)).rejects.toThrow('login must be instanceof Login');
    const signUp = new Profile();
    await expect(provider.createUser(signUp)).rejects.toThrow('create must be instanceof SignUp');
    await expect(provider.deleteUser()).rejects.toThrow('No auth token found!');
    expect(calls()).toEqual([]);

    signInAs(dana);
    server.answer('DELETE /users/olo-1/account', {});
    await provider.deleteUser();
    expect(calls()).toEqual(['DELETE /users/olo-1/account']);
  });
});

describe('a sign-in at an older provider', () => {
  const known = { authtoken: 'olo-1', firstname: 'Dana' };

  it("exchanges Cognito's code for the user", async () => {
    const client = play();
    server.answer('POST /cognito/login', { code: 'c-1' });
    server.answer('GET /cognito/authorization', { authtoken: 'olo-1', providertoken: 'pt-1' });
    server.answer('GET /users/olo-1', known);

    const user = await client.authenticate(new CognitoLogin({ email: 'a@b.us', response: 'ok' }));

    expect(user).toMatchObject({ firstname: 'Dana', access_token: 'pt-1' });
    expect(server.requests.map(({ query }) => query)).toEqual([
      { challenge_response: 'ok' },
      { code: 'c-1', redirect_uri: 'https://a.b/c' },
      {},
    ]);
  });

  it('continues from Punchh to the ordering platform', async () => {
    const client = play({ oauthProvider: 'punchh' });
    const access_token = { token: 'p-1', refresh_token: 'r-1' };
    server.answer('POST /punchhv2/login', { access_token, user: { phone: '2175550143' } });
    server.answer('POST /users/getorcreate', { authtoken: 'olo-1' });
    server.answer('GET /users/olo-1', known);

    const user = await client.authenticate(new PunchhLogin({ email: 'a@b.us', password: 'x' }));

    expect(user).toMatchObject({ firstname: 'Dana', access_token: 'p-1', refresh_token: 'r-1' });
    expect(server.requests[1]!.body).toMatchObject({
      provider: 'punchh',
      providertoken: 'p-1',
      contactnumber: '2175550143',
    });
  });

  it.each([
    {
      login: new ThanxLogin({ code: 'c' }),
      call: 'GET /thanx/authorization',
      query: { code: 'c' },
    },
    {
      login: new SessionmLogin({ email: 'a@b.us', password: 'Łódź' }),
      call: 'GET /sessionm/oauth/authorization',
      query: { email: 'YUBiLnVz', password: 'xYHDs2TFug==' },
    },
  ])('sends the credentials to $call', async ({ login, call, query }) => {
    const client = play();
    server.answer(call, known);
    await expect(client.authenticate(login)).resolves.toBeInstanceOf(User);
    expect(server.requests[0]!.query).toMatchObject(query);
  });
});

interface Row {
  ssoProvider: Environment['ssoProvider'];
  call: string;
  body: object;
  more?: Partial<Environment>;
}

describe('the account provider', () => {
  it.each<Row>([
    {
      ssoProvider: 'SESSIONM',
      call: 'POST /sessionm/passwordreset',
      body: { email: 'a@b.us', send_email: true },
    },
    {
      ssoProvider: 'SESSIONM',
      more: { sessionmUseOauth: true },
      call: 'POST /users/forgotpassword',
      body: { emailaddress: 'a@b.us' },
    },
    {
      ssoProvider: 'PUNCHH',
      call: 'POST /punchhv2/password',
      body: { user: { email: 'a@b.us' } },
    },
    {
      ssoProvider: 'COGNITO',
      call: 'POST /cognito/forgotPassword',
      body: { user: { email: 'a@b.us', redirect_uri: 'https://a.b/c' } },
    },
  ])('resets a forgotten password with $call', async ({ ssoProvider, more, call, body }) => {
    const client = play({ ssoProvider, ...more });
    server.answer(call, {});
    await client.forgotPassword('a@b.us');
    expect(server.requests).toMatchObject([{ call, body }]);
  });

  it.each<Row>([
    {
      ssoProvider: 'SESSIONM',
      call: 'PUT /mornvale/update_user',
      body: {
        user: {
          first_name: 'Dana',
          phone_numbers: [{ phone_number: '2175550143' }],
          user_profile: { loyalty_opt_in: true },
        },
      },
    },
    {
      ssoProvider: 'PUNCHH',
      call: 'PUT /punchhv2/update',
      body: { user: { first_name: 'Dana', phone: '2175550143' } },
    },
    {
      ssoProvider: 'COGNITO',
      call: 'POST /cognito/updateUser',
      body: { first_name: 'Dana', phone_number: '2175550143', optin: 'false' },
    },
  ])(
    'receives changes of the profile in its own format: $ssoProvider',
    async ({ ssoProvider, call, body }) => {
      const client = play({ ssoProvider });
      server.answer(call, { status: 'ok', user: { first_name: 'Dana' } });
      const details = new ContactDetails({ firstname: 'Dana', contactnumber: '2175550143' });
      // An error of the CRM changes nothing.
      await client.updateUser(new User({ authtoken: 'olo-1' }), true, details);
      expect(server.requests[0]).toMatchObject({ call, body });
    },
  );

  it('returns the credentials of a new SessionM user, or the error', async () => {
    const client = play({ ssoProvider: 'SESSIONM' });
    const signUp = new SessionmSignUp({ user: { password: 'x' } });
    server.answer('POST /mornvale/register', { status: 'ok', user: { email: 'a@b.us' } });
    const login = await client.createUser(signUp);
    expect(login).toEqual(new SessionmLogin({ email: 'a@b.us', password: 'x' }));

    server.answer('POST /mornvale/register', { status: 'error', errors: { email: 'is taken' } });
    const error = new SessionmErrors({ email: 'is taken' });
    await expect(client.createUser(signUp)).rejects.toMatchObject({ error });
  });

  it('sends a code to a new Cognito user, and stores their message settings', async () => {
    const client = play({ ssoProvider: 'COGNITO' });
    server.answer('POST /cognito/create', { confirmationCodeDestination: 'a***@b.us' });
    const wishes = { marketing_email_subscription: true, marketing_pn_subscription: true };

    const answer = await client.createUser(new CuvelUser({ ...wishes, optin: false }), 'ok');

    expect(answer).toBeInstanceOf(CognitoResult);
    expect(server.requests[0]).toMatchObject({
      query: { challenge_response: 'ok' },
      body: { response: 'ok', optin: false, marketingsms: true },
    });
  });
});

describe('an older loyalty program', () => {
  it("loads a user again, once, if the CRM doesn't know them", async () => {
    const me = 'GET /sessionm/proxy/api/v1/apps/key/me';
    const client = play({ sessionmSfSync: true });
    server.answer(me, { user: { first_name: 'Dana' } });
    await expect(client.getSessionMUser()).resolves.toMatchObject({ first_name: 'Dana' });
    expect(calls()).toEqual([me, 'POST /ravelli/sf_sync']);

    server.answer('POST /ravelli/sf_sync', {});
    server.requests.length = 0;
    await client.getSessionMUser();
    expect(calls()).toEqual([me, 'POST /ravelli/sf_sync', me]);
  });

  it('exchanges points for a reward', async () => {
    const client = play();
    server.answer('GET /punchhv2/rewards', [
      { redeemable_id: 7, redeemable_image_url: '/waffle.jpg', points_required_to_redeem: 40 },
    ]);
    server.answer('POST /punchhv2/reward', { redemption_tracking_code: 'R-1' });

    const [waffle] = await client.getPunchhRedeemables();
    expect(waffle).toBeInstanceOf(PunchhRedeemable);
    const redemption = await client.purchaseRedeemable(waffle!);

    expect(server.requests[1]!.body).toEqual({ redeemable_id: 7 });
    expect([redemption.getBarcode(), redemption.getImageUri()]).toEqual(['R-1', '/waffle.jpg']);
  });
});

it("the URLs of Azure's pages contain the configured values", () => {
  play({
    azureEndpoint: 'https://id.example/authorize?p=signin',
    azureSignupEndpoint: 'https://id.example/authorize?p=signup',
    azureLogoutEndpoint: 'https://id.example/logout?p=signin',
    azureResponseType: 'id_token token',
    azureRedirectUri: 'https://a.b/oauth',
    azureLogoutRedirectUri: 'https://a.b/',
  });
  const azureService = TestBed.inject(AzureService);
  const signIn = '&response_type=id_token%20token&redirect_uri=https%3A%2F%2Fa.b%2Foauth';

  expect(azureService.redirectUri()).toBe(`https://id.example/authorize?p=signin${signIn}`);
  expect(azureService.redirectUri(true)).toBe(`https://id.example/authorize?p=signup${signIn}`);
  expect(azureService.logout()).toBe(
    'https://id.example/logout?p=signin&response_type=id_token%20token&redirect_uri=https%3A%2F%2Fa.b%2F',
  );
});
