import type { MapPoint } from '../../api/locations/cuvel-location.service';
import type { Restaurant } from '../../core/restaurant/restaurant';

/** A restaurant on a map. */
export interface MapPin {
  restaurant: Restaurant;
  /** A few words that stand over it. */
  label?: string;
}

/** What the finders ask of a map, whoever draws it. */
export interface RestaurantMap {
  /** Shows these restaurants and no others. */
  setLocations(pins: MapPin[]): void;
  /** Moves the view so that it holds them all. */
  focusLocations(): void;
  /** Highlights a restaurant, or none. */
  updateLocationPins(locationId: number | null): void;
  focusMap(center: MapPoint, zoom: number): void;
  /** The same, with the way there in sight. */
  flyToMyLocation(position: MapPoint, zoom: number): void;
  remove(): void;
}

export interface MapProvider {
  /** Draws a map into an element; fails where it cannot. */
  initMap(container: HTMLElement, choose: (restaurant: Restaurant) => void): RestaurantMap;
}
