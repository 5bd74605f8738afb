import { TestBed } from '@angular/core/testing';
import { Basket } from '../../core/basket/basket';
import { Environment } from '../../core/config/environment.type';
import { CognitoCodeDelivery } from '../../core/loyalty/cognito-user';
import { pushTokens, setBasket } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { ContactDetails } from '../../core/user/contact-details';
import { Profile } from '../../core/user/profile';
import { PushTokens } from '../../core/user/push-tokens';
import { Login } from '../../core/user/sign-in-requests';
import { PasswordChange, SignUp } from '../../core/user/sign-up-requests';
import { User } from '../../core/user/user';
import { setUpFakeApi } from '../testing/set-up-api';
import { CuvelIDPService } from './cuvel-idp.service';

const read = { 'ui-cache-ttl': '600', 'ui-cache-key': 'cuvel-user' };
const write = { ...read, 'ui-update-cache': '1' };
const optIns = { emailMarketing: 'true', smsMarketing: 'true' };

interface Row {
  operation: string;
  ask: (idp: CuvelIDPService) => Promise<unknown>;
  call: string;
  query?: object;
  caching?: object;
  body?: object | null;
  settings?: Partial<Environment>;
}

const phone = { isMobileApp: true };
const phoneFields = { apnToken: '', gcmToken: 'g-1', gcmTokenReadability: true };

describe('the platform profile API', () => {
  it.each<Row>([
    {
      operation: 'login',
      ask: (idp) => idp.login(new Login({ login: 'a@b.us', password: 'secret' }), 'ok'),
      call: 'POST /profiles/login',
      query: { challenge_response: 'ok' },
      caching: write,
      body: { email: 'a@b.us', password: 'secret', basketId: 'b1' },
    },
    {
      operation: 'createUser',
      ask: (idp) =>
        idp.createUser(
          new SignUp({ firstname: 'Dana', emailaddress: 'a@b.us', lastname: '', password: 'x' }),
        ),
      call: 'POST /profiles',
      caching: write,
      body: {
        ...{ firstName: 'Dana', email: 'a@b.us', password: 'x', basketId: 'b1' },
        ...{ emailOptIn: false, termsAndConditions: false },
      },
    },
    {
      operation: 'updateUser',
      ask: (idp) => idp.updateUser(new ContactDetails({ firstname: 'Dana', zip: '' })),
      call: 'PUT /profiles',
      caching: write,
      body: { firstName: 'Dana' },
    },
    {
      operation: 'updateUser on a phone',
      settings: phone,
      ask: (idp) => idp.updateUser(new ContactDetails({ firstname: 'Dana' })),
      call: 'PUT /profiles',
      caching: write,
      body: { firstName: 'Dana', ...phoneFields },
    },
    {
      operation: 'updateUser with Punchh',
      settings: { punchh: true },
      ask: (idp) => idp.updateUser(new ContactDetails({ favourite_location_ids: '101' })),
      call: 'PUT /profiles',
      caching: write,
      body: { favouriteLocationExtrefs: '101' },
    },
    {
      operation: 'updateUser, with the marketing opt-ins',
      ask: (idp) => idp.updateUser(new Profile({ emailOptIn: true }), null, { withOptIns: true }),
      call: 'PUT /profiles',
      query: optIns,
      caching: write,
      body: { emailOptIn: true },
    },
    {
      operation: 'getUser',
      ask: (idp) => idp.getUser(),
      call: 'GET /profiles',
      caching: read,
    },
    {
      operation: 'getUser, read again',
      ask: (idp) => idp.getUser(undefined, true),
      call: 'GET /profiles',
      caching: write,
    },
    {
      operation: 'getUser, with the marketing opt-ins',
      ask: (idp) => idp.getUser(undefined, true, { withOptIns: true }),
      call: 'GET /profiles',
      query: optIns,
      caching: write,
    },
    {
      operation: 'updatePassword',
      ask: (idp) =>
        idp.updatePassword(new PasswordChange({ currentpassword: 'old', newpassword: 'new' })),
      call: 'POST /profiles/changepassword',
      body: { currentPassword: 'old', newPassword: 'new' },
    },
    {
      operation: 'getOrCreateFromSocial, to open the page of Apple',
      ask: (idp) =>
        idp.getOrCreateFromSocial({ provider: 'APPLE', state: '{"redirect_uri":"https://a.b/c"}' }),
      call: 'POST /profiles/sso',
      caching: write,
      body: { provider: 'apple', redirectUri: 'https://a.b/c', basketId: 'b1' },
    },
    {
      operation: 'getOrCreateFromSocial, with what Apple gave',
      ask: (idp) =>
        idp.getOrCreateFromSocial(
          { user: { external_source_id: 'x1', authorization_code: 'c1', first_name: 'Dana' } },
          '2175550143',
        ),
      call: 'POST /profiles/sso',
      caching: write,
      body: {
        provider: 'apple',
        providerToken: 'c1',
        providerUserId: 'x1',
        firstName: 'Dana',
        phone: '2175550143',
        basketId: 'b1',
      },
    },
  ])('$operation', async ({ ask, settings, call, query = {}, caching = {}, body = null }) => {
    const server = setUpFakeApi(settings);
    server.answer(call, { userId: 'us-1', authToken: { token: 'at-1' } });
    const store = TestBed.inject(StoreHandle);
    store.dispatch(setBasket(new Basket({ id: 'b1' })));
    store.dispatch(pushTokens(new PushTokens(phoneFields)));
    await ask(TestBed.inject(CuvelIDPService));

    const sent = JSON.parse(JSON.stringify(server.requests[0]));
    expect(sent).toMatchObject({ call, caching });
    expect(sent.query).toEqual(query);
    expect(sent.body).toEqual(body);
  });

  it.each([
    { answer: { userId: 'us-1' }, result: User },
    { answer: { userId: 'us-1', deliveryMedium: 'SMS' }, result: CognitoCodeDelivery },
  ])('returns a $result.name after a sign-up', async ({ answer, result }) => {
    setUpFakeApi().answer('POST /profiles', answer);
    const created = await TestBed.inject(CuvelIDPService).createUser(new SignUp());
    expect(created).toBeInstanceOf(result);
  });
});
