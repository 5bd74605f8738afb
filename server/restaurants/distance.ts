/**
 * Applies the haversine formula to two positions in degrees, on a sphere measured in miles.
 */
interface Position {
  latitude: number;
  longitude: number;
}

const earthRadius = 3959;

/** Returns the distance in a straight line, in miles with two decimals. */
export function milesBetween(one: Position, other: Position): number {
  const northward = radians(other.latitude - one.latitude);
  const eastward = radians(other.longitude - one.longitude);
  const chord =
    Math.sin(northward / 2) ** 2 +
    Math.cos(radians(one.latitude)) *
      Math.cos(radians(other.latitude)) *
      Math.sin(eastward / 2) ** 2;
  // Multiplying by 100 before rounding keeps two decimals: one degree due north gives 69.0976,
  // then 69.1.
  return Math.round(2 * earthRadius * Math.asin(Math.sqrt(chord)) * 100) / 100;
}

function radians(degrees: number): number {
  return (degrees * Math.PI) / 180;
}
