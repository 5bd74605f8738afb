/*
 * Checks the CSS that the directive writes for an image whose path is partly encoded already.
 */
import { Component } from '@angular/core';
import { openScreen } from '../testing/open-screen';
import { CustomCmsDataDirective } from './custom-cms-data.directive';

@Component({
  template: '<p [cmsData]="{ bgImage }"></p>',
  imports: [CustomCmsDataDirective],
})
class PictureComponent {
  protected readonly bgImage = '/Log%20In/a "new" one.jpg';
}

it('the URL of a background is encoded once', async () => {
  const { element } = await openScreen(PictureComponent);
  // The existing `%20` stays, because `%` isn't replaced. The plain space and the quotes become
  // `%20` and `%22`.
  expect(element.querySelector('p')!.style.backgroundImage).toBe(
    'url("/Log%20In/a%20%22new%22%20one.jpg")',
  );
});
