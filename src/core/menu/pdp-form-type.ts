/** Forms in which a product's options show; products name theirs in the metadata `pdp-form`. */
export const PdpFormType = {
  DEFAULT: 'default',
  MODAL_DEFAULT: 'modal_default',
  IMAGES_GRID: 'images_grid',
  PIZZA_BUILDER: 'pizza_builder',
  ACCORDION: 'accordion',
} as const;

export type PdpFormType = (typeof PdpFormType)[keyof typeof PdpFormType];
