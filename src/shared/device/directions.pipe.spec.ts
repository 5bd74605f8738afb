/*
 * Renders a link through the `directions` pipe on an iPhone, an Android phone and in a browser,
 * and checks the resulting `href`.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NativeDevice } from '../../core/device/native-device';
import { DirectionsPipe } from './directions.pipe';

const url = 'https://maps.example/dir/?destination=40.4,-87.6';

@Component({
  template: '<a [href]="restaurant | directions">The way</a>',
  imports: [DirectionsPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class TestPage {
  readonly restaurant = {
    ...{ name: 'Market Street', streetaddress: '40 Market St', city: 'Quillhaven', state: 'IL' },
    directionsURL: url,
  };
}

// On phones the encoded address takes the place of `directionsURL`, so `url` is expected only for
// the browser.
it.each([
  { system: 'ios', isNative: true, href: 'maps://?daddr=40%20Market%20St%20Quillhaven%2C%20IL' },
  { system: 'android', isNative: true, href: 'geo:0,0?q=40%20Market%20St%20Quillhaven%2C%20IL' },
  { system: 'mobileweb', isNative: false, href: url },
])('the way to a restaurant opens on $system', async ({ system, isNative, href }) => {
  // The replacement has to be registered before `createComponent`, because the pipe injects
  // `NativeDevice` when the page creates it, and the test module is fixed from then on.
  TestBed.configureTestingModule({
    providers: [{ provide: NativeDevice, useValue: { isNative, platformName: system } }],
  });
  const page = TestBed.createComponent(TestPage);
  await page.whenStable();
  expect(page.nativeElement.querySelector('a').getAttribute('href')).toBe(href);
});
