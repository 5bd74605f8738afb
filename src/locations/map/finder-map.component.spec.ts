import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import { LocationStateActions } from '../../core/state/location-state/location-state.actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { aRestaurant } from '../../core/testing/records';
import { openScreen } from '../../shared/testing/open-screen';
import { DevicePosition } from '../device-position.service';
import { FinderMapComponent } from './finder-map.component';
import { RadarProviderService } from './radar-provider.service';

describe('the map of the finder', () => {
  const here = { latitude: 40.4, longitude: -87.6 };
  const map = {
    setLocations: vi.fn(),
    updateLocationPins: vi.fn(),
    focusMap: vi.fn(),
    flyToMyLocation: vi.fn(),
    remove: vi.fn(),
  };

  it('shows all restaurants, and stays with the device when it is asked to', async () => {
    TestBed.configureTestingModule({
      providers: [
        provideAppStore(),
        provideRouter([]),
        { provide: RadarProviderService, useValue: { initMap: () => map } },
        { provide: DevicePosition, useValue: { position: signal(here) } },
      ],
    });
    TestBed.inject(ENVIRONMENT).mapDropletImageDesktop = '/own-pin.png';
    const screen = await openScreen(FinderMapComponent, { restaurants: [aRestaurant()] });

    expect(map.setLocations).toHaveBeenCalled();
    expect(map.flyToMyLocation).not.toHaveBeenCalled();
    expect(screen.element.querySelector('.map')?.getAttribute('style')).toContain('/own-pin.png');

    TestBed.inject(LocationStateActions).requestFlyToLocation(true);
    await screen.fixture.whenStable();
    expect(map.flyToMyLocation).toHaveBeenCalledWith(here, 12);
  });
});
