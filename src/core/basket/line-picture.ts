import { libraryEnvironment } from '../config/environment';
import { imageOf, productPicture } from '../menu/menu-image';
import type { BasketProduct } from './basket-product';

/** The picture of a line, be it from a bag, which knows its menu, or from an order. */
export function linePicture(line?: BasketProduct, imagePath?: string | null): string {
  const { productImageId } = libraryEnvironment;
  const filename = line?.categoryProduct?.imagefilename ?? imageOf(line?.images, productImageId);
  return productPicture(filename, imagePath);
}
