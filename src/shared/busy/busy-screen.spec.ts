/*
 * Drives the busy screen with promises that the tests end by hand, and reads the result from the
 * `loading` flag in the store. Work and modals form layers, and the flag is true only while the
 * top layer is work. The tests therefore start and end them in different orders.
 */
import { TestBed } from '@angular/core/testing';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { BusyScreen } from './busy-screen';

describe('the busy screen', () => {
  let busyScreen: BusyScreen;
  const isShown = () => TestBed.inject(StoreHandle).getValue().localAppState.loading;

  /** Returns a promise and the function that resolves it. */
  function begin() {
    // The promise runs its callback at once, so `end` is set before it is returned. The compiler
    // can't see that, hence the `!`.
    let end!: () => void;
    const done = new Promise<void>((resolve) => (end = resolve));
    return { done, end };
  }

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideAppStore()] });
    busyScreen = TestBed.inject(BusyScreen);
  });

  it('shows again after a modal closes, but only if work is still pending', async () => {
    const [work, question, news] = [begin(), begin(), begin()];

    const covered = busyScreen.showDuring(() => work.done);
    const asked = busyScreen.hideDuring(question.done);
    expect(isShown()).toBe(false);
    question.end();
    // The layer is removed only after the modal's promise has settled, so the flag is read after
    // this wait.
    await asked;
    expect(isShown()).toBe(true);

    // Now the work ends underneath an open modal. Its layer is removed from below, so closing the
    // modal leaves no layers and nothing to show.
    const told = busyScreen.hideDuring(news.done);
    work.end();
    await covered;
    news.end();
    await told;
    expect(isShown()).toBe(false);
  });

  it('covers a modal during work that started in it', async () => {
    const [dish, time, change] = [begin(), begin(), begin()];
    const windows = [busyScreen.hideDuring(dish.done)];
    const covered = busyScreen.showDuring(() => change.done);
    expect(isShown()).toBe(true);

    // The layers are now dish, change and time. Removing time uncovers the change, which is work,
    // so the screen shows again. Removing the change uncovers the dish, a modal, so it hides.
    windows.push(busyScreen.hideDuring(time.done));
    expect(isShown()).toBe(false);
    time.end();
    await windows[1];
    expect(isShown()).toBe(true);
    change.end();
    await covered;
    expect(isShown()).toBe(false);
    dish.end();
    await windows[0];
  });

  it('stays until all work is done', async () => {
    const [first, second] = [begin(), begin()];
    const works = [first, second].map(({ done }) => busyScreen.showDuring(() => done));

    first.end();
    await works[0];
    expect(isShown()).toBe(true);
    second.end();
    await works[1];
    expect(isShown()).toBe(false);
  });
});
