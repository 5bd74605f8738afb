import { GeocodeData } from './geocode-data';
import { GeocodeResponse } from './geocode-response';
import { GeocodeResult } from './geocode-result';

const component = (type: string, name: string, short_name = name) => ({
  types: ['political', type],
  long_name: name,
  short_name,
});

const google = (): GeocodeData => ({
  formatted_address: '40 Market St, Quillhaven, IL 60991, USA',
  geometry: { location: { lat: 40.4, lng: -87.6 } },
  address_components: [
    component('street_number', '40'),
    component('route', 'Market St'),
    component('neighborhood', 'Quillhaven'),
    component('administrative_area_level_1', 'Illinois', 'IL'),
    component('postal_code', '60991'),
  ],
});

const mapbox = (): GeocodeData => ({
  type: 'Feature',
  place_name: '40 Market St, Quillhaven, Illinois 60991, United States',
  address: '40',
  text: 'Market St',
  geometry: { coordinates: [-87.6, 40.4] },
  context: [
    { id: 'postcode.1', text: '60991' },
    { id: 'place.1', text: 'Quillhaven' },
    { id: 'region.1', text: 'Illinois', short_code: 'US-IL' },
  ],
});

const radar = (): GeocodeData => ({
  provider: 'radar',
  formattedAddress: '40 Market St, Quillhaven, IL 60991 USA',
  geometry: { coordinates: [-87.6, 40.4] },
  number: '40',
  street: 'Market St',
  city: 'Quillhaven',
  state: 'IL',
  postalCode: '60991',
});

describe('a geocoded address', () => {
  it.each([
    { from: 'Google', data: google(), address: '40 Market St, Quillhaven, IL 60991, USA' },
    { from: 'Mapbox', data: mapbox(), address: '40 Market St, Quillhaven, IL, 60991' },
    { from: 'Radar', data: radar(), address: '40 Market St, Quillhaven, IL, 60991' },
  ])('from $from is converted to the common format', ({ data, address }) => {
    const response = new GeocodeResponse(data);

    expect(response).toMatchObject({ address, latitude: 40.4, longitude: -87.6 });
    expect(response.parsedAddress).toMatchObject({
      number: '40',
      street: '40 Market St',
      city: 'Quillhaven',
      state: 'IL',
      postal: '60991',
    });
    expect(response.parsedAddress?.isComplete()).toBe(true);
  });

  it('without a house number or postal code is incomplete', () => {
    const noPostal = google();
    noPostal.address_components?.pop();
    const { parsedAddress: fromGoogle } = new GeocodeResponse(noPostal);
    expect(fromGoogle?.isComplete()).toBe(false);
    expect(fromGoogle).not.toHaveProperty('street');

    const town = { ...radar(), number: undefined, street: undefined, postalCode: undefined };
    const { parsedAddress: fromRadar } = new GeocodeResponse(town);
    expect(fromRadar?.isComplete()).toBe(false);
    expect(fromRadar?.format()).toBe('Quillhaven, IL');
  });
});

describe('a suggestion', () => {
  it.each([
    { from: 'Radar', data: radar(), address: '40 Market St, Quillhaven, IL 60991 USA' },
    { from: 'Mapbox', data: mapbox(), address: '40 Market St, Quillhaven, IL, 60991' },
  ])('from $from has a text and coordinates', ({ data, address }) => {
    const result = new GeocodeResult(data);
    expect(result.address).toBe(address);
    expect(result.geocodeResponse).toMatchObject({ latitude: 40.4, longitude: -87.6 });
  });

  it('from Google has no coordinates yet', () => {
    const result = new GeocodeResult({ description: '40 Market St', place_id: 'p1' });
    expect(result).toMatchObject({ address: '40 Market St', place_id: 'p1' });
    expect(result.geocodeResponse).toBeUndefined();
  });
});
