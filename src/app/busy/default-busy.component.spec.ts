/*
 * Checks on a fake clock that the busy screen shows its notice about a long wait only later, not
 * at once.
 */
import { CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { openScreen } from '../../shared/testing/open-screen';
import { DefaultBusyComponent } from './default-busy.component';

describe('the busy screen', () => {
  // The fake clock also moves along with real time, so waits while the screen opens can't hang.
  beforeEach(() => vi.useFakeTimers({ shouldAdvanceTime: true }));
  afterEach(() => vi.useRealTimers());

  it('after eight seconds, says that it takes longer than usual', async () => {
    // The animation player needs a canvas, which the test environment lacks.
    TestBed.overrideComponent(DefaultBusyComponent, {
      remove: { imports: [AnimationComponent] },
      add: { schemas: [CUSTOM_ELEMENTS_SCHEMA] },
    });
    const busy = await openScreen(DefaultBusyComponent);
    expect(busy.text()).not.toContain('longer than usual');

    // The async variant also lets promises settle between timers, and timers due at exactly 8000
    // ms still fire.
    await vi.advanceTimersByTimeAsync(8000);

    expect(busy.text()).toContain('This is taking longer than usual.');
  });
});
