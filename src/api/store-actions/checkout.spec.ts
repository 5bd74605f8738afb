/*
 * Runs the checkout against a local platform whose responses a test can refuse, delay or lose
 * after the request was accepted. Most cases follow one pattern: fill a bag, disturb a request,
 * then check what the caller gets and what the store keeps. Together they pin down that a tap
 * sends its payment once, that a lost order can be found later, and that an order isn't shown to
 * somebody else. A refusal or loss is set up just before the step it is meant for, so the order of
 * the lines matters.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Order } from '../../core/order/order';
import { PaymentData } from '../../core/payment/payment-data';
import { SignalsService } from '../../core/signals/signals.service';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { signInDana } from '../testing/local-platform';
import { PendingPayment } from './pending-payment';
import { breakfast, setUpLocalPlatform } from './testing/set-up-local-platform';
import { OrderRecovery } from './order-recovery';

describe('checking out', () => {
  const flows = setUpLocalPlatform();
  const submission = 'POST /olo/baskets/*/submit/multiplepayments';

  /** Adds a product to the bag and returns a payment for it. */
  async function fillBag(): Promise<PaymentData> {
    // The bag must exist before a product can go in, and the payment is built last because its
    // amount is the total after adding.
    await flows.actions.createBasket(7001);
    await flows.actions.addToBasket([{ productid: 70011101, quantity: 1 }]);
    return new PaymentData({
      firstname: 'Eva',
      lastname: 'Lee',
      emailaddress: 'eva@example.com',
      contactnumber: '(217) 555-0166',
      billingaccounts: [{ billingmethod: 'cash', amount: flows.state.basket!.total }],
    });
  }

  it('creates one order from two taps, and saves it for the confirmation', async () => {
    await signInDana();
    const payment = await fillBag();
    // Taken before paying, because the confirmation is compared with the bag as it was then.
    const { basket, selectedLocation } = flows.state;
    let orders: Order[] = [];
    // Both calls start before either can finish, so the second one meets the first in flight.
    const taps = [flows.actions.checkout(payment), flows.actions.checkout(payment)];

    const requests = await flows.requestsOf(Promise.all(taps).then((all) => (orders = all)));

    expect(requests.filter((request) => request === submission)).toHaveLength(1);
    // Compares identity: an equal order from a second request would not pass.
    expect(orders[1]).toBe(orders[0]);
    // The user type was written onto the test's own payment object by `withUser`.
    expect(payment.usertype).toBe('user');
    expect(flows.state.confirmationPageViewed).toBe(false);
    expect(flows.state.lastSessionOrder).toMatchObject({
      orderResponse: { id: orders[0]!.id },
      paymentData: { lastname: 'Lee' },
      basket: {
        id: basket!.id,
        restaurant: selectedLocation,
        products: [{ name: 'Buttermilk Stack', categoryProduct: undefined }],
      },
    });
  });

  it("succeeds even if the user can't be refreshed", async () => {
    await signInDana();
    const payment = await fillBag();
    // Breaks the refresh that follows the order. Its error is logged, so `checkout` still
    // resolves.
    flows.refuse('GET /profiles', 503);

    await expect(flows.actions.checkout(payment)).resolves.toBeInstanceOf(Order);
  });

  /** Runs a flow with fast timers, so that the test doesn't have to wait for retries. */
  async function withoutPauses<Result>(flow: () => Promise<Result>): Promise<Result> {
    // Keeps the real timer functions before they are replaced. With a fake interval nothing would
    // move the clock, and the flow would hang at its first pause.
    const { setInterval, clearInterval } = globalThis;
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
    // Each real tick moves the fake clock by 50 ms, so a pause of one second passes after 20
    // ticks.
    const passing = setInterval(() => vi.advanceTimersByTime(50), 1);
    try {
      return await flow();
    } finally {
      // This is the real `clearInterval` kept above, which matches the real interval. The
      // `finally` restores the timers even if the flow fails, so later tests aren't affected.
      clearInterval(passing);
      vi.useRealTimers();
    }
  }

  const places = { card: 'POST /submit/multiplepayments', wallet: 'POST /submit' };

  describe.each([
    { payer: 'a guest', kind: 'card' },
    { payer: 'a member', kind: 'card' },
    { payer: 'a guest', kind: 'wallet' },
  ] as const)('when $payer pays by $kind', ({ payer, kind }) => {
    // The first number is the status heard for the payment, the second the one heard for the next
    // request to the card address. A 0 means that no response arrived. With `[0]` alone, `second`
    // is undefined and one answer is lost.
    it.each([
      { heard: [0] },
      { heard: [408, 0] },
      { heard: [429, 403] },
      { heard: [403, 502] },
      { heard: [503, 400] },
    ])(
      'sends one payment and finds its order, even if the responses are $heard',
      async ({ heard: [first, second] }) => {
        if (payer === 'a member') await signInDana();
        const payment = await fillBag();
        const { basket } = flows.state;
        const ordering = TestBed.inject(OloOrderingService);
        // Spies on both ways to pay, so that a wallet payment repeated as a card payment would be
        // counted too.
        const sent = [
          vi.spyOn(ordering, 'multiplePayments'),
          vi.spyOn(ordering, 'makeBasketPayment'),
        ];
        const byWallet = () => ordering.makeBasketPayment(basket!, payment);
        flows.loseAnswer(places[kind], first);
        // Uses the card address even for a wallet, because the search for an order goes there,
        // whatever the guest paid with.
        if (second !== undefined) flows.loseAnswer(places.card, second);

        // `checkout` may find the order by itself. If it rejects, `findOrder` must succeed, so the
        // test passes by either path but not without an order.
        const order = await withoutPauses(() =>
          flows.actions
            .checkout(payment, kind === 'wallet' ? byWallet : undefined)
            // The next tap or start.
            .catch(() => flows.actions.findOrder()),
        );

        // Asks the platform for the order, which shows that the id belongs to an order that exists
        // there.
        await expect(ordering.order(order!.id)).resolves.toMatchObject({ id: order!.id });
        expect(flows.state.lastSessionOrder?.orderResponse?.id).toBe(order!.id);
        expect(flows.state.unansweredPayment).toBeUndefined();
        // The search for an order calls the same method with a payment of its own, so the calls
        // are told apart by identity. This works because `withUser` returns the object it was
        // given instead of a copy.
        const payments = sent
          .flatMap(({ mock }) => mock.calls)
          .filter(([, data]) => data === payment);
        expect(payments).toHaveLength(1);
      },
    );
  });

  // None of these failures tells whether the payment was accepted. The 403 has a web page as its
  // body, not a message from the platform, so it counts as no answer either.
  it.each([
    { fault: 'the connection breaks', lost: { status: 0 } },
    {
      fault: 'no response comes in time',
      lost: { status: 0, error: new ProgressEvent('timeout') },
    },
    { fault: 'the platform fails', lost: { status: 500, error: { message: 'Sorry.' } } },
    { fault: 'a proxy responds', lost: { status: 403, error: '<html><h1>Sorry.</h1></html>' } },
  ])('sends one payment for each tap, and finds the order of the first, if $fault', async (row) => {
    const payment = await fillBag();
    const basket = flows.state.basket!;
    const ordering = TestBed.inject(OloOrderingService);
    const pay = vi.spyOn(ordering, 'multiplePayments');
    // Replaces the first call, which therefore never reaches the platform. The second call runs
    // the real method.
    pay.mockRejectedValueOnce(new HttpErrorResponse(row.lost));
    await expect(flows.actions.checkout(payment)).rejects.toMatchObject({
      status: row.lost.status,
    });
    expect(pay).toHaveBeenCalledOnce();

    const rejection = { message: 'This order is being processed.' };
    // The second tap gets a clear refusal, but that says nothing about the first payment. The
    // first must stay unanswered, so that its order can still be found.
    flows.refuse(submission, 400, rejection);
    await expect(flows.actions.checkout(payment)).rejects.toMatchObject(rejection);
    expect(pay).toHaveBeenCalledTimes(2);
    // The phone number is kept as digits: '(217) 555-0166' becomes '2175550166'.
    expect(flows.state.unansweredPayment).toMatchObject({
      basketId: basket.id,
      contact: ['eva@example.com', '2175550166'],
    });

    // Plays the first payment arriving late. `findOrder` must then return this very order.
    const { id } = await ordering.multiplePayments(basket, payment);
    await expect(flows.actions.findOrder()).resolves.toMatchObject({ id });
  });

  it('keeps a payment pending if no read says whether there is an order', async () => {
    const payment = await fillBag();
    flows.loseAnswer(places.card);
    // Both reads of the bag that could settle the question fail, so the caller sees the status 0
    // of the lost payment and not the 500 of the reads.
    for (let ask = 0; ask < 2; ask++) flows.refuse('GET /olo/baskets/*', 500);

    await withoutPauses(() =>
      expect(flows.actions.checkout(payment)).rejects.toMatchObject({ status: 0 }),
    );

    // The refusals are used up by now. Finding the order proves that the payment was still
    // pending.
    await expect(flows.actions.findOrder()).resolves.toBeInstanceOf(Order);
  });

  /** Pays without the app's knowledge, as if the phone had died before it could save anything. */
  async function payForgotten(): Promise<void> {
    const payment = await fillBag();
    await TestBed.inject(OloOrderingService).multiplePayments(flows.state.basket!, payment);
  }

  /** Like `payForgotten()`, but as if the guest had left the page before the response. */
  async function payUnheard(): Promise<void> {
    await payForgotten();
    TestBed.inject(PendingPayment).save();
  }

  const addBacon = () =>
    expect(flows.actions.addToBasket([{ productid: 70011701, quantity: 1 }])).rejects.toMatchObject(
      { message: expect.stringContaining('You already ordered what was in your bag') },
    );

  it.each([
    { step: 'the app starts again', take: () => flows.actions.refreshBasket() },
    { step: 'a dish is added', take: addBacon },
    {
      step: 'a dish is added while the bag is read again',
      // The bag is read and changed at once, and adding must still be refused with the same
      // message.
      take: () => Promise.all([flows.actions.getBasket(true), addBacon()]),
    },
    {
      step: 'another bag is to take its place',
      take: () =>
        expect(flows.actions.createBasket(7002)).rejects.toMatchObject({
          message: expect.stringContaining('You already ordered what was in your bag'),
        }),
    },
  ])('opens an order whose response was lost when $step', async ({ take }) => {
    // Takes the place of the recovery: it looks for the order, empties the bag and tells whether
    // there was one.
    const find = async () => {
      const order = await flows.actions.findOrder();
      flows.actions.clearBasket();
      return !!order;
    };
    // Must run before `payUnheard()`, because a testing module can't be configured once something
    // was injected from it.
    TestBed.configureTestingModule({ providers: [{ provide: OrderRecovery, useValue: { find } }] });
    await payUnheard();

    await take();

    expect(flows.state.lastSessionOrder?.orderResponse).toBeInstanceOf(Order);
    // An order that was found is shown as an order, so no alert may appear as well.
    expect(flows.state.alertContent).toBeUndefined();
    // The first search settled the payment, so a second one has nothing to find.
    await expect(flows.actions.findOrder()).resolves.toBeUndefined();
  });

  it('finds a forgotten order, and keeps the bag until the platform says what became of it', async () => {
    const find = async () => !!(await flows.actions.findOrder());
    TestBed.configureTestingModule({ providers: [{ provide: OrderRecovery, useValue: { find } }] });
    await payForgotten();
    const { basket } = flows.state;
    // Fails the first search for the order. The first refresh must therefore keep the bag, and the
    // second one finds the order.
    flows.refuse(submission, 503);

    await flows.actions.refreshBasket();
    expect(flows.state.basket?.id).toBe(basket!.id);
    await flows.actions.refreshBasket();

    expect(flows.state.lastSessionOrder).toMatchObject({ basket: { id: basket!.id } });
    expect(flows.state.alertContent).toBeUndefined();
  });

  it('says that a bag has expired, and keeps the one that the guest starts meanwhile', async () => {
    await fillBag();
    // Moves the clock by seven days, which is 604,800,000 ms.
    flows.setTime(breakfast + 7 * 24 * 3_600_000);
    // Holds back the answer about the old bag, which gives the new one time to be created in
    // between. Clearing the old bag must not remove the new one.
    flows.delay(submission, 100);

    await Promise.all([
      flows.actions.getBasket(true),
      flows.actions.getBasket(true),
      flows.actions.createBasket(7002),
    ]);

    expect(flows.state.basket?.vendorid).toBe(7002);
    // Compares the whole list, so two reads of the same expired bag may not add the sentence
    // twice.
    expect(flows.state.alertContent?.description).toEqual(['Your bag has expired.']);
  });

  it('clears a paid bag after a week, and says that it was ordered or has expired', async () => {
    const find = async () => !!(await flows.actions.findOrder());
    TestBed.configureTestingModule({ providers: [{ provide: OrderRecovery, useValue: { find } }] });
    await fillBag();
    // Marks the bag as paid without sending a payment. After a week the app can't tell which of
    // the two happened, so the message names both.
    TestBed.inject(PendingPayment).save();
    flows.setTime(breakfast + 7 * 24 * 3_600_000);

    await flows.actions.refreshBasket();

    expect(flows.state.basket).toBeUndefined();
    expect(flows.state.alertContent?.description).toEqual([
      expect.stringContaining('was ordered, or it has expired'),
    ]);
  });

  it('clears a paid bag if the platform refuses to return its order', async () => {
    await payUnheard();
    // A refusal of the search is a final answer, unlike the 503 above, so the bag is cleared
    // instead of kept for another try.
    flows.refuse(submission, 400, { message: 'Please tell us your name.' });

    await expect(flows.actions.findOrder()).rejects.toMatchObject({
      message: expect.stringContaining('was ordered, or it has expired'),
    });
    expect(flows.state.basket).toBeUndefined();
  });

  // The email is the same in both rows, so the phone number alone decides whether the order is
  // shown.
  it.each([
    { who: 'the same person', contact: ['eva@example.com', '2175550143'], isShown: true },
    { who: 'somebody else', contact: ['eva@example.com', '2175550166'], isShown: false },
  ])(
    "shows a guest's order only to the same person when $who has signed in",
    async ({ contact, isShown }) => {
      await payUnheard();
      // Saves the pending payment again with the row's contact, before the sign-in changes who is
      // asking.
      TestBed.inject(PendingPayment).save(contact);
      await signInDana();

      const found = flows.actions.findOrder();

      if (isShown) await expect(found).resolves.toBeInstanceOf(Order);
      else await expect(found).rejects.toMatchObject({ message: expect.stringContaining('email') });
      expect(!!flows.state.lastSessionOrder).toBe(isShown);
    },
  );

  function logOut(): Promise<void> {
    TestBed.inject(SignalsService).setAllowLogout(true);
    return flows.actions.userLoggedOut();
  }

  it.each([
    { end: 'logs out', leave: logOut, isKept: false },
    {
      end: 'is signed out by the platform',
      leave: () => flows.actions.clearAuthentication(true),
      isKept: true,
    },
  ])('keeps the orders of a member: $isKept, when she $end', async (row) => {
    await signInDana();
    // Leaves two orders behind: one that was confirmed and, from the next line, one whose response
    // was lost. Logging out must hide both, while losing the session must keep both.
    await flows.actions.checkout(await fillBag());
    await payUnheard();

    await row.leave();

    // Checked before `findOrder()`, which would store an order itself and hide a wrong result.
    expect(!!flows.state.lastSessionOrder).toBe(row.isKept);
    const found = flows.actions.findOrder();
    if (row.isKept) await expect(found).resolves.toBeInstanceOf(Order);
    else await expect(found).rejects.toMatchObject({ message: expect.stringContaining('email') });
  });

  it("keeps a guest's order when they sign in later and log out", async () => {
    // The order was placed before signing in, so it belongs to the guest and not to the member who
    // logs out.
    await flows.actions.checkout(await fillBag());
    await signInDana();
    await logOut();
    expect(flows.state.lastSessionOrder).toBeDefined();
  });

  it.each([{ isTaken: true }, { isTaken: false }])(
    'keeps the bag after a 404 while a payment is pending (accepted: $isTaken)',
    async ({ isTaken }) => {
      // Both rows end up with a pending payment, but in one of them no payment was ever sent. The
      // app can't see this difference while the bag can't be read.
      if (isTaken) await payUnheard();
      else await fillBag();
      TestBed.inject(PendingPayment).save();
      const { basket } = flows.state;
      // The two refusals are used up before the last search, which reads the real bag and gets a
      // true answer.
      for (let ask = 0; ask < 2; ask++) flows.refuse('GET /olo/baskets/*', 404);

      await flows.actions.refreshBasket();
      // Rejects instead of returning undefined, which would mean that there is no order and invite
      // a second payment.
      await expect(flows.actions.findOrder()).rejects.toThrow('unknown whether');
      expect(flows.state.basket?.id).toBe(basket!.id);

      expect(!!(await flows.actions.findOrder())).toBe(isTaken);
    },
  );

  it.each([401, 403])('lets guests pay again if reading the bag fails with %s', async (status) => {
    const payment = await fillBag();
    TestBed.inject(PendingPayment).save();
    // Unlike the 404 above, these statuses end the search with undefined, so a guest isn't kept
    // from paying.
    for (let read = 0; read < 2; read++) flows.refuse('GET /olo/baskets/*', status);

    expect(await flows.actions.findOrder()).toBeUndefined();
    await expect(flows.actions.checkout(payment)).resolves.toBeInstanceOf(Order);
  });

  it("doesn't show guests the order of a user who logged out, even if the bag can't be read", async () => {
    await signInDana();
    await payUnheard();
    TestBed.inject(PendingPayment).save();
    await logOut();
    // The same status lets a guest pay again in the test above. Here the payment was a member's,
    // so the search must reject and ask for the email.
    flows.refuse('GET /olo/baskets/*', 403);

    await expect(flows.actions.findOrder()).rejects.toMatchObject({
      message: expect.stringContaining('email'),
    });
  });

  it('sends no payment when looking for an order that was never paid', async () => {
    await fillBag();
    TestBed.inject(PendingPayment).save();

    const requests = flows.requestsOf(flows.actions.findOrder());

    // The list must match exactly: reading the bag is enough to see that it was never ordered.
    expect(await requests).toEqual(['GET /olo/baskets/*']);
    expect(flows.state.lastSessionOrder).toBeUndefined();
  });

  it('saves no card data with the order', async () => {
    const payment = await fillBag();
    // Adds fields that a card payment would bring along, to check that they are dropped.
    Object.assign(payment.billingaccounts[0]!, { token: 'tok-1', cardnumber: '4111' });

    await flows.actions.checkout(payment);

    const { paymentData } = flows.state.lastSessionOrder!;
    expect(paymentData).toMatchObject({
      lastname: 'Lee',
      billingaccounts: [{ billingmethod: 'cash' }],
    });
    // Searches the whole text, so the values would be found at any depth and under any name.
    expect(JSON.stringify(paymentData)).not.toMatch(/tok-1|4111/);
  });

  it.each([
    { fault: 'the connection is lost', lost: new HttpErrorResponse({ status: 0 }) },
    { fault: 'its script fails in a way of its own', lost: { message: 'Frame closed' } },
  ])('never repeats a wallet payment when $fault', async ({ lost }) => {
    const payment = await fillBag();
    // Rejects every call, not just the first, so a repeated payment would show up in the count
    // below.
    const byWallet = vi.fn().mockRejectedValue(lost);

    const requests = flows.requestsOf(
      expect(flows.actions.checkout(payment, byWallet)).rejects.toMatchObject(lost),
    );

    // After the failure the bag is read to look for an order, and nothing is submitted.
    expect(await requests).toEqual(['GET /olo/baskets/*']);
    expect(byWallet).toHaveBeenCalledOnce();
  });

  it('shows why a payment is declined, and validates the bag', async () => {
    const payment = await fillBag();
    const declined = { message: 'Your card was declined.' };
    flows.refuse(submission, 400, declined);
    const checkout = flows.actions.checkout(payment);

    // The `catch` lets the recording end normally, while the original promise keeps its failure
    // for the next line.
    const requests = flows.requestsOf(checkout.catch(() => undefined));

    await expect(checkout).rejects.toMatchObject(declined);
    // The validation is over before `checkout` rejects, so its request is already in the list.
    expect(await requests).toContain('POST /olo/baskets/*/validate');
    expect(flows.state.errors).toMatchObject({ error: declined });
    expect(flows.state.lastSessionOrder).toBeUndefined();
  });
});
