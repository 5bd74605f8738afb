// Distances to restaurants, in miles.
import type { MapPoint } from '../api/locations/cuvel-location.service';
import type { Restaurant } from '../core/restaurant/restaurant';

const earthRadius = 6371;
const milesPerKilometer = 0.621371;
/**
 * The limit is exclusive, and it is compared with rounded distances: 29.996 miles becomes 30 and
 * is too far.
 */
const nearby = 30;

/** Returns the straight-line distance in miles, rounded to two decimals. */
export function findDistance(first: MapPoint, second: MapPoint): number {
  const latitude = calcRadius(first.latitude - second.latitude);
  const longitude = calcRadius(first.longitude - second.longitude);
  const haversine =
    Math.sin(latitude / 2) ** 2 +
    Math.cos(calcRadius(first.latitude)) *
      Math.cos(calcRadius(second.latitude)) *
      Math.sin(longitude / 2) ** 2;
  // The central angle in radians, which becomes a length once multiplied by the radius.
  const angle = 2 * Math.atan2(Math.sqrt(haversine), Math.sqrt(1 - haversine));
  return Number((angle * earthRadius * milesPerKilometer).toFixed(2));
}

function calcRadius(degrees: number): number {
  return (degrees * Math.PI) / 180;
}

/**
 * Measures from the coordinates, not from the restaurants' `distance`, and keeps their order.
 */
export function findNearByLocations(point: MapPoint, restaurants: Restaurant[]): Restaurant[] {
  return restaurants.filter((restaurant) => findDistance(restaurant, point) < nearby);
}

/** Compares by distance, then by name. */
export function distanceBetweenLocations(first: Restaurant, second: Restaurant): number {
  // Reads the stored `distance` without calculating it. A missing one counts as 0 and sorts first;
  // a difference of 0 lets the name decide.
  return (first.distance ?? 0) - (second.distance ?? 0) || first.name.localeCompare(second.name);
}
