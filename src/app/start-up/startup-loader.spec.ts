import { TestBed } from '@angular/core/testing';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { FirstPagePrefetch } from './first-page-prefetch';
import { StartupLoader } from './startup-loader';

describe('the start of the app', () => {
  const flows = setUpLocalPlatform();
  beforeEach(() => {
    const nothing = { provide: FirstPagePrefetch, useValue: { start: async () => undefined } };
    TestBed.configureTestingModule({ providers: [nothing] });
  });

  it.each([
    { guestOnly: false, user: { firstname: 'Dana' } },
    { guestOnly: true, user: undefined },
  ])('with guestOnly $guestOnly, the signed-in user is $user', async ({ guestOnly, user }) => {
    Object.assign(TestBed.inject(ENVIRONMENT), { guestOnly });
    await signInDana();
    await TestBed.inject(StartupLoader).load();
    expect(flows.state).toMatchObject({ authentication: user });
  });
});
