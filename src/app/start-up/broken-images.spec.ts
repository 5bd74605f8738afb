import { TestBed } from '@angular/core/testing';
import { libraryEnvironment } from '../../core/config/environment';
import { BrokenImages } from './broken-images';

it('an image that fails to load is replaced once with an empty plate', () => {
  const replaced = vi.fn();
  const watching = TestBed.inject(BrokenImages).watch.subscribe(replaced);
  const picture = document.body.appendChild(new Image());
  picture.src = '/lost.webp';

  picture.dispatchEvent(new Event('error'));
  expect(picture.getAttribute('src')).toBe(libraryEnvironment.emptyProductImage);
  picture.dispatchEvent(new Event('error'));

  expect(replaced).toHaveBeenCalledOnce();
  watching.unsubscribe();
  picture.remove();
});
