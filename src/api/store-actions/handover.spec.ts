import { TestBed } from '@angular/core/testing';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Login } from '../../core/user/sign-in-requests';
import { signInDana } from '../testing/local-platform';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('a token from another site', () => {
  const flows = setUpLocalPlatform();

  it('signs its user in and gives them the bag', async () => {
    await flows.actions.createBasket(7001);
    const { basket } = flows.state;
    const login = new Login({ login: 'dana@example.com', password: 'Brunch-4-two!' });
    flows.answer('POST /profiles/sso', await TestBed.inject(CuvelSSOProvider).login(login));

    await flows.actions.authenticateWithSocial({ access_token: 'azure-1' });

    expect(flows.state.authentication?.firstname).toBe('Dana');
    expect(flows.state.basket?.id).not.toBe(basket?.id);
    expect(flows.state.errors).toBeUndefined();
  });

  it('is exchanged for a platform token; if that fails, the user is signed out', async () => {
    await signInDana();
    const { token } = flows.state.authenticationOauth!;

    await flows.actions.tokenSwap([token]);
    expect(flows.state.authenticationOauth?.token).not.toBe(token);
    expect(flows.state.authentication?.authToken?.token).toBe(
      flows.state.authenticationOauth?.token,
    );

    await flows.actions.tokenSwap(['unknown']);
    expect(flows.state).toMatchObject({
      authentication: undefined,
      authenticationOauth: undefined,
    });
  });
});
