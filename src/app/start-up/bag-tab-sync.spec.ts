import { TestBed } from '@angular/core/testing';
import { setUpApi } from '../../api/testing/set-up-api';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { BagTabSync } from './bag-tab-sync';

describe('when another tab has changed the bag', () => {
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
    { when: 'when the guest returns', events: [hears, returns], catchesUp: true },
    {
      when: 'when the change arrives after the guest has returned',
      events: [returns, hears],
      catchesUp: true,
    },
    { when: 'not while the guest is away', events: [hears], catchesUp: false },
  ])('this tab updates $when', async ({ events, catchesUp }) => {
    setUpApi({});
    const caughtUp = vi.fn();
    const watching = TestBed.inject(BagTabSync).watch.subscribe(caughtUp);
    for (const happen of events) happen();
    await waitForRequests();
    expect(caughtUp).toHaveBeenCalledTimes(catchesUp ? 1 : 0);
    watching.unsubscribe();
  });
});
