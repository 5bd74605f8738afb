import { TestBed } from '@angular/core/testing';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { setUpApi } from '../../api/testing/set-up-api';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { setGroupOrder } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket, aGroupOrder } from '../../core/testing/records';
import { clock } from '../../core/time/clock';
import { BasketExpiry } from './basket-expiry';

describe('a bag that has not changed for a day', () => {
  let watching: { unsubscribe(): void };

  beforeEach(() => {
    setUpApi({});
    watching = TestBed.inject(BasketExpiry).watch.subscribe();
    TestBed.inject(StoreHandle).dispatch(setBasket(aBasket()));
  });
  afterEach(() => {
    watching.unsubscribe();
    clock.reset();
  });

  const state = () => TestBed.inject(StoreHandle).getValue().appState;
  const bag = () => state().basket;

  async function wakeUpAfter(hours: number): Promise<void> {
    clock.set(clock.now() + hours * 60 * 60 * 1000);
    document.dispatchEvent(new Event('visibilitychange'));
    await waitForRequests();
  }

  it('is deleted when the phone wakes up', async () => {
    await wakeUpAfter(23);
    expect(bag()).toBeDefined();
    await wakeUpAfter(1);
    await vi.waitFor(() =>
      expect(state().alertContent?.description).toEqual(['Your bag has expired.']),
    );
    expect(bag()).toBeUndefined();
  });

  it.each([
    {
      reason: 'another tab has changed it since',
      hours: 25,
      event: { key: 'reduxStore', oldValue: '{}', newValue: '{"basket":"newer"}' },
    },
    { reason: 'the clock was wrong', hours: -60 * 24, event: {} },
  ])('stays if $reason', async ({ hours, event }) => {
    dispatchEvent(new StorageEvent('storage', event));
    await wakeUpAfter(hours);
    expect(bag()).toBeDefined();
  });
});

describe('a modified or shared bag', () => {
  const flows = setUpLocalPlatform();
  let watching: { unsubscribe(): void };

  beforeEach(async () => {
    watching = TestBed.inject(BasketExpiry).watch.subscribe();
    await signInDana();
  });
  afterEach(() => watching.unsubscribe());

  async function wakeUpAfter(hours: number): Promise<void> {
    flows.setTime(clock.now() + hours * 60 * 60 * 1000);
    const requests = await flows.requestsOf(
      (async () => {
        document.dispatchEvent(new Event('visibilitychange'));
        await waitForRequests();
      })(),
    );
    expect(requests).toContain('GET /olo/baskets/*');
  }

  async function modifyOrder(): Promise<void> {
    await flows.actions.getRecentOrders();
    await flows.actions.modifyRecentOrder(
      flows.state.recent!.find(({ status }) => status === 'Scheduled')!,
    );
  }

  async function emptyModifiedOrder(): Promise<void> {
    await modifyOrder();
    for (const line of flows.state.basket!.products) await flows.actions.deleteFromBasket(line);
  }

  async function shareBag(hostEmail: string): Promise<void> {
    await flows.actions.createBasket(7001);
    await flows.actions.addToBasket([{ productid: 70011701, quantity: 1 }]);
    const participants = [{ id: 'host', email: hostEmail }];
    const groupOrder = aGroupOrder({ participants, basket: flows.state.basket });
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));
  }

  it.each([
    { bag: 'a modified order', fill: modifyOrder, stays: true },
    { bag: 'a modified order without food', fill: emptyModifiedOrder, stays: false },
    { bag: 'the group order of the guest', fill: () => shareBag('dana@example.com'), stays: true },
    { bag: 'the group order of a friend', fill: () => shareBag('ben@example.com'), stays: false },
  ])('$bag stays for more than a day: $stays', async ({ fill, stays }) => {
    await fill();
    await wakeUpAfter(25);
    expect(!!flows.state.basket).toBe(stays);
  });

  it('if the platform deletes a modified order, says that it is canceled', async () => {
    await modifyOrder();
    await wakeUpAfter(49);
    await vi.waitFor(() =>
      expect(flows.state.alertContent?.description).toEqual([
        'Your bag has expired. The order that you modified earlier stays canceled.',
      ]),
    );
    expect(flows.state.basket).toBeUndefined();
  });
});
