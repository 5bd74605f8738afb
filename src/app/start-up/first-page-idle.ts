import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';

/** For the pictures and answers of the first page, which a guest waits for. */
const headStart = 2500;

/** Resolves once the first page stands and the browser has nothing else to do. */
export async function firstPageIdle(): Promise<void> {
  const { events, navigated } = inject(Router);
  if (!navigated) {
    await firstValueFrom(events.pipe(filter((event) => event instanceof NavigationEnd)));
  }
  await new Promise((resolve) => setTimeout(resolve, headStart));
  // Safari has no such callback.
  const whenIdle = window.requestIdleCallback ?? setTimeout;
  await new Promise((resolve) => whenIdle(resolve));
}
