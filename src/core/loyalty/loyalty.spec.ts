import { libraryEnvironment } from '../config/environment';
import { ContactDetails } from '../user/contact-details';
import { CognitoUser } from './cognito-user';
import { LoyaltyHistoryEvent } from './loyalty-history-event';
import { PunchhRedeemable, PunchhRedemption } from './punchh-rewards';
import { PunchhBalance, PunchhUser } from './punchh-user';
import { RewardStoreOffer, UserOffer } from './sessionm-offers';
import { SessionmUser } from './sessionm-user';

describe('LoyaltyHistoryEvent', () => {
  it.each([
    { event_type: 'Redemption', event_value: '(25)', points: '-25' },
    { event_type: 'Redemption', event_value: '{3} punches', points: '-3 ' },
    { event_type: 'Redemption', event_value: '(0)', points: '' },
    { event_type: 'Redemption', event_value: '0', points: '' },
    { event_type: 'Redemption', event_value: 'Item', points: '' },
    { event_type: 'Checkin', event_value: '+25', points: '+25' },
  ])('$event_value points of type $event_type show as "$points"', ({ points, ...data }) => {
    expect(new LoyaltyHistoryEvent(data).event_value_points).toBe(points);
  });

  it('times are parsed and the unit of points is removed', () => {
    const event = new LoyaltyHistoryEvent({
      event_title: '10 Punches earned',
      date: '2026-03-10T14:00:00Z',
    });
    expect(event.event_title).toBe('10  earned');
    expect(event.date?.toISOString()).toBe('2026-03-10T14:00:00.000Z');
  });
});

describe('users of loyalty and identity providers', () => {
  afterEach(() => {
    libraryEnvironment.supportsAPIv5 = true;
  });

  it('return contact details in the same format', () => {
    libraryEnvironment.supportsAPIv5 = false;
    const sessionm = new SessionmUser({
      first_name: 'Dana',
      phone_numbers: [{ phone_number: '2175550143' }],
      user_profile: { birthday: '1990-02-14', favorite_location_restaurant: '101' },
    });
    const punchh = new PunchhUser({ first_name: 'Dana', phone: '2175550143', zip_code: '60991' });
    const cognito = new CognitoUser({ zipcode: '60991', 'custom:optin': 'false' });

    expect(new ContactDetails(sessionm)).toMatchObject({
      firstname: 'Dana',
      contactnumber: '2175550143',
      birthday: '1990-02-14',
      favorite_location_1: '101',
    });
    expect(new ContactDetails(new SessionmUser()).contactnumber).toBeNull();
    expect(new ContactDetails(punchh)).toMatchObject({
      firstname: 'Dana',
      contactnumber: '2175550143',
      zip: '60991',
    });
    expect(new ContactDetails(cognito)).toMatchObject({ zip: '60991', optin: false });
  });

  it('are created from the platform’s profile in version 5 of the API', () => {
    const profile = { firstName: 'Dana', email: 'dana@example.com', loyaltyId: 'lo-1' };

    expect(new PunchhUser({ ...profile })).toMatchObject({
      first_name: 'Dana',
      communicable_email: 'dana@example.com',
    });
    const sessionm = new SessionmUser({ ...profile });
    expect(sessionm).toMatchObject({ id: 'lo-1', first_name: 'Dana', available_points: 0 });
    expect(sessionm.user_profile.loyalty_opt_in).toBe(true);
    expect(sessionm.phone_numbers).toBeUndefined();
  });
});

describe('rewards of external providers', () => {
  it('return the same fields', () => {
    const balance = new PunchhBalance({
      active_redemptions: [{ redeemable_id: 7, redeemable_description: 'Free\ncoffee' }],
    });
    const [redemption] = balance.active_redemptions!;
    expect(redemption).toBeInstanceOf(PunchhRedemption);
    expect(redemption?.getReference()).toBe('7');
    expect(redemption?.getDescriptionPretty()).toBe('Free<br />coffee');
    expect(redemption?.getRedeemedValue()).toBeNull();

    const offer = new UserOffer({ media: [{ uri: 'coffee.webp' }], is_redeemable: false });
    expect(offer.getImageUri()).toBe('coffee.webp');
    expect(offer.isRedeemable()).toBe(false);
  });

  it('return their price with its unit', () => {
    expect(new PunchhRedeemable({ points_required_to_redeem: 500 }).getPriceName()).toBe(
      '500 Glints',
    );
    const bare = new RewardStoreOffer({ price: 500 });
    expect([bare.getPriceName(), bare.getName(), bare.getImageUri()]).toEqual(['500', null, null]);
  });
});
