import { TestBed } from '@angular/core/testing';
import { setUpFakeApi } from '../../api/testing/set-up-api';
import { FakeServer } from '../../api/testing/fake-server';
import type { GeocodeResponse } from '../../core/geocode/geocode-response';
import { LOGGED_OUT } from '../../shared/account/logged-out';
import { CustomLocationSearchComponent } from './custom-location-search.component';

const call = 'GET /radar/search/autocomplete';
const town = (city: string, postalCode: string) => ({
  formattedAddress: `${city}, IL ${postalCode} USA`,
  ...{ city, state: 'IL', postalCode, number: undefined, street: undefined },
  geometry: { coordinates: [-87.6, 40.4] },
});

describe('the search box', () => {
  let server: FakeServer;

  beforeEach(() => {
    server = setUpFakeApi({ locationSearchDebounce: 20 });
    server.answer(call, { addresses: [town('Quillhaven', '60991'), town('Harrowby', '60995')] });
  });

  async function open({ forDelivery = false } = {}) {
    const fixture = TestBed.createComponent(CustomLocationSearchComponent);
    fixture.componentRef.setInput('forDelivery', forDelivery);
    const places: GeocodeResponse[] = [];
    fixture.componentInstance.placeChange.subscribe((place) => places.push(place));
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const input = page.querySelector('input')!;
    const options = () => [...page.querySelectorAll<HTMLElement>('[role=option]')];
    return {
      places,
      input,
      text: () => page.textContent,
      options: () => options().map((option) => option.textContent!.trim()),
      type(text: string) {
        input.value = text;
        input.dispatchEvent(new Event('input'));
      },
      async tapSearch() {
        page.querySelector<HTMLElement>('[aria-label=Search]')!.click();
        await fixture.whenStable();
      },
      async press(key: string) {
        input.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }));
        await fixture.whenStable();
      },
      async listed(count: number) {
        await vi.waitFor(() => expect(options()).toHaveLength(count));
      },
    };
  }

  it('sends one request for text typed without a pause', async () => {
    const box = await open();
    for (const text of ['q', 'qu', 'qui']) box.type(text);
    await box.listed(2);

    expect(server.requests.map(({ query }) => query['query'])).toEqual(['qui']);
    expect(box.options()).toEqual(['Quillhaven, IL, 60991', 'Harrowby, IL, 60995']);
  });

  it('is cleared when the user signs out', async () => {
    const box = await open({ forDelivery: true });
    box.type('12 Tailor St');
    await box.listed(2);
    TestBed.inject(LOGGED_OUT).next();
    await box.listed(0);
    expect(box.input.value).toBe('');
  });

  it('ignores the response to an earlier text', async () => {
    const found = [town('Harrowby', '60995')];
    server.answer(call, { addresses: [] });
    const box = await open();
    box.type('h');
    await vi.waitUntil(() => server.count(call) === 1);
    server.answer(call, { addresses: found });
    box.type('ha');
    await box.listed(1);
    expect(box.text()).not.toContain("We can't find");

    server.answer(call, { addresses: [] });
    box.type('hax');
    await vi.waitFor(() => expect(box.text()).toContain("We can't find what you're looking for."));
    expect(box.options()).toEqual([]);
  });

  it.each(['magnifier', 'Enter'])('selects the first match on %s', async (key) => {
    const box = await open();
    box.type('60991');
    await (key === 'Enter' ? box.press(key) : box.tapSearch());

    await vi.waitFor(() => expect(box.input.value).toBe('Quillhaven, IL, 60991'));
    expect(box.places).toHaveLength(1);
    expect(box.options()).toEqual([]);

    await box.tapSearch();
    expect(box.places).toHaveLength(2);
    expect(server.count(call)).toBe(1);
  });

  it('works with the keyboard alone', async () => {
    const box = await open({ forDelivery: true });
    box.type('x');
    await box.press('Enter');
    await box.listed(2);
    await box.press('Enter');
    expect(box.places).toEqual([]);

    await box.press('ArrowUp');
    await box.press('Enter');
    expect(box.places).toMatchObject([{ latitude: 40.4, longitude: -87.6 }]);
    expect(box.input.value).toBe('Harrowby, IL, 60995');
    expect(box.options()).toEqual([]);
  });

  it.each([
    { text: '60991', forDelivery: true, layers: 'postalCode' },
    { text: 'Quillhaven', forDelivery: false, layers: 'postalCode,locality' },
    { text: '4 Market & Main #5', forDelivery: true, layers: 'address' },
  ])('looks for "$text" among $layers', async ({ text, forDelivery, layers }) => {
    const box = await open({ forDelivery });
    box.type(text);
    await box.listed(2);

    expect(server.requests[0]!.query).toEqual({ query: text, layers, country: 'US' });
  });

  it('shows a failed search, and retries on Enter', async () => {
    server.answer(call, {}, 500);
    const box = await open();
    box.type('q');
    await vi.waitFor(() => expect(box.text()).toContain('Please try again'));

    server.answer(call, { addresses: [town('Quillhaven', '60991')] });
    await box.press('Enter');
    await vi.waitFor(() => expect(box.places).toHaveLength(1));
  });
});
