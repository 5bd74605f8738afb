import type { Feature, FeatureCollection, Geometry } from 'geojson';
import { band, curve, isInside, movePoint, patch, piecesOf, type Point } from './shapes.ts';
import {
  lakes,
  parks,
  rivers,
  roads,
  runways,
  stateLine,
  towns,
  type PatchRow,
} from './town-table.ts';

/** Returns the map as GeoJSON. The property `kind` decides which layer draws a feature. */
export function drawTown(): FeatureCollection {
  const water = [
    ...rivers.map(({ name, along, width }) => ({ name, ring: band(curve(along), width) })),
    ...lakes.map(toRing),
  ];
  const green = parks.map(toRing);
  const obstacles = [...water, ...green].map(({ ring }) => ring);
  return {
    type: 'FeatureCollection',
    features: [
      ...towns.map(({ name, center, reach }) =>
        area('town', name, patch(center, [reach * 1.03, reach * 1.03], 0.05)),
      ),
      ...green.map(({ name, ring }) => area('park', name, ring)),
      ...water.map(({ name, ring }) => area('water', name, ring)),
      ...runways.map((runway) => line('runway', '', runway)),
      line('state line', '', stateLine),
      ...sectionRoads(obstacles).map((road) => line('section road', '', road)),
      ...towns.flatMap((town) =>
        streetsOf(town, obstacles).map((street) => line('side street', '', street)),
      ),
      ...roads.map(({ kind, name, along }) => line(kind, name, curve(along))),
      ...towns.map(({ name, center }) =>
        feature('name', name, { type: 'Point', coordinates: center }),
      ),
    ],
  };
}

function toRing({ name, at, reach }: PatchRow) {
  return { name, ring: patch(at, reach) };
}

/** Returns a grid of streets that ends at the town's edge, at water and at parks. */
function streetsOf(
  { center, reach, block, turn }: (typeof towns)[number],
  obstacles: Point[][],
): Point[][] {
  const edge = patch(center, [reach, reach], 0.05);
  const [cos, sin] = [Math.cos, Math.sin].map((of) => of((turn * Math.PI) / 180)) as [
    number,
    number,
  ];
  const place = (along: number, across: number): Point => {
    // Bends the streets slightly, so that the town looks grown and not planned.
    const swung = across + 0.05 * Math.sin(along * 1.7 + across);
    return movePoint(center, along * cos - swung * sin, along * sin + swung * cos);
  };
  const isFree = (point: Point) =>
    isInside(point, edge) && !obstacles.some((ring) => isInside(point, ring));
  const count = Math.floor(reach / block);
  const steps = Array.from({ length: 2 * count * 4 + 1 }, (_, step) => (step / 4 - count) * block);
  return steps
    .filter((_, index) => index % 4 === 0)
    .flatMap((across, index) => {
      const streets = [steps.map((along) => place(along, across))];
      // Skips every third cross street, which makes some blocks longer.
      if (index % 3 !== 1) streets.push(steps.map((along) => place(across, along)));
      return streets;
    })
    .flatMap((street) => piecesOf(street, isFree));
}

/** Returns straight country roads, one every mile. They stop at water, parks and towns. */
function sectionRoads(obstacles: Point[][]): Point[][] {
  const center: Point = [-87.6, 40.4];
  const edges = towns.map(({ center: middle, reach }) => patch(middle, [reach, reach], 0.05));
  const isFree = (point: Point) => ![...obstacles, ...edges].some((ring) => isInside(point, ring));
  const miles = Array.from({ length: 121 }, (_, index) => index - 60);
  const quarters = miles.flatMap((mile) => [mile, mile + 0.25, mile + 0.5, mile + 0.75]);
  return miles
    .flatMap((mile) => [
      quarters.map((along) => movePoint(center, along, mile + 0.5)),
      quarters.map((along) => movePoint(center, mile + 0.5, along)),
    ])
    .flatMap((road) => piecesOf(road, isFree))
    .map((road) => [road[0], road.at(-1)] as Point[]);
}

function area(kind: string, name: string, ring: Point[]): Feature {
  return feature(kind, name, { type: 'Polygon', coordinates: [ring.map(roundPoint)] });
}

function line(kind: string, name: string, points: Point[]): Feature {
  return feature(kind, name, { type: 'LineString', coordinates: points.map(roundPoint) });
}

function feature(kind: string, name: string, geometry: Geometry): Feature {
  return { type: 'Feature', properties: { kind, name }, geometry };
}

/** Rounds to about a yard, to keep the file small. */
function roundPoint(point: Point): Point {
  return point.map((degrees) => Math.round(degrees * 1e5) / 1e5) as Point;
}
