/*
 * Renders a link with the directive for one fixed restaurant, then checks the `href` it carries on
 * each platform and the URL that a tap on an iPhone opens. `linkOn` picks the platform by
 * replacing `NativeDevice`, the mocked app launcher answers from the shared `installed` object,
 * and the fake overlays choose an app in place of the guest.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NativeDevice } from '../../core/device/native-device';
import { FakeOverlays, setUpOverlays } from '../testing/fake-overlays';
import { DirectionsDirective } from './directions.directive';
import type { MapApp } from './map-apps';

const url = 'https://maps.example/dir/?destination=40.4,-87.6';
/**
 * The address "40 Market St Quillhaven, IL" after `encodeURIComponent`, which turns each space
 * into %20 and the comma into %2C. The restaurant's name is not part of it.
 */
const place = '40%20Market%20St%20Quillhaven%2C%20IL';

/**
 * Vitest moves `vi.mock` above the rest of the file, so the state that its factory shares with the
 * tests is hoisted as well.
 */
const installed = vi.hoisted(() => ({ scheme: '' }));
vi.mock('@capacitor/app-launcher', () => ({
  AppLauncher: {
    canOpenUrl: async ({ url }: { url: string }) => ({
      value: !!installed.scheme && url.startsWith(installed.scheme),
    }),
  },
}));

@Component({
  template: '<a [directions]="restaurant">The way</a>',
  imports: [DirectionsDirective],
})
class TestPage {
  readonly restaurant = {
    ...{ name: 'Market Street', streetaddress: '40 Market St', city: 'Quillhaven', state: 'IL' },
    directionsURL: url,
  };
}

describe('directions to a restaurant', () => {
  let overlays: FakeOverlays;

  beforeEach(() => {
    overlays = setUpOverlays();
    // Takes the last app on offer. Apple Maps comes first in the list, so with Waze installed the
    // answer is Waze.
    overlays.show.mockImplementation(async (_modal, inputs) =>
      (inputs as { apps: MapApp[] }).apps.at(-1),
    );
  });

  async function linkOn(system: string, isNative: boolean): Promise<HTMLAnchorElement> {
    TestBed.configureTestingModule({
      providers: [{ provide: NativeDevice, useValue: { isNative, platformName: system } }],
    });
    const page = TestBed.createComponent(TestPage);
    await page.whenStable();
    return page.nativeElement.querySelector('a');
  }

  it.each([
    { system: 'ios', isNative: true, href: `maps://?daddr=${place}` },
    { system: 'android', isNative: true, href: `geo:0,0?q=${place}` },
    { system: 'mobileweb', isNative: false, href: url },
  ])('open the right URL on $system', async ({ system, isNative, href }) => {
    expect((await linkOn(system, isNative)).getAttribute('href')).toBe(href);
  });

  it.each([
    { scheme: '', asks: false, opened: `maps://?daddr=${place}` },
    { scheme: 'waze:', asks: true, opened: `waze://?q=${place}&navigate=yes` },
  ])('open the map app that the guest of an iPhone chose: $opened', async (phone) => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    installed.scheme = phone.scheme;
    (await linkOn('ios', true)).click();

    // The click handler waits for the check of installed apps before it opens anything, so an
    // assertion right after the click would come too early.
    await vi.waitFor(() => expect(open).toHaveBeenCalledWith(phone.opened, '_self'));
    // `Number` turns the flag into a call count: 1 if the guest has to choose, 0 if the link opens
    // without a question.
    expect(overlays.show).toHaveBeenCalledTimes(Number(phone.asks));
    open.mockRestore();
  });
});
