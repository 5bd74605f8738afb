/** Map providers that the key `mapProvider` is compared with. */
export const MapProviderType = {
  MAPBOX: 'mapbox',
  GOOGLE: 'google',
} as const;

export type MapProviderType = (typeof MapProviderType)[keyof typeof MapProviderType];
