/*
 * Checks how changes to a signed-in user's profile reach the store, the analytics event and the
 * error state. Dana is signed in before each test, and the tests then run store actions against
 * the local platform that `setUpLocalPlatform` provides. Contact details and message settings have
 * state of their own, but saving them also changes the `authentication` user, so the tests look at
 * both places. The last two tests cover overlapping saves and a save that the server refuses.
 */
import { TestBed } from '@angular/core/testing';
import { StoreHandle } from '../../core/state/root-state';
import { UserContactDetails } from '../../core/user/contact-details';
import { ContactOptionsForm } from '../../core/user/contact-options';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import { User } from '../../core/user/user';
import { signInDana } from '../testing/local-platform';
import { signInAs } from '../testing/set-up-api';
import { waitForRequests } from '../testing/wait-for-requests';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('the profile', () => {
  const flows = setUpLocalPlatform();
  const reported = () => TestBed.inject(StoreHandle).getValue().eventState.accountUpdated;
  beforeEach(signInDana);

  it('reports only the changed fields to analytics', async () => {
    await flows.actions.updateUser(new Profile({ firstName: 'Dee', email: 'dana@example.com' }));

    expect(flows.state.authentication?.firstname).toBe('Dee');
    // The email is sent too, but it isn't a change for Dana, so the event leaves it out. The new
    // name appears under both spellings, `firstName` and `firstname`.
    expect(reported()).toEqual({
      type: 'profile',
      success: true,
      profile: { firstName: 'Dee', firstname: 'Dee' },
    });

    // Setting `emailOptIn` to null first makes `true` a real change. The name saved above must not
    // be reported again.
    signInAs(new User({ ...flows.state.authentication, emailOptIn: null }));
    await flows.actions.updateUser(new Profile({ emailOptIn: true }));
    expect(reported()?.profile).toEqual({ emailOptIn: true });
  });

  it('contains the phone number and the message settings', async () => {
    const reads = Promise.all([
      flows.actions.getContactDetails(),
      flows.actions.getContactOptions(),
    ]);
    // Reading both causes no requests, because the signed-in user already holds these values.
    expect(await flows.requestsOf(reads)).toEqual([]);
    expect(flows.state.contactDetails?.contactdetails).toBe('+12175550143');
    expect(flows.state.contactOptions).toMatchObject({ emailreceipts: true, sms_opt_in: true });

    const phone = new UserContactDetails({ contactdetails: '+12175550144' });
    await flows.actions.updateContactDetails(phone);
    expect(flows.state.contactDetails).toEqual(phone);

    const options = { sms_opt_in: false, marketing_email_subscription: false };
    await flows.actions.updateContactOptions(new ContactOptionsForm(options));
    // The phone number comes from the first save and the two settings from the second, so neither
    // save may overwrite the other's fields.
    expect(flows.state.authentication).toMatchObject({
      smsOptIn: false,
      emailOptIn: false,
      phone: '+12175550144',
    });
  });

  it('saves changes one after the other, so that a late response undoes nothing', async () => {
    const provider = TestBed.inject(CuvelSSOProvider);
    // Bound before the spy is installed, so `save` calls the real method and not the mock. Only
    // the first call is held back; the second one runs normally.
    const save = provider.updateUser.bind(provider);
    vi.spyOn(provider, 'updateUser').mockImplementationOnce(async (change) => {
      const user = await save(change);
      // If the next change didn't wait for this one, its response would come first.
      await waitForRequests();
      return user;
    });

    await Promise.all([
      flows.actions.updateUser(new Profile({ firstName: 'Dee' })),
      flows.actions.updateUser(new Profile({ emailOptIn: false })),
    ]);

    expect(flows.state.authentication).toMatchObject({ firstname: 'Dee', emailOptIn: false });
  });

  it('stays unchanged when the server rejects a change', async () => {
    const taken = { message: 'Another account has this phone number.' };
    flows.refuse('PUT /profiles', 409, taken);

    const change = flows.actions.updateContactOptions(new ContactOptionsForm());

    await expect(change).rejects.toMatchObject(taken);
    // A refused change is still reported, but without a profile.
    expect(reported()).toEqual({ type: 'profile', success: false });
    expect(flows.state.errors).toMatchObject({ error: taken });
  });
});
