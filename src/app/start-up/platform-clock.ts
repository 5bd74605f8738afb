import { clock } from '../../core/time/clock';

/** The local platform server can live at another time of day; the app then lives there too. */
export async function adoptPlatformClock(apiBaseUrl: string): Promise<void> {
  const response = await fetch(new URL('/dev/clock', apiBaseUrl));
  const { now } = (await response.json()) as { now: string };
  clock.correct(Date.parse(now));
}
