/*
 * Tests orders from placing to completion through the HTTP API. `placeOrder` builds a new
 * platform, fills a basket with one product, applies the given steps and submits it. The returned
 * `send` addresses the new order, and `wait` moves the clock forward from its current time. Since
 * the status is derived from the clock, a wait is enough to change it.
 */
import { describe, expect, it } from 'vitest';
import { MINUTE } from '../platform/local-time.ts';
import { setUpPlatform } from '../testing/set-up-platform.ts';

const payment = {
  firstname: 'Eva',
  lastname: 'Lee',
  emailaddress: 'eva@example.com',
  contactnumber: '(217) 555 0166',
  billingmethod: 'digitalwallet',
  cardlastfour: '1234',
};

const address = { id: 0, streetaddress: '12 Tailor St', city: 'Quillhaven', zipcode: '60991' };
const tomorrow = { year: 2026, month: 3, day: 11, hour: 9, minute: 45, ismanualfire: false };

/**
 * A PUT request, with its path relative to the basket.
 */
type Step = [path: string, body: object];

async function placeOrder({ at = 7001, steps = [] as Step[], pay = payment as object } = {}) {
  const { platform, call, fillBasket } = setUpPlatform();
  const { send } = await fillBasket(at, [1106]);
  for (const [path, body] of steps) {
    // A step that fails is reported here rather than as a puzzling status later.
    expect((await send('PUT', path, body)).status).toBe(200);
  }
  const placed = await send('POST', '/submit', pay);
  expect(placed.status).toBe(200);

  const path = `/api/olo/orders/${placed.body.id}`;
  return {
    platform,
    call,
    order: placed.body,
    send: (method: 'GET' | 'POST', rest = '', body?: object) => call(method, path + rest, body),
    wait: (minutes: number) => platform.clock.set(platform.clock.now() + minutes * MINUTE),
  };
}

