import { TestBed } from '@angular/core/testing';
import { libraryEnvironment } from '../../core/config/environment';
import { LostPictures } from './lost-pictures';

it('an empty plate stands where a picture is lost, and is not asked for again and again', () => {
  const replaced = vi.fn();
  const watching = TestBed.inject(LostPictures).replaced.subscribe(replaced);
  const picture = document.body.appendChild(new Image());
  picture.src = '/lost.webp';

  picture.dispatchEvent(new Event('error'));
  expect(picture.getAttribute('src')).toBe(libraryEnvironment.emptyProductImage);
  picture.dispatchEvent(new Event('error'));

  expect(replaced).toHaveBeenCalledOnce();
  watching.unsubscribe();
  picture.remove();
});
