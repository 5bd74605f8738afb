import { TestBed } from '@angular/core/testing';
import { setUpApi } from '../../api/testing/set-up-api';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { BagTabSync } from './bag-tab-sync';

describe('a tab whose bag another one has changed', () => {
  const returns = () => dispatchEvent(new Event('focus'));
  const hears = () =>
    dispatchEvent(
      new StorageEvent('storage', {
        key: 'reduxStore',
        oldValue: '{}',
        newValue: '{"basket":"newer"}',
      }),
    );

  it.each([
    { when: 'once the guest is back', events: [hears, returns], catchesUp: true },
    { when: 'as soon as it hears so late', events: [returns, hears], catchesUp: true },
    { when: 'not while the guest is elsewhere', events: [hears], catchesUp: false },
  ])('catches up $when', async ({ events, catchesUp }) => {
    setUpApi({});
    const caughtUp = vi.fn();
    const watching = TestBed.inject(BagTabSync).watch.subscribe(caughtUp);
    for (const happen of events) happen();
    await waitForRequests();
    expect(caughtUp).toHaveBeenCalledTimes(catchesUp ? 1 : 0);
    watching.unsubscribe();
  });
});
