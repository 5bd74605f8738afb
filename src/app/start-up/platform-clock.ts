import { clock } from '../../core/time/clock';

/** Sets the app's clock to that of the local platform server, which can run at another time. */
export async function adoptPlatformClock(apiBaseUrl: string): Promise<void> {
  const response = await fetch(new URL('/dev/clock', apiBaseUrl));
  const { now } = (await response.json()) as { now: string };
  clock.correct(Date.parse(now));
}
