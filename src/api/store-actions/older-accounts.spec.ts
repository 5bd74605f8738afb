/*
 * Covers sign-in and user data with `supportsAPIv5` turned off. The first group runs whole flows
 * on the local platform with the ordering platform as identity provider. The second answers single
 * requests through a fake server, to show how the parts of a user are combined and when the user
 * is signed out.
 */
import { TestBed } from '@angular/core/testing';
import { libraryEnvironment } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { Login } from '../../core/user/sign-in-requests';
import { User } from '../../core/user/user';
import { FakeServer } from '../testing/fake-server';
import { setUpFakeApi, signInAs } from '../testing/set-up-api';
import { AuthenticationActions } from './authentication-actions';
import { ContactActions } from './contact-actions';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('the ordering platform before version 5 of the platform’s API', () => {
  // Hooks run in the order of their registration, so these flags are set before any hook that
  // `setUpLocalPlatform()` registers.
  beforeEach(() => {
    Object.assign(libraryEnvironment, { supportsAPIv5: false, ssoProvider: 'OLO' });
  });
  const flows = setUpLocalPlatform();

  it('signs in its own users, with their bag and their orders', async () => {
    const { actions } = flows;
    await actions.setLocation(7001);
    // Added before the sign-in, to show that the guest's bag survives it.
    await actions.addToBasket([{ productid: 70011101, quantity: 2 }]);
    await actions.authenticate(new Login({ login: 'dana@example.com', password: 'Brunch-4-two!' }));
    await actions.getRecentOrders();

    expect(flows.state).toMatchObject({
      authentication: { firstname: 'Dana' },
      basket: { products: [{ quantity: 2 }] },
    });
    expect(flows.state.recent).not.toEqual([]);
  });
});

describe('users before version 5 of the platform’s API', () => {
  let server: FakeServer;
  const state = () => TestBed.inject(StoreHandle).getValue().appState;

  beforeEach(() => {
    libraryEnvironment.supportsAPIv5 = false;
    server = setUpFakeApi({ supportsAPIv5: false });
  });

  it('combine the data of all services', async () => {
    server.answer('GET /users/olo-1', { authtoken: 'olo-1', firstname: 'Dana' });
    // The membership is nested in the profile. Its `access_token` is a whole token record, which
    // holds the string 'lo-1' in a field of the same name.
    server.answer('GET /profiles', {
      email: 'dana@example.com',
      loyalty: { access_token: { access_token: 'lo-1' } },
    });

    await TestBed.inject(AuthenticationActions).authSuccess({
      authtoken: 'olo-1',
      access_token: 'at-1',
    });

    expect(state()).toMatchObject({
      authentication: { firstname: 'Dana', idpProfile: { email: 'dana@example.com' } },
      authenticationOauth: { token: 'olo-1', access_token: 'at-1' },
      authenticationOauthLoyalty: { access_token: 'lo-1' },
    });
    // The membership is moved out of the profile, so its token isn't kept there a second time.
    expect(state().authentication?.idpProfile).not.toHaveProperty('loyalty');
  });

  it("are signed out when the ordering platform doesn't know them", async () => {
    signInAs(new User({ authtoken: 'olo-1' }));
    server.answer('GET /users/olo-1/contactdetails', { message: 'Who is that?' }, 404);

    const details = TestBed.inject(ContactActions).getContactDetails();

    await expect(details).rejects.toThrow('Who is that?');
    // The rejection can arrive before the sign-out is finished, so the test waits for the state to
    // change.
    await vi.waitUntil(() => !state().authentication);
  });
});
