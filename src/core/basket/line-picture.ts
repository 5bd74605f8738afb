import { libraryEnvironment } from '../config/environment';
import { imageOf, productImageUrl } from '../menu/menu-image';
import type { BasketProduct } from './basket-product';

/**
 * Returns the picture of a line. Lines of a bag get it from the menu, lines of an order from their
 * own images.
 */
export function lineImageUrl(line?: BasketProduct, imagePath?: string | null): string {
  const { productImageId } = libraryEnvironment;
  const filename = line?.categoryProduct?.imagefilename ?? imageOf(line?.images, productImageId);
  return productImageUrl(filename, imagePath);
}
