/*
 * Checks how the list of recent restaurants copes when the platform refuses to return one of them,
 * and when it refuses both.
 */
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { openScreen } from '../../shared/testing/open-screen';
import { KnownRestaurantsComponent } from './known-restaurants.component';

describe('the restaurants that a user has ordered from', () => {
  const flows = setUpLocalPlatform();

  it('are shown even if one of them cannot be loaded', async () => {
    await signInDana();
    flows.refuse('GET /stores/by-id-ref-or-slug/7002', 500);

    const list = await openScreen(KnownRestaurantsComponent, { kind: 'recents' });

    await vi.waitFor(() => expect(list.text()).toContain('Market Street'));
    // Checked after Market Street has appeared. Earlier, Foundry Row would be absent simply
    // because nothing had been loaded.
    expect(list.text()).not.toContain('Foundry Row');
  });

  it('show an error instead of an empty list if none of them can be loaded', async () => {
    await signInDana();
    // Refuses both restaurants of the user's orders, so that there are orders but no restaurant to
    // show for them.
    for (const id of [7001, 7002]) flows.refuse(`GET /stores/by-id-ref-or-slug/${id}`, 500);

    const list = await openScreen(KnownRestaurantsComponent, { kind: 'recents' });

    await vi.waitFor(() => expect(list.find('Refresh')).toBeDefined());
  });
});
