import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { filter, firstValueFrom } from 'rxjs';

/**
 * Waits until every request has its answer, and until the app has done with it what it wants to do,
 * such as sending another one. Lets a test prove that nothing more happens, however slow the machine.
 */
export async function waitForRequests(): Promise<void> {
  const { isStable } = TestBed.inject(ApplicationRef);
  do {
    await firstValueFrom(isStable.pipe(filter(Boolean)));
    // Also lets timers without a delay and all pending promises run.
    await vi.dynamicImportSettled();
  } while (!(await firstValueFrom(isStable)));
}
