import type { Restaurant } from '../../core/restaurant/restaurant';

export type Destination = Partial<
  Pick<Restaurant, 'streetaddress' | 'city' | 'state' | 'directionsURL'>
>;

/** A map app that is installed on the guest's iPhone. */
export interface MapApp {
  name: string;
  address: string;
}

/** iOS only tells about these URL schemes if `tools/phone/ios.mjs` lists them, too. */
const others = {
  'Google Maps': (place: string) => `comgooglemaps://?daddr=${place}`,
  Waze: (place: string) => `waze://?q=${place}&navigate=yes`,
};

/**
 * Returns the address as a URL parameter. It omits the restaurant's name, which can be that of
 * another street.
 */
export function placeOf({ streetaddress, city, state }: Destination): string {
  return encodeURIComponent(`${streetaddress} ${city}, ${state}`);
}

/** Returns the installed map apps, Apple's first. */
export async function installedMapApps(to: Destination): Promise<MapApp[]> {
  const { AppLauncher } = await import('@capacitor/app-launcher');
  const apps = Object.entries(others).map(([name, addressOf]) => ({
    name,
    address: addressOf(placeOf(to)),
  }));
  const answers = await Promise.all(
    apps.map(({ address }) => AppLauncher.canOpenUrl({ url: address }).catch(() => undefined)),
  );
  const appleMaps = { name: 'Apple Maps', address: `maps://?daddr=${placeOf(to)}` };
  return [appleMaps, ...apps.filter((_app, index) => answers[index]?.value)];
}
