/*
 * Checks that the first path segment alone decides the finder's area: "/order?from=ad" loses its
 * query and gives order, while "/location/order" gives menu although "order" follows later.
 */
import { areaOf } from './finder-area';

describe('areaOf', () => {
  it.each([
    { address: '/order', area: 'order' },
    { address: '/order/search/Quillhaven?from=ad', area: 'order' },
    { address: '/order?from=ad', area: 'order' },
    { address: '/waitlist/change', area: 'waitlist' },
    { address: '/location', area: 'menu' },
    { address: '/location/find-a-location/Bordertown', area: 'menu' },
    { address: '/location/order', area: 'menu' },
  ])('returns $area for $address', ({ address, area }) => {
    expect(areaOf(address)).toBe(area);
  });
});
