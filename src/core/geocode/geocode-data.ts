import { AddressComponent } from './address-component';

/** A place as Google, Mapbox or Radar returns it. */
export interface GeocodeData {
  geometry?: {
    /** Google's format. */
    location?: { lat: number; lng: number };
    /** Format of Mapbox and Radar: longitude first, as in GeoJSON. */
    coordinates?: [number, number];
  };

  // Google
  formatted_address?: string;
  description?: string;
  place_id?: string;
  address_components?: Partial<AddressComponent>[];

  // Mapbox
  type?: string;
  place_name?: string;
  text?: string;
  address?: string;
  context?: { id: string; text?: string; short_code?: string }[];

  // Radar
  provider?: string;
  formattedAddress?: string;
  number?: string;
  street?: string;
  unit?: string;
  city?: string;
  state?: string;
  postalCode?: string;
  addressLabel?: string;
  placeLabel?: string;
}
