import { CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { setLoading } from '../../core/state/local-app-state/local-app-state.actions';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { AnimationComponent } from '../../shared/animation/animation.component';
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
    const store = TestBed.inject(StoreHandle);
    store.dispatch(setLoading(true));
    const busy = await openScreen(DefaultBusyComponent);
    expect(busy.find('Stop waiting')).toBeUndefined();

    await vi.advanceTimersByTimeAsync(8000);
    await busy.press('Stop waiting');

    expect(store.getValue().localAppState.loading).toBe(false);
  });
});
