/** A picture of a menu record; `groupname` says what it is meant for. */
export interface MenuImage {
  groupname: string;
  filename: string;
  url?: string;
}

export function imageOf(images: MenuImage[] | null | undefined, groupname: string): string | null {
  return images?.find((image) => image.groupname === groupname)?.filename ?? null;
}
