/** Lifestyle filters, with the values from the products' metadata. */
export const MenuFilter = {
  SHOW_IN_MENU: 'show_in_menu',
  VEGETARIAN: 'vegetarian',
  GLUTEN_FRIENDLY: 'gluten-friendly',
  VEGAN: 'vegan',
} as const;
export type MenuFilter = (typeof MenuFilter)[keyof typeof MenuFilter];

export interface Lifestyle {
  filter: MenuFilter;
  label: string;
  icon: string;
}

export const lifestyles: Lifestyle[] = [
  {
    filter: MenuFilter.GLUTEN_FRIENDLY,
    label: 'Menu.gluten_friendly',
    icon: '/assets/svgs/icons/menu/gluten-free.svg',
  },
  {
    filter: MenuFilter.VEGETARIAN,
    label: 'Menu.vegetarian',
    icon: '/assets/svgs/icons/menu/vegetarian.svg',
  },
  { filter: MenuFilter.VEGAN, label: 'Menu.vegan', icon: '/assets/svgs/icons/menu/vegan.svg' },
];
