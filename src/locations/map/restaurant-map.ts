import type { MapPoint } from '../../api/locations/cuvel-location.service';
import type { Restaurant } from '../../core/restaurant/restaurant';

export interface MapPin {
  restaurant: Restaurant;
  /** A short text above the pin. */
  label?: string;
}

/** The map functions that the finders use, independent of the map library. */
export interface RestaurantMap {
  /** Replaces all pins. */
  setLocations(pins: MapPin[]): void;
  /** Moves the view so that all pins are visible. */
  focusLocations(): void;
  /** Highlights the restaurant's pin; null highlights none. */
  updateLocationPins(locationId: number | null): void;
  focusMap(center: MapPoint, zoom: number): void;
  /** Like `focusMap`, but animated. */
  flyToMyLocation(position: MapPoint, zoom: number): void;
  remove(): void;
}

export interface MapProvider {
  /**
   * Creates a map in the element, or throws if that isn't possible. `choose` is called for a
   * tapped pin.
   */
  initMap(container: HTMLElement, choose: (restaurant: Restaurant) => void): RestaurantMap;
}
