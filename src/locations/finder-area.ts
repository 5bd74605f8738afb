/** The part of the app that opened the finder. It decides what the restaurant buttons do. */
export type FinderArea = 'order' | 'menu' | 'waitlist';

export function areaOf(address: string): FinderArea {
  const [area] = address.split(/[/?#]/).filter(Boolean);
  return area === 'order' || area === 'waitlist' ? area : 'menu';
}
