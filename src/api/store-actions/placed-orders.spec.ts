import { TestBed } from '@angular/core/testing';
import { LastSessionOrder } from '../../core/order/last-session-order';
import { Order } from '../../core/order/order';
import { PaymentData } from '../../core/payment/payment-data';
import { setLastSessionOrder } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { dayjs } from '../../core/time/dayjs';
import { signInDana } from '../testing/local-platform';
import { waitForRequests } from '../testing/wait-for-requests';
import { PlacedOrderActions } from './placed-order-actions';
import { breakfast, setUpLocalPlatform } from './testing/set-up-local-platform';

describe('a placed order', () => {
  const flows = setUpLocalPlatform();
  afterEach(() => vi.useRealTimers());

  async function danasOrder(wanted: (order: Order) => boolean): Promise<Order> {
    await signInDana();
    await flows.actions.getRecentOrders();
    return flows.state.recent!.find(wanted)!;
  }

  it('is never requested for guests who are signed out', async () => {
    expect(await flows.requestsOf(flows.actions.getRecentOrders())).toEqual([]);
    expect(flows.state.recent).toEqual([]);
  });

  it("stores the guest's arrival once", async () => {
    const order = await danasOrder((one) => one.isCurbside());

    await flows.actions.sendCurbsideArrivalEventToAPI(order);
    await flows.actions.sendCurbsideArrivalEventToAPI(order);

    expect(flows.state.curbsideArrivalOrders).toMatchObject([{ oloid: order.oloid }]);
  });

  it('returns to the bag with its handoff mode when the guest modifies it', async () => {
    const order = await danasOrder(({ status }) => status === 'Scheduled');

    await flows.actions.modifyRecentOrder(order);

    expect(flows.state.basket).toMatchObject({
      deliverymode: 'curbside',
      products: order.products.map(({ name }) => ({ name })),
    });
  });

  it("returns to the bag even if the restaurant's details are refused at that moment", async () => {
    const order = await danasOrder(({ status }) => status === 'Scheduled');
    flows.refuse('GET /stores/*', 403);

    await flows.actions.modifyRecentOrder(order);

    expect(flows.state.basket?.products).toHaveLength(order.products.length);
  });

  it('returns to the bag even if the platform needs 20 seconds', async () => {
    const order = await danasOrder(({ status }) => status === 'Scheduled');
    flows.delay('POST /olo/orders/*/edit', 500);
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });

    const change = flows.actions.modifyRecentOrder(order);
    await vi.waitFor(() => expect(flows.state.unansweredChanges).toEqual([order.id]));
    await vi.advanceTimersByTimeAsync(20_000);
    await change;

    expect(flows.state.basket?.products).toHaveLength(order.products.length);
  });

  it('counts as canceled at once when the guest modifies it', async () => {
    const order = await danasOrder(({ status }) => status === 'Scheduled');
    const last = new LastSessionOrder({ orderResponse: order });
    TestBed.inject(StoreHandle).dispatch(setLastSessionOrder(last));
    flows.refuse('GET /olo/users/recentorders', 500);

    await flows.actions.modifyRecentOrder(order);

    const { lastSessionOrder, recent } = flows.state;
    const known = [lastSessionOrder?.orderResponse, recent?.find(({ id }) => id === order.id)];
    expect(known.map((order) => order?.status)).toEqual(['Canceled', 'Canceled']);
  });

  it('has no pending change after its preparation has started', async () => {
    const order = await danasOrder(({ status }) => status === 'Scheduled');
    flows.refuse('POST /olo/orders/*/edit', 503);
    flows.refuse('POST /olo/orders/*/edit', 503);
    await expect(flows.actions.modifyRecentOrder(order)).rejects.toMatchObject({ status: 503 });
    expect(flows.state.unansweredChanges).toEqual([order.id]);

    flows.setTime(order.readytime!.valueOf());
    await flows.actions.getRecentOrders(true);

    await vi.waitFor(() => expect(flows.state.unansweredChanges).toEqual([]));
  });

  it('does not return to the bag after a log-out, if the response to its change was lost', async () => {
    const order = await danasOrder(({ status }) => status === 'Scheduled');
    flows.loseAnswer('POST /edit');
    // The request is sent again.
    for (const _ of [1, 2]) flows.refuse(`GET /olo/orders/${order.id}`, 503);
    await expect(flows.actions.modifyRecentOrder(order)).rejects.toBeDefined();
    await flows.actions.userLoggedOut();

    // The next start of the app does this.
    await TestBed.inject(PlacedOrderActions).resolvePendingChanges();
    await waitForRequests();

    expect(flows.state.basket?.products).toBeUndefined();
  });

  it("is canceled even if the list can't be refreshed", async () => {
    const order = await danasOrder(({ status }) => status === 'Scheduled');
    flows.refuse('GET /olo/users/recentorders', 500);

    await expect(flows.actions.cancelRecentOrder(order)).resolves.toMatchObject({
      id: order.id,
      status: 'Canceled',
      restaurant: { id: order.vendorid },
      timeplaced: order.timeplaced,
    });
    const { orderCancelled } = TestBed.inject(StoreHandle).getValue().eventState;
    expect(orderCancelled?.orderResponse).toBe(order);
  });

  it('is canceled even if the response is lost', async () => {
    const order = await danasOrder(({ status }) => status === 'Scheduled');
    flows.loseAnswer('POST /cancel');

    await expect(flows.actions.cancelRecentOrder(order)).resolves.toMatchObject({
      status: 'Canceled',
    });
  });

  it("refunds its gift card when it's canceled, and shows the new balance", async () => {
    await signInDana();
    const giftCard = async () => {
      await flows.actions.getUserBillingAccounts();
      return flows.state.billingAccounts!.find(({ cardsuffix }) => cardsuffix === '4411')!;
    };
    const { accountid, balance } = await giftCard();
    await flows.actions.createBasket(7001);
    await flows.actions.addToBasket([{ productid: 70011701, quantity: 1 }]);
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).hour(12));
    const amount = flows.state.basket!.total;
    const account = { billingmethod: 'billingaccount', billingaccountid: accountid, amount };
    const payment = new PaymentData({
      firstname: 'Dana',
      lastname: 'Reyes',
      emailaddress: 'dana@example.com',
      contactnumber: '(217) 555-0143',
      billingaccounts: [account],
    });
    const order = await flows.actions.checkout(payment);
    expect((await giftCard()).balance).not.toEqual(balance);

    await flows.actions.cancelRecentOrder(order);

    expect((await giftCard()).balance).toEqual(balance);
  });
});
