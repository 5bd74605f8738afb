import { HttpBackend } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { stringify } from 'flatted';
import { FakeServer } from '../../api/testing/fake-server';
import { setUpApi } from '../../api/testing/set-up-api';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { libraryEnvironment } from '../../core/config/environment';
import { encrypt } from '../../core/encryption/encryption';
import { setOrderTime } from '../../core/state/local-app-state/local-app-state.actions';
import { prepareSavedState, savedBasket } from '../../core/state/persistence/saved-state';
import { provideSavedState } from '../../core/state/persistence/persist-store';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket } from '../../core/testing/records';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { BagTabSync } from './bag-tab-sync';

/** Starts the app with a saved bag. */
function startWithBag(bag: Parameters<typeof aBasket>[0] = {}) {
  const server = new FakeServer();
  setUpApi({}, [provideSavedState(), { provide: HttpBackend, useValue: server }]);
  const store = TestBed.inject(StoreHandle);
  store.dispatch(setBasket(aBasket(bag)));
  dispatchEvent(new Event('pagehide'));
  return { server, store, watching: TestBed.inject(BagTabSync).watch.subscribe() };
}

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
  const usesCardField = async () => {
    const frame = document.body.appendChild(document.createElement('iframe'));
    frame.focus();
    dispatchEvent(new Event('blur'));
    await waitForRequests();
    frame.remove();
    dispatchEvent(new Event('focus'));
  };

  it.each([
    { when: 'when the guest returns', events: [hears, returns], catchesUp: true },
    {
      when: 'when the change arrives after the guest has returned',
      events: [returns, hears],
      catchesUp: true,
    },
    { when: 'not while the guest is away', events: [hears], catchesUp: false },
    {
      when: 'not when the guest leaves a card field, which is a frame',
      events: [hears, usesCardField],
      catchesUp: false,
    },
    {
      when: 'when the guest returns after using a card field',
      events: [usesCardField, hears, returns],
      catchesUp: true,
    },
  ])('this tab updates $when', async ({ events, catchesUp }) => {
    setUpApi({});
    const caughtUp = vi.fn();
    const watching = TestBed.inject(BagTabSync).watch.subscribe(caughtUp);
    for (const happen of events) await happen();
    await waitForRequests();
    expect(caughtUp).toHaveBeenCalledTimes(catchesUp ? 1 : 0);
    watching.unsubscribe();
  });

  it('this tab updates at once if it is busy outside of checkout', async () => {
    const { server, watching } = startWithBag();
    const finish = TestBed.inject(BusyScreen).show();
    hears();
    returns();
    await vi.waitFor(() => expect(server.requests).not.toEqual([]));
    finish();
    watching.unsubscribe();
  });

  it('an order time that was chosen there replaces the one that was chosen here', async () => {
    const { server, store, watching } = startWithBag({ timewanted: '20260310 12:15' });
    store.dispatch(setOrderTime(store.getValue().appState.basket!.timewanted));
    server.answer('GET /olo/baskets/bk-1', { id: 'bk-1', vendorid: 7001, timemode: 'asap' });

    hears();
    returns();

    const { localAppState } = store;
    await vi.waitFor(() => expect(localAppState.selectedOrderTime()).toBe('ASAP'));
    watching.unsubscribe();
  });

  it('this tab finishes a payment first, and then keeps its confirmation', async () => {
    const { server, store, watching } = startWithBag();

    const finish = TestBed.inject(BusyScreen).show();
    vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/order/checkout');
    hears();
    returns();
    await waitForRequests();
    expect(server.requests).toEqual([]);

    store.dispatch(setBasket());
    finish();
    await waitForRequests();
    // Reloading the app would show the busy screen.
    expect(store.getValue().localAppState.loading).toBe(false);
    watching.unsubscribe();
  });
});

describe('a page from the back cache', () => {
  const textOf = (record: unknown) => encrypt(stringify(record), libraryEnvironment.apiClientId);
  const save = (records: object) => {
    const texts = Object.entries(records).map(([name, record]) => [name, record && textOf(record)]);
    localStorage.setItem('reduxStore', JSON.stringify(Object.fromEntries(texts)));
  };

  it.each([
    {
      change: 'another user has signed in',
      there: { authentication: { userId: 'us-2', phone: '1' } },
    },
    { change: 'the bag was ordered', there: { basket: undefined } },
    { change: 'only the tip has changed', there: { userTip: true }, isCurrent: true },
  ])('only saves its bag if it is current: $change', async ({ there, isCurrent = false }) => {
    setUpApi({}, [provideSavedState()]);
    const here = { authentication: { userId: 'us-1', phone: '2' }, basket: aBasket() };
    save(here);
    await prepareSavedState();
    const store = TestBed.inject(StoreHandle);
    dispatchEvent(new Event('pagehide'));
    save({ ...here, ...there });
    dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));

    store.dispatch(setBasket(aBasket({ timewanted: '20260310 12:15' })));
    dispatchEvent(new Event('pagehide'));

    expect(!!savedBasket()?.timewanted).toBe(isCurrent);
  });

  it('reloads if the bag was ordered since', async () => {
    const { store, watching } = startWithBag();
    localStorage.setItem('reduxStore', '{"saves":"2"}');
    document.dispatchEvent(new Event('visibilitychange'));
    dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));
    await vi.waitFor(() => expect(store.getValue().localAppState.loading).toBe(true));
    watching.unsubscribe();
  });
});
