import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Order } from '../../core/order/order';
import { PaymentData } from '../../core/payment/payment-data';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { signInDana } from '../testing/local-platform';
import { CurrentBasket } from './current-basket';
import { walkFlows } from './testing/walk-flows';

describe('checking out', () => {
  const flows = walkFlows();
  const submission = 'POST /olo/baskets/*/submit/multiplepayments';

  /** Puts something into the bag, and gives the money for it. */
  async function fillBag(): Promise<PaymentData> {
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

  it('makes one order of two taps, and keeps what the confirmation shows', async () => {
    await signInDana();
    const payment = await fillBag();
    const { basket, selectedLocation } = flows.state;
    let orders: Order[] = [];
    const taps = [flows.actions.checkout(payment), flows.actions.checkout(payment)];

    const requests = await flows.requestsOf(Promise.all(taps).then((all) => (orders = all)));

    expect(requests.filter((request) => request === submission)).toHaveLength(1);
    expect(orders[1]).toBe(orders[0]);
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

  it.each([
    { trouble: 'the user cannot be read', refuse: 'GET /profiles' },
    { trouble: 'the first try does not get through', refuse: submission },
  ])('works although $trouble', async ({ refuse }) => {
    await signInDana();
    const payment = await fillBag();
    flows.refuse(refuse, 503);

    await expect(flows.actions.checkout(payment)).resolves.toBeInstanceOf(Order);
  });

  it.each(['card', 'wallet'])('finds the order whose answer was lost: %s', async (kind) => {
    const payment = await fillBag();
    const { basket } = flows.state;
    const ordering = TestBed.inject(OloOrderingService);
    const byWallet = () => ordering.multiplePayments(basket!, payment);
    flows.loseAnswer('POST /submit/multiplepayments');

    const order = await flows.actions.checkout(payment, kind === 'wallet' ? byWallet : null);

    await expect(ordering.order(order.id)).resolves.toMatchObject({ id: order.id });
    expect(flows.state.lastSessionOrder?.orderResponse?.id).toBe(order.id);
  });

  it('keeps the bag until the payment is answered, and finds the order then', async () => {
    const payment = await fillBag();
    const { basket } = flows.state;
    // The page was left while the payment was on its way.
    await TestBed.inject(OloOrderingService).multiplePayments(basket!, payment);
    TestBed.inject(CurrentBasket).setPaymentAnswered(false);

    await flows.actions.refreshBasket();
    await flows.actions.validateBasket();
    expect(flows.state).toMatchObject({ basket: { id: basket!.id }, basketWasValidated: true });
    expect(flows.state.alertContent).toBeUndefined();

    const order = await flows.actions.findOrder();
    expect(order).toBeInstanceOf(Order);
    expect(flows.state.lastSessionOrder?.orderResponse?.id).toBe(order!.id);
    await expect(flows.actions.findOrder()).resolves.toBeUndefined();
  });

  it('pays nothing for a bag whose payment has never arrived', async () => {
    await fillBag();
    TestBed.inject(CurrentBasket).setPaymentAnswered(false);

    const requests = flows.requestsOf(flows.actions.findOrder());

    expect(await requests).toEqual(['GET /olo/baskets/*']);
    expect(flows.state.lastSessionOrder).toBeUndefined();
  });

  it('keeps nothing of a payment that could pay again', async () => {
    const payment = await fillBag();
    Object.assign(payment.billingaccounts[0]!, { token: 'tok-1', cardnumber: '4111' });

    await flows.actions.checkout(payment);

    const { paymentData } = flows.state.lastSessionOrder!;
    expect(paymentData).toMatchObject({
      lastname: 'Lee',
      billingaccounts: [{ billingmethod: 'cash' }],
    });
    expect(JSON.stringify(paymentData)).not.toMatch(/tok-1|4111/);
  });

  it('never pays by wallet on its own account', async () => {
    const payment = await fillBag();
    const lost = new HttpErrorResponse({ status: 0 });
    const byWallet = vi.fn().mockRejectedValue(lost);

    const requests = flows.requestsOf(
      flows.actions.checkout(payment, byWallet).catch((failure) => expect(failure).toBe(lost)),
    );

    expect(await requests).toEqual(['GET /olo/baskets/*']);
    expect(byWallet).toHaveBeenCalledOnce();
  });

  it('says why a payment is refused, and checks the bag', async () => {
    const payment = await fillBag();
    const declined = { message: 'Your card was declined.' };
    flows.refuse(submission, 400, declined);
    const checkout = flows.actions.checkout(payment);

    const requests = flows.requestsOf(checkout.catch(() => undefined));

    await expect(checkout).rejects.toEqual(declined);
    expect(await requests).toContain('POST /olo/baskets/*/validate');
    expect(flows.state.errors).toMatchObject({ error: declined });
    expect(flows.state.lastSessionOrder).toBeUndefined();
  });
});
