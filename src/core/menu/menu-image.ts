import { libraryEnvironment } from '../config/environment';

/** A picture of a menu record; `groupname` says what it is meant for. */
export interface MenuImage {
  groupname: string;
  filename: string;
  url?: string;
}

export function imageOf(images: MenuImage[] | null | undefined, groupname: string): string | null {
  return images?.find((image) => image.groupname === groupname)?.filename ?? null;
}

/** The address of a product's picture on its menu; without one, that of an empty plate. */
export function productPicture(filename?: string | null, imagePath?: string | null): string {
  return filename && imagePath ? imagePath + filename : libraryEnvironment.emptyProductImage;
}

/** The same for a category. */
export function categoryPicture(filename?: string | null, imagePath?: string | null): string {
  return filename && imagePath ? imagePath + filename : libraryEnvironment.emptyCategoryImage;
}
