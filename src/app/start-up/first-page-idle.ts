import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';

/** Time for the images and requests of the first page, in milliseconds. */
const headStart = 2500;

/** Resolves once the first page is open and the browser is idle. */
export async function firstPageIdle(): Promise<void> {
  const { events, navigated } = inject(Router);
  if (!navigated) {
    await firstValueFrom(events.pipe(filter((event) => event instanceof NavigationEnd)));
  }
  await new Promise((resolve) => setTimeout(resolve, headStart));
  // Safari doesn't support this callback.
  const whenIdle = window.requestIdleCallback ?? setTimeout;
  await new Promise((resolve) => whenIdle(resolve));
}
