import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Observable } from 'rxjs';
import { Environment } from '../../core/config/environment.type';
import { clock } from '../../core/time/clock';
import { setUpFakeApi } from '../testing/set-up-api';
import { FakeServer, SentRequest } from '../testing/fake-server';
import { CuvelLocationService } from './cuvel-location.service';

const radar = { radarBaseUrl: 'https://radar.test', radarKey: 'radar-key' };
const google = { geocodeProvider: 'google' } as const;
const mapbox = { geocodeProvider: 'mapbox' } as const;

const place = { address: '40 Market St', geometry: { coordinates: [-87.6, 40.4] } };
const nothingFound = { addresses: [], results: [], features: [], predictions: [] };
const until = (to: string) => ({
  cuvel: 'calendars',
  cuvel_calendars_from: '20260309',
  cuvel_calendars_to: to,
});

describe('the location client', () => {
  beforeEach(() => clock.set(Date.parse('2026-03-10T14:00:00Z')));
  afterEach(() => clock.reset());

  function play(settings: Partial<Environment> = {}): {
    server: FakeServer;
    client: CuvelLocationService;
  } {
    const server = setUpFakeApi({ ...radar, ...settings });
    return { server, client: TestBed.inject(CuvelLocationService) };
  }

  interface Expected extends Partial<Omit<SentRequest, 'call' | 'headers'>> {
    ask: (client: CuvelLocationService) => Promise<unknown> | Observable<unknown>;
    call: string;
    settings?: Partial<Environment>;
    answer?: unknown;
  }

  it.each<Expected>([
    {
      ask: (client) => client.search(40.4, -87.6),
      call: 'GET /stores/near',
      query: {
        lat: '40.4',
        long: '-87.6',
        radius: '30',
        limit: '6',
        ...until('20260317'),
        cuvel_exclude_extref: '999',
      },
      caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'restaurants' },
    },
    {
      ask: (client) => client.search(40.4, -87.6, 5, 2),
      settings: { hiddenLocationExtRefs: [], supportsAPIv5: false },
      call: 'GET /restaurants/near',
      query: {
        lat: '40.4',
        long: '-87.6',
        radius: '5',
        limit: '2',
        ...until('20260317'),
        cuvel_exclude_extref: '',
      },
      caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'restaurants' },
    },
    {
      ask: (client) => client.locations(),
      call: 'GET /stores/',
      query: until('20260317'),
      caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'restaurants' },
    },
    {
      ask: (client) => client.location('Käse & Brot/2', false, true),
      settings: { maxCalendarDayRequest: 3 },
      call: 'GET /stores/byslug/K%C3%A4se%20%26%20Brot%2F2',
      query: until('20260313'),
      caching: {
        'ui-cache-ttl': '300',
        'ui-transformer': 'restaurant',
        'ui-cache-key': 'Käse & Brot/2-info',
        'ui-update-cache': '1',
      },
      answer: null,
    },
    {
      ask: (client) => client.locationByRef('101'),
      call: 'GET /stores/byref/101',
      query: until('20260320'),
      caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'restaurantByRef' },
    },
    {
      ask: (client) => client.getLocationEvents(),
      call: 'GET /mornvale/events/0',
    },
    {
      ask: (client) => client.googlePlaceSearch('12 Tailor', 'session', 40.4, -87.6, true),
      call: 'GET /google/maps/api/place/autocomplete/json',
      query: {
        input: '12 Tailor',
        radius: '32187',
        types: '(regions)',
        components: 'country:us|country:pr|country:vi|country:gu|country:ca',
        location: '40.4,-87.6',
        sessiontoken: 'session',
      },
    },
    {
      ask: (client) => client.mapBoxPlaceSearch('1/2 A? #3', 40.4, -87.6, false, ['poi', 'place']),
      call: 'GET /mapbox/geocoding/v5/mapbox.places/1%2F2%20A%3F%20%233.json',
      query: { types: 'poi,place', country: 'us,pr,vi,gu,mp,ca', proximity: '-87.6,40.4' },
    },
    {
      ask: (client) => client.radarPlaceSearch('A & B/C? #3'),
      call: 'GET https://radar.test/v1/search/autocomplete',
      query: { query: 'A & B/C? #3', layers: 'address', country: 'US' },
    },
    {
      ask: (client) => client.radarPlaceSearch('Quill', true),
      settings: { radarLimitRegionOnly: '' },
      call: 'GET https://radar.test/v1/search/autocomplete',
      query: { query: 'Quill', country: 'US' },
    },
    {
      ask: (client) => client.geocodeByPlaceId('p1'),
      call: 'GET /google/maps/api/geocode/json',
      query: { place_id: 'p1' },
    },
    {
      ask: (client) => client.placesDetail('p1', 'session'),
      call: 'GET /google/maps/api/place/details/json',
      query: { placeid: 'p1', fields: 'address_component,geometry', sessiontoken: 'session' },
      answer: { result: {} },
    },
    {
      ask: (client) => client.geocodeSearch('12 Tailor'),
      call: 'GET https://radar.test/v1/search/autocomplete',
      query: { query: '12 Tailor' },
    },
    {
      ask: (client) =>
        client.geocodeSearch(
          '12 Tailor',
          {
            southWest: { latitude: 40, longitude: -88 },
            northEast: { latitude: 41, longitude: -87 },
          },
          true,
        ),
      call: 'GET /google/maps/api/geocode/json',
      query: {
        address: '12 Tailor',
        region: 'us',
        components: 'country:us|country:ca',
        bounds: '40,-88|41,-87',
      },
    },
    {
      ask: (client) => client.geocodeSearch('Tailor', null, true),
      settings: { ...mapbox, geocodeFallback: null },
      call: 'GET /mapbox/geocoding/v5/mapbox.places/Tailor.json',
      query: { country: 'us,pr,vi,gu,mp,ca' },
    },
    {
      ask: (client) => client.addressSearch('12 Tailor'),
      call: 'GET https://radar.test/v1/geocode/forward',
      query: { query: '12 Tailor' },
    },
    {
      ask: (client) => client.addressSearch('12 Tailor'),
      settings: google,
      call: 'GET /google/maps/api/geocode/json',
      query: { address: '12 Tailor' },
    },
  ])('sends $call', async ({ ask, call, settings, answer, ...sent }) => {
    const { server, client } = play(settings);
    server.answer(call, answer === undefined ? { ...nothingFound, restaurants: [] } : answer);

    const asked = ask(client);
    await (asked instanceof Observable ? firstValueFrom(asked) : asked);

    const [{ query, caching, body, headers }] = server.requests as [SentRequest];
    expect(server.requests.map((request) => request.call)).toEqual([call]);
    expect({ query, caching, body }).toEqual({ query: {}, caching: {}, body: null, ...sent });
    if (call.includes('radar.test')) expect(headers['Authorization']).toBe('radar-key');
  });

  describe('loading a restaurant', () => {
    const byId = 'GET /stores/by-id-ref-or-slug/123';
    const bySlug = 'GET /stores/byslug/123';

    it.each([
      { key: 123, unknown: [], asked: [byId, bySlug] },
      { key: '123', unknown: undefined, asked: [byId, bySlug] },
      { key: 'tailor', unknown: undefined, asked: ['GET /stores/byslug/tailor'] },
    ])('by the unknown key $key returns nothing after $asked', async ({ key, unknown, asked }) => {
      const { server, client } = play();
      if (unknown) server.answer(byId, unknown);

      await expect(client.location(key)).resolves.toBeUndefined();
      expect(server.requests.map(({ call }) => call)).toEqual(asked);
    });

    it('by its id uses another URL for some brands', async () => {
      const { server, client } = play({ apiClientId: 'tarnbrook' });
      server.answer('GET /stores/123', { id: 123 });
      server.answer('GET /olo/restaurants/123/menu', { id: 123, categories: [] });

      await expect(client.location(123)).resolves.toMatchObject({ id: 123, menu: { id: 123 } });
    });

    it('fails if the server does', async () => {
      const { server, client } = play();
      server.answer(byId, {}, 503);
      await expect(client.location(123)).rejects.toMatchObject({ status: 503 });
    });
  });

  it.each([
    {
      settings: {},
      call: 'GET https://radar.test/v1/geocode/forward',
      answer: { addresses: [place] },
    },
    {
      settings: mapbox,
      call: 'GET /mapbox/geocoding/v5/mapbox.places/Market.json',
      answer: { features: [place] },
    },
    {
      settings: google,
      call: 'GET /google/maps/api/geocode/json',
      answer: { results: [{ geometry: { location: { lat: 40.4, lng: -87.6 } } }] },
    },
  ])('searches around the address from $call', async ({ settings, call, answer }) => {
    const { server, client } = play(settings);
    server.answer(call, answer);
    server.answer('GET /stores/near', { restaurants: [{ id: 7001 }] });

    await expect(client.addressSearch('Market')).resolves.toMatchObject([{ id: 7001 }]);
    expect(server.requests[1]?.query).toMatchObject({ lat: '40.4', long: '-87.6' });
  });

  describe('when a provider fails, a search for places', () => {
    const googleCall = 'GET /google/maps/api/place/autocomplete/json';
    const mapboxCall = 'GET /mapbox/geocoding/v5/mapbox.places/Market.json';
    const radarCall = 'GET https://radar.test/v1/search/autocomplete';

    it.each([
      { provider: 'google', fallback: 'google', asked: [googleCall, mapboxCall] },
      { provider: 'mapbox', fallback: 'google', asked: [mapboxCall, googleCall] },
      { provider: 'mapbox', fallback: null, asked: [mapboxCall] },
      { provider: 'radar', fallback: 'google', asked: [radarCall] },
    ] as const)(
      'at $provider with the fallback $fallback asks $asked',
      async ({ provider, fallback, asked }) => {
        const { server, client } = play({ geocodeProvider: provider, geocodeFallback: fallback });
        for (const call of asked) server.answer(call, {}, 503);

        await expect(client.placesSearch('Market')).rejects.toMatchObject({ status: 503 });
        expect(server.requests.map(({ call }) => call)).toEqual(asked);
      },
    );
  });
});
