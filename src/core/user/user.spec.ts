/*
 * Tests how the user models convert, encrypt and restore their data. The cases switch the shared
 * `libraryEnvironment` and the clock to reach the branches for API versions, loyalty providers and
 * phones. Tests that don't switch anything rely on the initial settings, so both are reset after
 * each test.
 */
import { libraryEnvironment } from '../config/environment';
import { clock } from '../time/clock';
import { AuthToken } from './auth-token';
import { ContactDetails } from './contact-details';
import { ContactOptions } from './contact-options';
import { OAuthToken } from './oauth-token';
import { Profile } from './profile';
import { PushTokens } from './push-tokens';
import { User, UserData } from './user';

/**
 * A copy, because the tests change `libraryEnvironment` itself.
 */
const configuration = { ...libraryEnvironment };

afterEach(() => {
  // Writes the values back into the same object, since the models hold a reference to it.
  Object.assign(libraryEnvironment, configuration);
  clock.reset();
});

describe('AuthToken', () => {
  it('the refresh token stays encrypted when stored and restored', () => {
    const token = new AuthToken({ token: 'at-123-Abc', refreshToken: 'rt-9', expiresAt: 5 });
    expect(JSON.stringify(token)).not.toContain('rt-9');

    // The stored `ready` flag tells the constructor that the refresh token is already encrypted.
    // Without it, the token would be encrypted twice and couldn't be read back as 'rt-9'.
    const restored = new AuthToken(JSON.parse(JSON.stringify(token)));
    expect(restored.refreshToken).toBe(token.refreshToken);
    expect(restored.getRefreshToken()).toBe('rt-9');
  });

  it('changing the access token makes the refresh token unavailable', () => {
    const token = new AuthToken({ authToken: 'at-abc', refreshToken: 'rt-9' });
    // The passphrase is made of the access token's letters, so it changes from 'atabc' to 'atxyz'
    // and no longer fits the stored refresh token.
    token.token = 'at-xyz';
    expect(token.getRefreshToken()).toBeNull();
  });
});

describe('OAuthToken', () => {
  const answer = { token: 'at-abc', refreshToken: 'rt-9', expires_in: 3600 };

  it('in version 5 of the API, only the platform token is set', () => {
    // `access_token` is passed but must stay null, because version 5 skips the second pass that
    // would copy it.
    const token = new OAuthToken({ ...answer, access_token: 'other' });
    expect(token).toMatchObject({ token: 'at-abc', access_token: null, expires_at: 0 });
    expect(token.getRefreshToken()).toBe('rt-9');
  });

  it.each([
    { created_at: 1000, expires_at: 4600 },
    { created_at: undefined, expires_at: 1_773_150_000 + 3600 },
  ])('older versions calculate the expiry time: $expires_at', ({ created_at, expires_at }) => {
    libraryEnvironment.supportsAPIv5 = false;
    clock.set(1_773_150_000_100);

    const token = new OAuthToken({ ...answer, created_at });

    expect(token).toMatchObject({ access_token: 'at-abc', expires_at });
    expect(token.getRefreshToken()).toBe('rt-9');
    // Almost 10,000 seconds later, the token has expired. Copying it must keep the old
    // `expires_at`; calculating it again from the clock would make the token look new.
    clock.set(1_773_160_000_000);
    expect(new OAuthToken(token).expires_at).toBe(expires_at);
  });
});

describe('User', () => {
  // Has neither `profile` nor `profiles`, so `User` reads the names from the object itself.
  const platformUser = {
    userId: 'us-0001',
    authToken: { token: 'at-abc', refreshToken: 'rt-9', expiresAt: 1 },
    firstName: 'Dana',
    lastName: 'Reyes',
    email: 'dana@example.com',
    phone: '+12175550143',
  };

  it('reads the platform’s response and can be stored and restored', () => {
    const user = new User({ ...platformUser });
    const restored = new User(JSON.parse(JSON.stringify(user)));

    // The restored user must match as well: it is built from its own output, which holds both the
    // platform's and the ordering platform's field names.
    for (const each of [user, restored]) {
      expect(each).toMatchObject({
        userguid: 'us-0001',
        firstname: 'Dana',
        lastname: 'Reyes',
        emailaddress: 'dana@example.com',
        phone: '+12175550143',
        dashboardseen: false,
      });
      expect(each.authToken?.getRefreshToken()).toBe('rt-9');
    }
  });

  it('before version 5 of the API, takes the phone number from the contact details', () => {
    libraryEnvironment.supportsAPIv5 = false;
    expect(new User({ contactdetails: '2175550143' }).phone).toBe('2175550143');
  });

  it.each([
    { loyaltyProvider: 'PUNCHH', firstname: 'Dee' },
    { loyaltyProvider: 'NONE', firstname: 'Dana' },
  ] as const)('uses the names from the $loyaltyProvider profile', (expected) => {
    libraryEnvironment.loyaltyProvider = expected.loyaltyProvider;
    const profiles = {
      olo: { userId: 'olo-1', firstName: 'Dana' },
      punchh: { firstName: 'Dee' },
    };

    const user = new User({ authToken: platformUser.authToken, profiles } as UserData);

    // The id comes from the `olo` profile in both cases, even when the names come from another
    // one.
    expect(user).toMatchObject({ firstname: expected.firstname, userguid: 'olo-1' });
    expect(user.authToken).toBeInstanceOf(AuthToken);
  });
});

describe('Profile', () => {
  it('can be created from contact details', () => {
    const details = new ContactDetails({
      firstname: 'Dana',
      contactdetails: '2175550143',
      marketing_email_subscription: false,
      marketingsms: true,
      favourite_location_ids: '101',
    });

    expect(new Profile(details)).toMatchObject({
      firstName: 'Dana',
      phone: '2175550143',
      emailOptIn: false,
      smsOptIn: true,
      favouriteLocationExtrefs: '101',
    });
    // `toMatchObject` ignores extra fields, so the absence of the old name needs its own check.
    expect(new Profile(details)).not.toHaveProperty('firstname');
  });

  it('includes push tokens only on phones', () => {
    expect(new Profile({ apn_token: 'a' }).pushTokens).toBeUndefined();
    // The same input gives a different result only because of this setting.
    libraryEnvironment.isMobileApp = true;
    expect(new Profile({ apn_token: 'a' }).pushTokens).toMatchObject({ apnToken: 'a' });
    expect(new PushTokens({ accountCode: 'c' })).toMatchObject({
      apnToken: 'c',
      gcmToken: 'c',
      fcmToken: 'c',
    });
  });
});

describe('ContactOptions', () => {
  it.each([
    { emailreceipts: 'true', read: true },
    { emailreceipts: 'false', read: false },
    { emailreceipts: true, read: true },
    { emailreceipts: false, read: false },
    { emailreceipts: undefined, read: true },
  ])('converts $emailreceipts to $read', ({ emailreceipts, read }) => {
    // Leaves the key out entirely, so that this case tests the class's default of true.
    const data = emailreceipts === undefined ? {} : { emailreceipts };
    expect(new ContactOptions(data).emailreceipts).toBe(read);
  });
});
