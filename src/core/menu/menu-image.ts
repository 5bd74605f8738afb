import { libraryEnvironment } from '../config/environment';

/** An image of a menu record; `groupname` is its purpose. */
export interface MenuImage {
  groupname: string;
  filename: string;
  url?: string;
}

export function imageOf(images: MenuImage[] | null | undefined, groupname: string): string | null {
  return images?.find((image) => image.groupname === groupname)?.filename ?? null;
}

/** Returns the URL of a product's picture, or of an empty plate if it has none. */
export function productImageUrl(filename?: string | null, imagePath?: string | null): string {
  return filename && imagePath ? imagePath + filename : libraryEnvironment.emptyProductImage;
}

/** Returns the URL of a category's picture, or of a default picture. */
export function categoryImageUrl(filename?: string | null, imagePath?: string | null): string {
  return filename && imagePath ? imagePath + filename : libraryEnvironment.emptyCategoryImage;
}
