/*
 * Checks that a failed start of the Braze plug-in doesn't lose the next sign-in. The service
 * begins to follow the user before it initializes the plug-in, so the subscription outlives the
 * rejected start, and the sign-in initializes it again.
 */
import { TestBed } from '@angular/core/testing';
import { libraryEnvironment } from '../../core/config/environment';
import { authenticate } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { User } from '../../core/user/user';
import { BRAZE } from '../device/braze-plugin';
import { FakePhone } from '../device/testing/fake-phone';
import { BrazeService } from './braze.service';

vi.mock('@capacitor/keyboard', () => ({ Keyboard: { addListener: async () => undefined } }));
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: { checkPermissions: async () => ({ receive: 'granted' }) },
}));

it('signing in tells Braze the user, even if its first start failed', async () => {
  const account = { apiKey: 'key', apiEndpoint: 'sdk.braze.example' };
  // Without an API key for the phone's platform, the service would skip the plug-in altogether.
  Object.assign(libraryEnvironment.braze, { ios: account });
  new FakePhone('ios');
  const braze = {
    initialize: vi.fn(async () => undefined),
    changeUser: vi.fn(async () => undefined),
    setUserProfile: vi.fn(async () => undefined),
  };
  TestBed.configureTestingModule({ providers: [{ provide: BRAZE, useValue: { plugin: braze } }] });
  // Fails only the first call. The second one, caused by the sign-in, succeeds.
  braze.initialize.mockRejectedValueOnce(new Error('No connection'));
  await expect(TestBed.inject(BrazeService).start()).rejects.toThrow();

  TestBed.inject(StoreHandle).dispatch(authenticate(new User({ userguid: 'us-0001' })));
  // The dispatch doesn't wait for the service. The push status is the last thing it sends, so the
  // other calls are done by then.
  await vi.waitFor(() =>
    expect(braze.setUserProfile).toHaveBeenCalledWith({ pushStatus: 'opted_in' }),
  );
  expect(braze.initialize).toHaveBeenLastCalledWith(account);
  expect(braze.changeUser).toHaveBeenCalledExactlyOnceWith({ userId: 'us-0001' });
});
