import { CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { GivenUp } from '../../api/failure';
import { provideAppStore } from '../../core/state/provide-app-store';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { openScreen } from '../../shared/testing/open-screen';
import { DefaultBusyComponent } from './default-busy.component';

describe('the busy screen', () => {
  beforeEach(() => vi.useFakeTimers({ shouldAdvanceTime: true }));
  afterEach(() => vi.useRealTimers());

  it('lets go of a guest for whom it takes too long', async () => {
    TestBed.configureTestingModule({ providers: [provideAppStore()] });
    // The player of the animation wants a canvas.
    TestBed.overrideComponent(DefaultBusyComponent, {
      remove: { imports: [AnimationComponent] },
      add: { schemas: [CUSTOM_ELEMENTS_SCHEMA] },
    });
    const work = () => new Promise<never>(() => undefined);
    const end = TestBed.inject(BusyScreen)
      .covered(work)
      .catch((failure: unknown) => failure);
    const busy = await openScreen(DefaultBusyComponent);
    expect(busy.find('Stop waiting')).toBeUndefined();

    await vi.advanceTimersByTimeAsync(8000);
    await busy.press('Stop waiting');

    expect(await end).toBeInstanceOf(GivenUp);
  });
});
