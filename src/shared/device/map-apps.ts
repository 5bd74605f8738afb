import type { Restaurant } from '../../core/restaurant/restaurant';

export type Destination = Partial<
  Pick<Restaurant, 'streetaddress' | 'city' | 'state' | 'directionsURL'>
>;

/** A map app that is installed on the guest's iPhone. */
export interface MapApp {
  name: string;
  url: string;
}

/** iOS only says whether an app is installed if `tools/phone/ios.mjs` lists its URL scheme. */
const otherApps = {
  'Google Maps': (destination: string) => `comgooglemaps://?daddr=${destination}`,
  Waze: (destination: string) => `waze://?q=${destination}&navigate=yes`,
};

/**
 * Returns the address as a URL parameter. Omits the restaurant's name, because a map app could take
 * it for a street.
 */
export function encodeAddress({ streetaddress, city, state }: Destination): string {
  return encodeURIComponent(`${streetaddress} ${city}, ${state}`);
}

/** Returns the installed map apps, Apple's first. */
export async function installedMapApps(to: Destination): Promise<MapApp[]> {
  const { AppLauncher } = await import('@capacitor/app-launcher');
  const apps = Object.entries(otherApps).map(([name, createUrl]) => ({
    name,
    url: createUrl(encodeAddress(to)),
  }));
  const answers = await Promise.all(
    apps.map(({ url }) => AppLauncher.canOpenUrl({ url }).catch(() => undefined)),
  );
  const appleMaps = { name: 'Apple Maps', url: `maps://?daddr=${encodeAddress(to)}` };
  return [appleMaps, ...apps.filter((_app, index) => answers[index]?.value)];
}
