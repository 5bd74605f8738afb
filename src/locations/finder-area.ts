/** The area of the app in which a guest looks for a restaurant. It decides what can be done there. */
export type FinderArea = 'order' | 'menu' | 'waitlist';

export function areaOf(address: string): FinderArea {
  const [area] = address.split(/[/?#]/).filter(Boolean);
  return area === 'order' || area === 'waitlist' ? area : 'menu';
}
