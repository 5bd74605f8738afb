/*
 * Checks what a tap on a map pin opens, in the finder itself and after a tap in the favorite
 * picker. The map is a fake that hands its pins and its tap callback to two variables shared by
 * the tests. `tap` needs both, so a screen must have opened its map before a test calls it.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { CustomLightweightLocationFinderComponent } from '../custom-lightweight-location-finder.component';
import { RadarProviderService } from '../map/radar-provider.service';
import { setUpFakePosition } from '../testing/set-up-fake-position';
import { CustomLocationFinderComponent } from './custom-location-finder.component';

describe('a tap on a map pin', () => {
  setUpLocalPlatform();
  let overlays: FakeOverlays;
  let pins: Restaurant[];
  let tapPin: (restaurant: Restaurant) => void;

  beforeEach(async () => {
    overlays = setUpOverlays();
    pins = [];
    // Takes the place of the map's entry point and keeps the callback that reports taps. Of the
    // map's methods, `setLocations` alone does something: it records the restaurants, so that
    // `tap` can look one up by name.
    const initMap = (_container: HTMLElement, choose: typeof tapPin) => {
      tapPin = choose;
      return {
        setLocations: (all: { restaurant: Restaurant }[]) =>
          (pins = all.map(({ restaurant }) => restaurant)),
        focusLocations() {},
        updateLocationPins() {},
        focusMap() {},
        remove() {},
      };
    };
    TestBed.configureTestingModule({
      imports: [CustomLocationFinderComponent, CustomLightweightLocationFinderComponent],
      providers: [provideRouter([]), { provide: RadarProviderService, useValue: { initMap } }],
    });
    await TestBed.compileComponents();
    await signInDana();
  });
  afterEach(() => vi.unstubAllGlobals());

  async function tap(name: string): Promise<void> {
    // Pins arrive some time after the map opens, so this polls until a restaurant with that name
    // is among them.
    const pin = await vi.waitUntil(() => pins.find((restaurant) => restaurant.name === name));
    tapPin(pin);
  }

  it('opens the restaurant from the list of nearby ones', async () => {
    const device = setUpFakePosition();
    const finder = await openScreen(CustomLocationFinderComponent);
    await device.isAt(40.4, -87.6);
    await finder.press('Show Map');
    // Leaves the nearby list, so that the later check of the Nearby tab shows that the tap
    // switched back to it.
    await finder.press('Favorites');
    const scroll = vi.spyOn(Element.prototype, 'scrollIntoView');

    await tap('Foundry Row');

    await vi.waitFor(() => expect(overlays.show).toHaveBeenCalled(), 3000);
    expect(finder.find('Nearby')?.ariaSelected).toBe('true');
    expect(overlays.show.mock.lastCall?.[1]).toMatchObject({ location: { name: 'Foundry Row' } });
    expect(scroll.mock.contexts.at(-1)).toMatchObject({ id: 'location-card-7002' });
  });

  it('opens nothing in the finder if the guest is choosing a favorite', async () => {
    const device = setUpFakePosition();
    const picker = await openScreen(CustomLightweightLocationFinderComponent);
    await device.isAt(40.4, -87.6);
    await picker.press('Show Map');
    await tap('Foundry Row');
    // The picker is gone before the finder opens. A choice kept in a service common to both would
    // still be there and would open the restaurant.
    picker.fixture.destroy();

    const finder = await openScreen(CustomLocationFinderComponent);
    await device.isAt(40.4, -87.6);
    await vi.waitFor(() => expect(finder.text()).toContain('Foundry Row'));
    // A call that must not happen can't be waited for, so an overlay gets 1.1 seconds to appear
    // before the calls are counted.
    await new Promise((resolve) => setTimeout(resolve, 1100));
    expect(overlays.show.mock.calls).toHaveLength(0);
  });
});
