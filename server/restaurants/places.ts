import { PlatformError } from '../platform/platform-error.ts';

interface Place {
  number?: string;
  street?: string;
  city: string;
  state: string;
  postalCode: string;
  position: [latitude: number, longitude: number];
}

/** All results of the address search. */
const places: Place[] = [
  address('12', 'Tailor St', 'Quillhaven', 'IL', '60991', [40.396, -87.605]),
  address('40', 'Market St', 'Quillhaven', 'IL', '60991', [40.4, -87.6]),
  address('8', 'Ferry Lane', 'Quillhaven', 'IL', '60993', [40.404, -87.556]),
  // Has no house number, so the app rejects it for delivery.
  address(undefined, 'Orchard Lane', 'Quillhaven', 'IL', '60992', [40.375, -87.63]),
  address('3', 'Mill Race', 'Harrowby', 'IL', '60995', [40.305, -87.74]),
  address('1', 'Far Acre Rd', 'Nettlefield', 'IL', '61899', [41.2, -87.6]),
  town('Quillhaven', 'IL', '60991', [40.4, -87.6]),
  town('Quillhaven Airport', 'IL', '60994', [40.47, -87.7]),
  town('East Quillhaven', 'IN', '47991', [40.402, -87.48]),
  town('Harrowby', 'IL', '60995', [40.3, -87.75]),
];

function address(
  number: string | undefined,
  street: string,
  city: string,
  state: string,
  postalCode: string,
  position: Place['position'],
): Place {
  return { number, street, city, state, postalCode, position };
}

function town(city: string, state: string, postalCode: string, position: Place['position']): Place {
  return { city, state, postalCode, position };
}

/** Matches the apartment in "12 Tailor St Apt 4" and "12 Tailor St, #4". */
const unitPattern = /[\s,]+(?:apt\.? |#)(\w+)/i;

/** A result of the address search. `coordinates` are longitude, then latitude. */
export interface AddressHit {
  addressLabel: string;
  placeLabel: string;
  formattedAddress: string;
  number?: string;
  street?: string;
  unit?: string;
  city: string;
  state: string;
  postalCode: string;
  latitude: number;
  longitude: number;
  geometry: { type: 'Point'; coordinates: [longitude: number, latitude: number] };
}

/**
 * Finds places that start with the text. `layers` limits the results to "address", or to
 * "postalCode" and "locality", which both mean towns here.
 */
export function findPlaces(text: string, layers = ''): AddressHit[] {
  const unit = unitPattern.exec(text)?.[1];
  const wanted = normalize(text.replace(unitPattern, ''));
  if (wanted === 'storm') throw new PlatformError(500, 'The address search is resting.');
  if (!wanted) return [];
  return places
    .filter(({ street }) => !layers || layers.includes('address') === Boolean(street))
    .map(toHit)
    .filter((hit) =>
      [hit.formattedAddress, hit.street, hit.city, hit.postalCode].some((start) =>
        normalize(start ?? '').startsWith(wanted),
      ),
    )
    .map((hit) => (hit.number ? { ...hit, unit } : hit));
}

export function nearestAddress(latitude: number, longitude: number): AddressHit | undefined {
  const distanceTo = ({ position: [north, east] }: Place) =>
    Math.hypot(north - latitude, east - longitude);
  return places
    .filter(({ number }) => number)
    .sort((first, second) => distanceTo(first) - distanceTo(second))
    .map(toHit)[0];
}

/**
 * Normalizes a text for comparison. Ignores commas, case and the last four digits of long ZIP
 * codes.
 */
function normalize(text: string): string {
  return text
    .toLowerCase()
    .replace(/(\d{5})-\d{4}/, '$1')
    .replace(/[\s,]+/g, ' ')
    .trim();
}

function toHit({ position: [latitude, longitude], ...place }: Place): AddressHit {
  const { number, street, city, state, postalCode } = place;
  const addressLabel = street ? [number, street].filter(Boolean).join(' ') : city;
  const region = `${state} ${postalCode} USA`;
  return {
    addressLabel,
    placeLabel: '',
    formattedAddress: street ? `${addressLabel}, ${city}, ${region}` : `${city}, ${region}`,
    ...place,
    latitude,
    longitude,
    geometry: { type: 'Point', coordinates: [longitude, latitude] },
  };
}
