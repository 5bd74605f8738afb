/*
 * Checks how opening hours are grouped into rows and that loading the structured data twice leaves
 * a single script element with the latest content.
 */
import { aMenu, aRestaurant, openOn } from '../../core/testing/records';
import {
  getDefaultMenuSeoSchema,
  getDefaultSchemaLocationHours,
  loadMenuSchemaToDOM,
} from './menu-schema';

describe('the menu’s structured data', () => {
  it('groups days with the same hours', () => {
    // Monday to Wednesday share hours, Thursday has no range and must not appear, and Friday opens
    // and closes at midnight, so it is listed without hours.
    const ranges = [
      ...[9, 10, 11].map((day) => openOn(day, '07:00', '14:30')),
      openOn(13, '00:00', '00:00'),
      ...[14, 15].map((day) => openOn(day, '07:00', '15:00')),
    ];
    const restaurant = aRestaurant({ calendars: [{ type: 'business', ranges, utcoffset: -5 }] });

    expect(getDefaultSchemaLocationHours(restaurant)).toEqual([
      'Fr',
      'Su,Sa 07:00-15:00',
      'Mo,Tu,We 07:00-14:30',
    ]);
  });

  it('describes only the latest restaurant', () => {
    for (const city of ['Quillhaven', 'Harrowby']) {
      const settings = { vendorName: 'Mornvale', menuSchema: { type: 'Diner' } };
      loadMenuSchemaToDOM(getDefaultMenuSeoSchema(aRestaurant({ city }), aMenu(), settings));
    }

    // The second load must reuse the element of the first, so nothing else may have this id.
    const [description, ...others] = document.querySelectorAll('#menu_schema');
    expect(others).toEqual([]);
    expect(JSON.parse(description!.textContent)).toMatchObject({
      '@type': 'Diner',
      address: { addressLocality: 'Harrowby' },
      hasMenu: {
        hasMenuSection: [{ name: 'Eggs & Omelets', hasMenuItem: [{ name: 'Market Omelet' }] }],
      },
    });
  });
});
