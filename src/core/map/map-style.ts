/** Ids of the elements that hold the finder's map. */
export const MapStyle = {
  desktop: 'mapbox',
  mobile: 'mapboxM',
  modal: 'mapboxModal',
} as const;

export type MapStyle = (typeof MapStyle)[keyof typeof MapStyle];
