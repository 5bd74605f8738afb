/*
 * Checks how long toasts stay, with fake timers in place of real waiting. An ordinary toast goes
 * after its time, while a persistent one outlasts it until another toast or a navigation comes.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ToastService } from './toast.service';

describe('toasts', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('go after four seconds; a persistent one goes with the page or the next toast', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    const service = TestBed.inject(ToastService);
    const shown = () => service.toasts().map(({ message }) => message);

    service.presentToast('first');
    service.presentToast('lasting', true);
    vi.advanceTimersByTime(4000);
    expect(shown()).toEqual(['lasting']);

    // Were the old persistent toast kept, the list would hold two entries.
    service.presentToast('next', true);
    expect(shown()).toEqual(['next']);
    await TestBed.inject(Router).navigateByUrl('/');
    expect(shown()).toEqual([]);
  });
});
