// How far it is to a restaurant, and which ones are near.
import type { MapPoint } from '../api/locations/cuvel-location.service';
import type { Restaurant } from '../core/restaurant/restaurant';

const earthRadius = 6371;
const milesInKilometre = 0.621371;
const nearby = 30;

/** The miles between two points as the crow flies, to the hundredth. */
export function findDistance(first: MapPoint, second: MapPoint): number {
  const latitude = calcRadius(first.latitude - second.latitude);
  const longitude = calcRadius(first.longitude - second.longitude);
  const haversine =
    Math.sin(latitude / 2) ** 2 +
    Math.cos(calcRadius(first.latitude)) *
      Math.cos(calcRadius(second.latitude)) *
      Math.sin(longitude / 2) ** 2;
  const angle = 2 * Math.atan2(Math.sqrt(haversine), Math.sqrt(1 - haversine));
  return Number((angle * earthRadius * milesInKilometre).toFixed(2));
}

function calcRadius(degrees: number): number {
  return (degrees * Math.PI) / 180;
}

export function findNearByLocations(point: MapPoint, restaurants: Restaurant[]): Restaurant[] {
  return restaurants.filter((restaurant) => findDistance(restaurant, point) < nearby);
}

/** Sorts the nearest first, and those at one distance by name. */
export function distanceBetweenLocations(first: Restaurant, second: Restaurant): number {
  return (first.distance ?? 0) - (second.distance ?? 0) || first.name.localeCompare(second.name);
}
