/*
 * Checks how data of a loyalty provider is merged into the app's state: pictures into the rewards,
 * and a favorite restaurant into the favorites. Dana is signed in before each test, and spies on
 * the provider stand in for its responses.
 */
import { TestBed } from '@angular/core/testing';
import { ENVIRONMENT } from '../../core/config/environment';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import { LoyaltyReward } from '../../core/loyalty/loyalty-reward';
import { signInDana } from '../testing/local-platform';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('a loyalty program', () => {
  const flows = setUpLocalPlatform();
  beforeEach(signInDana);

  it("offers each reward once, with its provider's picture", async () => {
    const juice = { reference: 'juice', label: 'Free Juice' };
    const theirs = new LoyaltyReward({ reference: 'juice', imageurl: 'juice.webp' });
    const program = TestBed.inject(CuvelLoyaltyProvider);
    vi.spyOn(program, 'getLoyaltyRewards').mockReturnValue([theirs]);
    // Juice comes twice, and toast has no counterpart at the provider, so its reward is expected
    // without a check of its picture.
    flows.answer('GET /olo/users/qualifyingrewards', {
      rewards: [juice, { reference: 'toast', label: 'Free Toast' }, juice],
    });
    // `getRewards()` returns early without a basket, because it needs the restaurant's id.
    await flows.actions.createBasket(7001);

    await flows.actions.getRewards();

    expect(flows.state.rewards).toMatchObject([
      { label: 'Free Juice', loyaltyProviderImageUrl: 'juice.webp' },
      { label: 'Free Toast' },
    ]);
    expect(flows.state.loyaltyScheme).toBeDefined();
  });

  it('adds its favorite restaurant as the first of the favorites', async () => {
    Object.assign(TestBed.inject(ENVIRONMENT), { sessionm: true, loyaltyProvider: 'SESSIONM' });
    // The provider has its own restaurant numbers: its '102' is expected as the restaurant with id
    // 7002.
    const member = { user_profile: { favorite_location_1: '102' } };
    const program = TestBed.inject(CuvelLoyaltyProvider);
    vi.spyOn(program, 'getLoyaltyProfile').mockResolvedValue(member);

    await flows.actions.getUserFavoriteLocations();

    expect(flows.state.favoriteLocations?.[0]).toMatchObject({ id: 7002, externalFavorite: true });
  });
});
