import type { Point } from './shapes.ts';

/** The map of Quillhaven and its neighbors. Every point is longitude, then latitude. */

type RoadKind = 'highway' | 'main' | 'street';

interface RoadRow {
  name: string;
  kind: RoadKind;
  /** The road is a smooth curve through these points. */
  along: Point[];
}

export const roads: RoadRow[] = [
  {
    name: 'Prairie Highway',
    kind: 'highway',
    along: [
      [-87.7, 41.25],
      [-87.684, 40.56],
      [-87.676, 40.46],
      [-87.672, 40.4],
      [-87.681, 40.33],
      [-87.7, 40.2],
      [-87.66, 39.55],
    ],
  },
  {
    name: 'Market St',
    kind: 'main',
    along: [
      [-88.7, 40.42],
      [-87.76, 40.406],
      [-87.672, 40.4025],
      [-87.6, 40.4003],
      [-87.575, 40.3998],
    ],
  },
  {
    name: 'Statehouse Rd',
    kind: 'main',
    along: [
      [-87.575, 40.3998],
      [-87.535, 40.4],
      [-87.48, 40.4023],
      [-87.4, 40.399],
      [-86.5, 40.41],
    ],
  },
  {
    name: 'Airport Rd',
    kind: 'main',
    along: [
      [-87.6, 40.4003],
      [-87.613, 40.42],
      [-87.64, 40.4362],
      [-87.674, 40.456],
      [-87.697, 40.4685],
    ],
  },
  {
    name: 'Harrowby Rd',
    kind: 'main',
    along: [
      [-87.6, 40.4003],
      [-87.611, 40.386],
      [-87.631, 40.3712],
      [-87.681, 40.335],
      [-87.75, 40.3002],
      [-87.82, 40.27],
      [-88.6, 39.95],
    ],
  },
  {
    name: 'Foundry Row',
    kind: 'main',
    along: [
      [-87.592, 40.4002],
      [-87.5882, 40.412],
      [-87.587, 40.428],
      [-87.595, 40.47],
      [-87.6, 40.55],
      [-87.56, 41.25],
    ],
  },
  {
    name: 'Depot Ln',
    kind: 'main',
    along: [
      [-87.553, 40.4],
      [-87.5602, 40.385],
      [-87.566, 40.36],
      [-87.59, 40.31],
      [-87.61, 40.22],
      [-87.58, 39.55],
    ],
  },
  {
    name: 'Ferry Lane',
    kind: 'street',
    along: [
      [-87.556, 40.4],
      [-87.5565, 40.408],
      [-87.552, 40.418],
    ],
  },
  {
    name: 'Mill Race',
    kind: 'street',
    along: [
      [-87.762, 40.296],
      [-87.75, 40.3003],
      [-87.739, 40.306],
    ],
  },
];

/** Towns with their radius and block size in miles. `turn` rotates their streets, in degrees. */
export const towns = [
  { name: 'Quillhaven', center: [-87.607, 40.4015] as Point, reach: 3.1, block: 0.2, turn: -4 },
  { name: 'East Quillhaven', center: [-87.482, 40.402] as Point, reach: 1.3, block: 0.2, turn: 6 },
  { name: 'Harrowby', center: [-87.75, 40.301] as Point, reach: 0.9, block: 0.18, turn: 24 },
];

/** `width` is in miles, at the first and the last point. */
export const rivers = [
  {
    name: 'Quill River',
    width: [0.16, 0.26],
    along: [
      [-87.48, 41.25],
      [-87.535, 40.58],
      [-87.552, 40.49],
      [-87.572, 40.435],
      [-87.575, 40.4],
      [-87.581, 40.375],
      [-87.607, 40.335],
      [-87.63, 40.28],
      [-87.66, 40.18],
      [-87.7, 39.55],
    ] as Point[],
  },
  {
    name: 'Mill Creek',
    width: [0.03, 0.07],
    along: [
      [-88.3, 40.45],
      [-87.83, 40.335],
      [-87.77, 40.309],
      [-87.744, 40.2975],
      [-87.69, 40.285],
      [-87.632, 40.275],
    ] as Point[],
  },
];

/** Rounded areas: `at` is the center, `reach` half the width and half the height in miles. */
export interface PatchRow {
  name: string;
  at: Point;
  reach: [number, number];
}

export const lakes: PatchRow[] = [
  { name: 'Haven Lake', at: [-87.541, 40.452], reach: [0.85, 1.1] },
  { name: 'Orchard Pond', at: [-87.6445, 40.3645], reach: [0.12, 0.07] },
];

export const parks: PatchRow[] = [
  { name: 'Market Green', at: [-87.6065, 40.4065], reach: [0.24, 0.15] },
  { name: 'Riverside Park', at: [-87.5845, 40.388], reach: [0.16, 0.42] },
  { name: 'Old Orchard', at: [-87.643, 40.365], reach: [0.42, 0.3] },
  { name: 'Lantern Hill Park', at: [-87.65, 40.4425], reach: [0.4, 0.32] },
  { name: 'Lakeside Woods', at: [-87.561, 40.468], reach: [0.5, 0.75] },
  { name: 'Statehouse Grounds', at: [-87.4865, 40.4085], reach: [0.2, 0.14] },
  { name: 'Mill Meadow', at: [-87.757, 40.3075], reach: [0.26, 0.12] },
  { name: 'Prairie Reserve', at: [-87.73, 40.37], reach: [1.1, 0.8] },
];

export const runways: [Point, Point][] = [
  [
    [-87.7225, 40.4665],
    [-87.7005, 40.4795],
  ],
  [
    [-87.719, 40.482],
    [-87.7095, 40.464],
  ],
];

/** The border between Central and Eastern time. */
export const stateLine: Point[] = [
  [-87.517, 41.3],
  [-87.517, 39.5],
];
