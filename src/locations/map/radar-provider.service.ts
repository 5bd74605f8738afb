import { inject, Injectable } from '@angular/core';
import type { LngLatBounds, Map as LibraryMap, MapOptions, Marker } from 'maplibre-gl';
import Radar from 'radar-sdk-js';
import type { MapPoint } from '../../api/locations/cuvel-location.service';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import type { Restaurant } from '../../core/restaurant/restaurant';
import type { MapPin, MapProvider, RestaurantMap } from './restaurant-map';

const { maplibregl } = Radar.ui;

const logger = new LoggerService('RadarProvider');

/** The center of the USA. */
const mapCenter: MapPoint = { latitude: 39.8283, longitude: -98.5795 };

/** Creates maps by Radar. Without a Radar key, `radarMapStyle` is the URL of another map style. */
@Injectable({ providedIn: 'root' })
export class RadarProviderService implements MapProvider {
  private readonly environment = inject(ENVIRONMENT);

  initMap(container: HTMLElement, choose: (restaurant: Restaurant) => void): RestaurantMap {
    const { radarKey, radarMapStyle, radarMapZoomDesktop, radarMapZoomMobile } = this.environment;
    const isNarrow = container.clientWidth < 612;
    const options: MapOptions = {
      container,
      style: radarMapStyle || 'radar-default-v1',
      center: lngLat(mapCenter),
      zoom: Number(isNarrow ? radarMapZoomMobile : radarMapZoomDesktop),
      dragRotate: false,
    };
    if (!radarKey) {
      const map = new maplibregl.Map(options);
      // Radar's maps have the same buttons.
      map.addControl(new maplibregl.NavigationControl({ showCompass: false }), 'bottom-right');
      return new PinnedMap(map, choose);
    }
    Radar.initialize(radarKey);
    return new PinnedMap(Radar.ui.map(options), choose);
  }
}

class PinnedMap implements RestaurantMap {
  private markers: Marker[] = [];

  constructor(
    private readonly map: LibraryMap,
    private readonly choose: (restaurant: Restaurant) => void,
  ) {
    // A missing map tile doesn't affect the pins. Without this handler, the library logs the error
    // to the console itself.
    map.on('error', ({ error }) => logger.warn('a piece of the map is missing: ', error));
  }

  setLocations(pins: MapPin[]): void {
    for (const marker of this.markers) marker.remove();
    this.markers = pins.map((pin) =>
      new maplibregl.Marker({ element: this.draw(pin), anchor: 'bottom' })
        .setLngLat(lngLat(pin.restaurant))
        .addTo(this.map),
    );
  }

  focusLocations(): void {
    const places = this.markers.map((marker) => marker.getLngLat());
    const [first] = places;
    if (!first) return;
    const bounds = places.reduce(
      (all: LngLatBounds, place) => all.extend(place),
      new maplibregl.LngLatBounds(first, first),
    );
    this.map.fitBounds(bounds, {
      // The buttons of the map are on the right.
      padding: { top: 90, right: 84, bottom: 20, left: 40 },
      maxZoom: 16,
      animate: false,
    });
  }

  private draw({ restaurant, label }: MapPin): HTMLElement {
    const marker = document.createElement('button');
    marker.type = 'button';
    marker.id = `custom-marker-${restaurant.id}`;
    marker.className = 'custom-marker';
    marker.setAttribute('locationid', `${restaurant.id}`);
    marker.setAttribute('aria-label', [restaurant.name, label].filter(Boolean).join(', '));
    marker.addEventListener('click', () => this.choose(restaurant));
    if (label) {
      const popup = document.createElement('span');
      popup.id = `custom-popup-${restaurant.id}`;
      popup.className = 'custom-popup';
      popup.textContent = label;
      marker.append(popup);
    }
    return marker;
  }

  updateLocationPins(locationId: number | null): void {
    for (const element of this.markers.map((marker) => marker.getElement())) {
      const isSelected = element.getAttribute('locationid') === `${locationId}`;
      element.classList.toggle('selected', isSelected);
    }
  }

  focusMap(center: MapPoint, zoom: number): void {
    this.map.jumpTo({ center: lngLat(center), zoom });
  }

  flyToMyLocation(position: MapPoint, zoom: number): void {
    this.map.flyTo({ center: lngLat(position), zoom });
  }

  remove(): void {
    this.map.remove();
  }
}

function lngLat({ latitude, longitude }: MapPoint): [number, number] {
  return [longitude, latitude];
}
