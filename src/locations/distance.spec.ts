/*
 * Checks the distance formula, the exclusive 30-mile limit and the sort order with restaurants
 * placed due north of a fixed point.
 */
import { aRestaurant } from '../core/testing/records';
import { distanceBetweenLocations, findDistance, findNearByLocations } from './distance';

describe('distances', () => {
  const center = { latitude: 40, longitude: -87 };
  // One degree of latitude is about 6371 × 0.621371 × π / 180 ≈ 69.09 miles.
  const milesNorth = (miles: number) => ({ latitude: 40 + miles / 69.0936, longitude: -87 });

  it('are in miles, and restaurants 30 miles away are too far', () => {
    expect(findDistance(center, { latitude: 41, longitude: -88 })).toBe(86.8);
    const restaurants = [29.99, 30].map((miles) => aRestaurant(milesNorth(miles)));

    expect(restaurants.map((restaurant) => findDistance(center, restaurant))).toEqual([29.99, 30]);
    expect(findNearByLocations(center, restaurants)).toEqual([restaurants[0]]);
  });

  it('sort restaurants, then names if the distance is the same', () => {
    const at = (distance: number, name: string) => aRestaurant({ distance, name });
    const sorted = [at(2, 'Ash'), at(1, 'Oak'), at(1, 'Élan')].sort(distanceBetweenLocations);

    // A comparison by character code would put "Élan" after "Oak".
    expect(sorted.map(({ name }) => name)).toEqual(['Élan', 'Oak', 'Ash']);
  });
});
