import type { Restaurant } from '../../core/restaurant/restaurant';

export type Destination = Partial<
  Pick<Restaurant, 'streetaddress' | 'city' | 'state' | 'directionsURL'>
>;

/** An app of the guest's iPhone that knows the way. */
export interface MapApp {
  name: string;
  address: string;
}

/** The app must be allowed to ask for these schemes: `tools/phone/ios.mjs` names them, too. */
const others = {
  'Google Maps': (place: string) => `comgooglemaps://?daddr=${place}`,
  Waze: (place: string) => `waze://?q=${place}&navigate=yes`,
};

/** Without the restaurant's name: many are called after a street. */
export function placeOf({ streetaddress, city, state }: Destination): string {
  return encodeURIComponent(`${streetaddress} ${city}, ${state}`);
}

/** The system's own one first. */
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
