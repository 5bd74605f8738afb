import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { filter, firstValueFrom } from 'rxjs';

/**
 * Waits until every request has its response and the app has reacted to it, for example by sending
 * another one. Lets a test prove that nothing else happens, even on a slow machine.
 */
export async function waitForRequests(): Promise<void> {
  const { isStable } = TestBed.inject(ApplicationRef);
  do {
    await firstValueFrom(isStable.pipe(filter(Boolean)));
    // Also lets timers without a delay and all pending promises run.
    await vi.dynamicImportSettled();
  } while (!(await firstValueFrom(isStable)));
}
