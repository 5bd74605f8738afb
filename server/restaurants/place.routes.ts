/*
 * Answers the address searches of three providers from one list of places. Each route passes its
 * text to `findPlaces` and reshapes the hits into the form that the provider's clients expect. The
 * routes share no state, but they do share the rules of `findPlaces`: blank text finds nothing,
 * and the text "storm" fails with status 500.
 */
import { Type } from 'typebox';
import type { Server } from '../platform/server.ts';
import { findPlaces, type AddressHit } from './places.ts';

export const PlaceQuery = Type.Object({
  query: Type.String(),
  layers: Type.Optional(Type.String()),
});
/**
 * Both are optional. `address` wins if a request has both, and a request with neither gets an
 * empty list.
 */
const GeocodeQuery = Type.Object({
  address: Type.Optional(Type.String()),
  place_id: Type.Optional(Type.String()),
});
const ByText = Type.Object({ text: Type.String() });

/** Address search. The app uses the Google and Mapbox routes as fallbacks. */
export function placeRoutes(server: Server): void {
  server.get(
    '/radar/search/autocomplete',
    { schema: { querystring: PlaceQuery } },
    async ({ query }) => ({ addresses: findPlaces(query.query, query.layers) }),
  );

  server.get(
    '/google/maps/api/geocode/json',
    { schema: { querystring: GeocodeQuery } },
    async ({ query }) => ({
      results: findPlaces(query.address ?? query.place_id ?? '').map(toGeocodeResult),
    }),
  );
  server.get(
    '/google/maps/api/place/autocomplete/json',
    { schema: { querystring: Type.Object({ input: Type.String() }) } },
    async ({ query }) => ({
      // The address is its own id, so the next two requests can find it again.
      predictions: findPlaces(query.input).map(({ formattedAddress }) => ({
        description: formattedAddress,
        place_id: formattedAddress,
      })),
    }),
  );
  // Several places can start with the same text, so this takes the first hit. Without a hit,
  // `result` is an empty object and not undefined, which JSON would leave out.
  server.get(
    '/google/maps/api/place/details/json',
    { schema: { querystring: Type.Object({ placeid: Type.String() }) } },
    async ({ query }) => ({ result: findPlaces(query.placeid).map(toGeocodeResult)[0] ?? {} }),
  );

  server.get(
    '/mapbox/geocoding/v5/mapbox.places/:text.json',
    { schema: { params: ByText } },
    async ({ params }) => ({ features: findPlaces(params.text).map(toFeature) }),
  );
}

/**
 * Lists the parts of the address as typed components. A town has no number or street, so the
 * filter drops these two instead of sending components without a name.
 */
function toGeocodeResult(hit: AddressHit) {
  const components = {
    street_number: hit.number,
    route: hit.street,
    locality: hit.city,
    administrative_area_level_1: hit.state,
    postal_code: hit.postalCode,
  };
  return {
    formatted_address: hit.formattedAddress,
    geometry: { location: { lat: hit.latitude, lng: hit.longitude } },
    address_components: Object.entries(components)
      .filter(([, name]) => name)
      .map(([type, name]) => ({ long_name: name, short_name: name, types: [type] })),
  };
}

/**
 * A town has no street, so its city becomes the text, and JSON leaves out the undefined `address`.
 * The geometry passes through as it is, because its coordinates already have the longitude first.
 */
function toFeature(hit: AddressHit) {
  return {
    place_name: hit.formattedAddress,
    text: hit.street ?? hit.city,
    address: hit.number,
    context: [
      { id: 'postcode.1', text: hit.postalCode },
      { id: 'place.1', text: hit.city },
      { id: 'region.1', text: hit.state },
    ],
    geometry: hit.geometry,
  };
}