describe('an order', () => {
  // The waits add up: the ASAP order is checked after 0, 11 and 12 minutes. The order for 09:45
  // needs 12 minutes, so its preparation starts at 09:33, which is 24 hours and 33 minutes after
  // the platform's start time.
  it.each<{ what: string; steps?: Step[]; life: [minutes: number, status: string][] }>([
    {
      what: 'for ASAP',
      life: [
        [0, 'In Progress'],
        [11, 'In Progress'],
        [1, 'Completed'],
      ],
    },
    {
      what: 'for tomorrow',
      steps: [['/timewanted', tomorrow]],
      life: [
        [0, 'Scheduled'],
        [24 * 60 + 32, 'Scheduled'],
        [1, 'In Progress'],
        [12, 'Completed'],
      ],
    },
    {
      what: 'for delivery',
      steps: [['/dispatchaddress', address]],
      life: [
        [37, 'In Progress'],
        [10, 'Completed'],
      ],
    },
  ])('$what changes its status with the clock', async ({ steps, life }) => {
    const { send, wait } = await placeOrder({ steps });
    for (const [minutes, status] of life) {
      wait(minutes);
      expect((await send('GET')).body).toMatchObject({
        status,
        iseditable: status === 'Scheduled',
      });
    }
  });

  it('has a delivery status that follows the driver', async () => {
    const { send, wait } = await placeOrder({ steps: [['/dispatchaddress', address]] });
    const seen = [];
    // The waits add up to 0, 16, 32 and 47 minutes, one moment in each third of the delivery and
    // one at its end.
    for (const minutes of [0, 16, 16, 15]) {
      wait(minutes);
      seen.push((await send('GET', '/deliverystatus')).body.deliveries[0].status);
    }
    expect(seen).toEqual(['Pending', 'Driver assigned', 'On the way', 'Delivered']);
  });

  it('can be canceled before preparation starts, which refunds the gift card', async () => {
    const number = '6006490000000500';
    const billingfields = [
      { name: 'number', value: number },
      { name: 'pin', value: '123' },
    ];
    const account = { billingmethod: 'storedvalue', amount: 7.52, billingfields };
    const pay = { ...payment, billingmethod: '', billingaccounts: [account] };
    const { send, wait, platform } = await placeOrder({ steps: [['/timewanted', tomorrow]], pay });
    const balance = () => platform.payments.giftCards.find(number)?.balance;
    // The card starts with 500, and the payment of 7.52 leaves 492.48.
    expect(balance()).toBe(492.48);

    expect((await send('POST', '/cancel', {})).body.status).toBe('Canceled');

    expect(balance()).toBe(500);
    // A second cancellation is refused, so the amount can't be refunded twice.
    expect((await send('POST', '/cancel', {})).status).toBe(400);
    // Moves past the wanted time, to show that a canceled order no longer follows the clock.
    wait(3 * 24 * 60);
    expect((await send('GET')).body.status).toBe('Canceled');
  });

  it('is canceled by editing, and the new basket keeps its time and vehicle', async () => {
    const field = (id: number, value: string): Step => ['/customfields', { id, value }];
    const { send } = await placeOrder({
      steps: [
        ['/timewanted', tomorrow],
        ['/deliverymode', { deliverymode: 'curbside' }],
        field(1, 'Kestrel'),
        field(2, 'Green'),
      ],
    });

    const basket = await send('POST', '/edit');

    // The product id joins restaurant 7001 and product 1106. The third field was left empty in the
    // order and stays null in the new basket.
    expect(basket.body).toMatchObject({
      timewanted: '20260311 09:45',
      products: [{ productid: 70011106 }],
      deliverymode: 'curbside',
      customfields: [{ value: 'Kestrel' }, { value: 'Green' }, { value: null }],
    });
    expect((await send('GET')).body.status).toBe('Canceled');
    expect((await send('POST', '/edit')).status).toBe(400);
  });

  it('keeps an overridden status until its real status changes', async () => {
    const { call, order, send, wait } = await placeOrder();
    const set = (status: string) => call('PATCH', `/dev/orders/${order.id}`, { status });
    const status = async () => (await send('GET')).body.status;

    // The override replaces `In Progress`, the status by the clock. It ends after 12 minutes, when
    // the clock's status becomes `Completed`.
    expect((await set('Scheduled')).body.status).toBe('Scheduled');
    wait(11);
    expect(await status()).toBe('Scheduled');
    wait(1);
    expect(await status()).toBe('Completed');

    // An overridden status also counts for the permission to cancel, so even this completed order
    // can be canceled.
    await set('Scheduled');
    expect((await send('POST', '/cancel', {})).body.status).toBe('Canceled');
  });

  it('with manual fire is not prepared until the guest starts it', async () => {
    const steps: Step[] = [['/timewanted', { ismanualfire: true }]];
    const { call, order, send, wait } = await placeOrder({ at: 7008, steps });
    // Until the guest starts the order, its start time is infinitely far away, so an hour changes
    // nothing.
    wait(60);
    expect((await send('GET')).body.status).toBe('Scheduled');

    const fire = (body: object) =>
      call('POST', `/api/olo/orders/byid/${order.id}/manualfire`, body);
    // The refused request must not start the order, because the next one still has to find it
    // scheduled.
    expect((await fire({ handoffmode: 'delivery' })).status).toBe(400);
    const fired = await fire({ handoffmode: 'curbside', customfieldvalues: [] });

    expect(fired.body).toMatchObject({
      success: true,
      order: { status: 'In Progress', deliverymode: 'curbside' },
    });
    // The 12 minutes count from the start by the guest, not from the placing of the order.
    wait(12);
    expect((await send('GET')).body.status).toBe('Completed');
  });
});

it('an order can create an account for its guest, but only once', async () => {
  const { send } = await placeOrder();
  const open = (password: string) => send('POST', '/createuser', { password, optin: true });

  // The rejected password must leave the order without an owner, otherwise the next request would
  // get 409.
  expect((await open('short')).status).toBe(422);
  expect((await open('Brunch-4-two')).body).toMatchObject({
    ...{ firstName: 'Eva', phone: '+12175550166', emailOptIn: true },
  });
  expect((await open('Brunch-4-two')).status).toBe(409);
});

describe('past orders', () => {
  it('are sorted from newest to oldest and list unavailable products separately', async () => {
    const { call, platform } = setUpPlatform();
    const dana = platform.users.get('us-0001');
    const orders = dana
      ? platform.orders.ofUser(dana).map((order) => platform.orders.show(order))
      : [];

    // Sorted by the time of placing, so the order for tomorrow comes second although it's ready
    // last.
    expect(orders.map(({ status }) => status)).toEqual([
      'In Progress',
      'Scheduled',
      'Completed',
      'Completed',
      'Completed',
      'Canceled',
      'Completed',
      'Completed',
    ]);
    const { body: order } = await call('GET', '/api/olo/orders/or-dana-parfait');
    expect(order.products).toMatchObject([{ name: 'House Coffee' }]);
    expect(order.unavailableproducts).toMatchObject([{ name: 'Yogurt Parfait', quantity: 2 }]);
  });
});
