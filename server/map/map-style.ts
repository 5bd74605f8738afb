const paper = '#fdfdfb';
const built = '#f7f6f1';
const water = '#d5e0e7';
const green = '#d8e2d3';
const casing = '#e9ebed';
const edge = '#dcdfdf';
const ink = '#8b8f86';

const ofKind = (...kinds: string[]) => ['in', ['get', 'kind'], ['literal', kinds]];

/** Line widths in pixels at zoom levels 10, 13 and 16. */
const widths = (far: number, near: number, close: number) => [
  'interpolate',
  ['exponential', 1.5],
  ['zoom'],
  10,
  far,
  13,
  near,
  16,
  close,
];

const road = (id: string, color: string, kinds: string[], width: unknown[], minzoom = 0) => ({
  id,
  type: 'line',
  source: 'town',
  minzoom,
  filter: ofKind(...kinds),
  layout: { 'line-cap': 'round', 'line-join': 'round' },
  paint: { 'line-color': color, 'line-width': width },
});

const fill = (kind: string, color: string) => ({
  id: kind,
  type: 'fill',
  source: 'town',
  filter: ofKind(kind),
  paint: { 'fill-color': color },
});

/** Returns the style for MapLibre. It has no `glyphs` URL, so labels use the page's fonts. */
export function mapStyle(townAddress: string) {
  return {
    version: 8,
    name: 'Quillhaven',
    center: [-87.6, 40.4],
    zoom: 12,
    sources: { town: { type: 'geojson', data: townAddress } },
    layers: [
      { id: 'paper', type: 'background', paint: { 'background-color': paper } },
      fill('town', built),
      fill('park', green),
      fill('water', water),
      road('runways', casing, ['runway'], widths(2, 8, 48)),
      {
        ...road('state line', '#d3d0c6', ['state line'], widths(1, 1.5, 2)),
        paint: { 'line-color': '#d3d0c6', 'line-width': 1.2, 'line-dasharray': [4, 3] },
      },
      road('section roads', '#f1f1ed', ['section road'], widths(1, 2.5, 12), 9),
      road('side street edges', casing, ['side street'], widths(0.5, 3.5, 17), 11.5),
      road('street edges', edge, ['street', 'main'], widths(2.6, 7.5, 26)),
      road('highway edges', edge, ['highway'], widths(4, 9.5, 32)),
      road('side streets', '#ffffff', ['side street'], widths(0.2, 2.3, 14), 11.5),
      road('streets', '#ffffff', ['street', 'main'], widths(1.4, 5.5, 22)),
      road('highways', '#ffffff', ['highway'], widths(2.2, 6.5, 27)),
      {
        id: 'road names',
        type: 'symbol',
        source: 'town',
        minzoom: 12,
        filter: ofKind('street', 'main', 'highway'),
        layout: {
          'symbol-placement': 'line',
          'text-field': ['get', 'name'],
          'text-font': ['Open Sans', 'sans-serif'],
          'text-size': 11,
        },
        paint: { 'text-color': ink, 'text-halo-color': '#ffffff', 'text-halo-width': 1.5 },
      },
      {
        id: 'town names',
        type: 'symbol',
        source: 'town',
        maxzoom: 13,
        filter: ofKind('name'),
        layout: {
          'text-field': ['get', 'name'],
          'text-font': ['Open Sans', 'sans-serif'],
          'text-size': 14,
          // Leaves room for the restaurant's pin in the middle of the town.
          'text-anchor': 'top',
          'text-offset': [0, 0.8],
        },
        paint: { 'text-color': '#5e6259', 'text-halo-color': paper, 'text-halo-width': 2 },
      },
    ],
  };
}
