/*
 * Tests how the map component drives its map, using spies in place of the map library. The fake
 * provider hands out the same `map` object each time, so the tests observe the component through
 * the calls it receives. They cover the first drawing, a request to move to the device, and a
 * label that changes as time passes.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import { LocationStateActions } from '../../core/state/location-state/location-state.actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { aRestaurant, openOn } from '../../core/testing/records';
import { clock } from '../../core/time/clock';
import { refreshTimeSignals } from '../../core/time/present';
import { openScreen } from '../../shared/testing/open-screen';
import { DevicePosition } from '../device-position.service';
import { FinderMapComponent } from './finder-map.component';
import { RadarProviderService } from './radar-provider.service';

describe('the map of the finder', () => {
  const here = { latitude: 40.4, longitude: -87.6 };
  // Contains the methods that the component calls, because a missing one would throw inside an
  // effect.
  const map = {
    setLocations: vi.fn(),
    focusLocations: vi.fn(),
    updateLocationPins: vi.fn(),
    focusMap: vi.fn(),
    flyToMyLocation: vi.fn(),
    remove: vi.fn(),
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideAppStore(),
        provideRouter([]),
        { provide: RadarProviderService, useValue: { initMap: () => map } },
        { provide: DevicePosition, useValue: { position: signal(here) } },
      ],
    });
  });
  afterEach(() => clock.reset());

  it('shows all restaurants, and moves to the device’s position on request', async () => {
    // Has to be set before the screen opens, since the component reads its pin image once, when it
    // is created.
    TestBed.inject(ENVIRONMENT).mapDropletImageDesktop = '/own-pin.png';
    const screen = await openScreen(FinderMapComponent, { restaurants: [aRestaurant()] });

    expect(map.setLocations).toHaveBeenCalled();
    expect(map.flyToMyLocation).not.toHaveBeenCalled();
    expect(screen.element.querySelector('.map')?.getAttribute('style')).toContain('/own-pin.png');

    // The position was known from the start, so this request alone triggers the flight.
    TestBed.inject(LocationStateActions).requestFlyToLocation(true);
    await screen.fixture.whenStable();
    expect(map.flyToMyLocation).toHaveBeenCalledWith(here, 12);
  });

  it('does not move when a restaurant closes', async () => {
    // The component reads the URL once, when it is created. Outside the waitlist area its labels
    // would stay empty and "Closed" would never appear.
    vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/waitlist');
    clock.set(Date.parse('2026-03-10T14:00:00Z'));
    const calendar = [{ type: 'business' as const, ranges: [openOn(10, '07:00', '14:30')] }];
    const cuvel = { oloEngageMerchantId: 'm-1001' };
    const restaurants = [aRestaurant({ calendars: { calendar }, cuvel })];
    const screen = await openScreen(FinderMapComponent, { restaurants });
    // The first drawing already focused the restaurants. Clearing that call lets the last
    // assertion see just what happens after closing time.
    map.focusLocations.mockClear();

    clock.set(Date.parse('2026-03-10T20:00:00Z'));
    refreshTimeSignals();
    await screen.fixture.whenStable();
    // The new label gives new pins, but the restaurant's ID is unchanged, so the pins are replaced
    // without moving the map.
    const closed = [expect.objectContaining({ label: 'Closed' })];
    expect(map.setLocations).toHaveBeenLastCalledWith(closed);
    expect(map.focusLocations).not.toHaveBeenCalled();
  });
});
