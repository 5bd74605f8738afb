/** Layouts of the product page; products name theirs in the metadata `pdp-layout`. */
export const PdpLayout = {
  MODAL: 'modal',
  PRODUCT_IMAGE_RIGHT: 'product_image_right',
  PRODUCT_IMAGE_LEFT: 'product_image_left',
  PRODUCT_IMAGE_TOP: 'product_image_top',
} as const;

export type PdpLayout = (typeof PdpLayout)[keyof typeof PdpLayout];
