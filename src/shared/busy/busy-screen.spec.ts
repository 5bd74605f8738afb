import { TestBed } from '@angular/core/testing';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { BusyScreen } from './busy-screen';

describe('the busy screen', () => {
  /** Something that ends when the test says so. */
  function begin() {
    let end!: () => void;
    const done = new Promise<void>((resolve) => (end = resolve));
    return { done, end };
  }

  it('comes back after a window only while there is something to wait for', async () => {
    TestBed.configureTestingModule({ providers: [provideAppStore()] });
    const busyScreen = TestBed.inject(BusyScreen);
    const isShown = TestBed.inject(StoreHandle).localAppState.loading;
    const [work, question, news] = [begin(), begin(), begin()];

    const covered = busyScreen.covered(() => work.done);
    const asked = busyScreen.uncovered(question.done);
    expect(isShown()).toBe(false);
    question.end();
    await asked;
    expect(isShown()).toBe(true);

    const told = busyScreen.uncovered(news.done);
    work.end();
    await covered;
    news.end();
    await told;
    expect(isShown()).toBe(false);
  });
});
