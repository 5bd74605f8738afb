/*
 * Checks how the lines of a bag change, when a refresh drops the bag and when it counts as valid.
 * Each test starts with an empty basket at restaurant 7001, changes it through the actions and
 * reads the result from the store. Lost responses and refused requests show the difference between
 * a change that the server made unnoticed and one that it never made.
 */
import { BasketProduct } from '../../core/basket/basket-product';
import { Restaurant } from '../../core/restaurant/restaurant';
import { dayjs } from '../../core/time/dayjs';
import { breakfast, setUpLocalPlatform } from './testing/set-up-local-platform';

describe('the bag', () => {
  const flows = setUpLocalPlatform();
  // Completes a short number to a product id: 1701 becomes 70011701.
  const line = (number: number, quantity = 1) =>
    new BasketProduct({ productid: 70010000 + number, quantity });
  const bacon = line(1701);

  beforeEach(() => flows.actions.createBasket(new Restaurant({ id: 7001 })));

  const lines = () => flows.state.basket?.products.map(({ name, quantity }) => [name, quantity]);

  it('has the lines that the guest adds and changes, without those they delete', async () => {
    await flows.actions.addToBasket([bacon, line(1811)]);
    const [first, second] = flows.state.basket!.products;
    // The copy keeps the id of the line, so the update changes that line instead of adding one.
    const change = new BasketProduct({ ...first, quantity: 3 });
    expect(await flows.requestsOf(flows.actions.updateInBasket([change]))).toHaveLength(1);
    expect(await flows.requestsOf(flows.actions.deleteFromBasket(second!))).toHaveLength(1);
    expect(lines()).toEqual([['Bacon', 3]]);
  });

  it('reports rejected lines, and keeps the others', async () => {
    // The platform rejects product 70011405 but takes the bacon from the same request, so the
    // action fails and the bag still grows by one line.
    const add = flows.actions.addToBasket([bacon, line(1405)]);
    await expect(add).rejects.toMatchObject({ error: [{ message: expect.any(String) }] });
    expect(lines()).toEqual([['Bacon', 1]]);
    expect(flows.state.errors).toBeUndefined();
  });

  it('has each change once, even if its response is lost', async () => {
    const add = () => flows.actions.addToBasket([bacon]);
    await add();
    // The server adds the second bacon although its response is lost. Sending the request again
    // would make three lines, and giving up would leave the store with one.
    flows.loseAnswer('POST /products/batch');
    await add();
    expect(lines()).toEqual([
      ['Bacon', 1],
      ['Bacon', 1],
    ]);

    const [first, second] = flows.state.basket!.products;
    flows.loseAnswer('PUT /products/batch');
    await flows.actions.updateInBasket([new BasketProduct({ ...first, quantity: 3 })]);
    flows.loseAnswer(`DELETE /products/${second!.id}`);
    await flows.actions.deleteFromBasket(second!);
    expect(lines()).toEqual([['Bacon', 3]]);

    // Unlike a lost response, a refusal means that nothing was added, so the error must reach the
    // caller and the bag stays as it was.
    flows.refuse('POST /olo/baskets/*/products/batch', 503);
    await expect(add()).rejects.toMatchObject({ status: 503 });
    expect(lines()).toEqual([['Bacon', 3]]);
  });

  // A refresh drops the bag only if the answer shows that it is gone: 404, 410, error number 209,
  // or an empty 204 twice in a row. A single 204, a 503 or error number 101 says nothing about the
  // bag, so it stays. `again` names a second request that gets the same status.
  it.each([
    { status: 503, stays: true },
    { status: 400, body: { num: 101 }, stays: true },
    { status: 400, body: { num: 209, message: 'Your bag has expired.' }, stays: false },
    { status: 422, body: { num: 209, message: 'Your bag has expired.' }, stays: false },
    { status: 404, stays: false },
    { status: 410, stays: false },
    { status: 204, stays: true },
    { status: 204, again: 'GET /olo/baskets/*', stays: false },
    { status: 204, again: 'GET /olo/restaurants/*/menu', stays: true },
    { status: 200, body: {}, stays: true },
  ])('after $status $body $again stays: $stays', async ({ status, body, again, stays }) => {
    await flows.actions.addToBasket([bacon]);
    flows.refuse('GET /olo/baskets/*', status, body);
    if (again) flows.refuse(again, status);
    await flows.actions.refreshBasket();
    expect(!!flows.state.basket).toBe(stays);
    // Dropping the bag and telling the guest go together: a bag that stays gives no message.
    const news = stays ? undefined : ['Your bag has expired.'];
    expect(flows.state.alertContent?.description).toEqual(news);
  });

  it('is valid only with something in it', async () => {
    const check = flows.actions.validateBasket();
    await expect(check).rejects.toMatchObject({ message: expect.stringMatching(/\w/) });
    expect(flows.state.basketWasValidated).toBe(false);

    // The last argument has the bag validated right after the food is added, so no separate
    // validateBasket call is needed.
    await flows.actions.addToBasket([bacon], null, true);
    expect(flows.state.basketWasValidated).toBe(true);
  });

  it('is valid if only the check adds the tax', async () => {
    const evening = dayjs(breakfast).utcOffset(-4).hour(18);
    await flows.actions.createBasket(7006, evening);
    await flows.actions.addToBasket([new BasketProduct({ productid: 70061701, quantity: 1 })]);
    // Read before the check, because validation replaces the total in the store with one that
    // includes the tax. The higher total must not make the bag count as invalid.
    const untaxed = flows.state.basket!.total;

    await flows.actions.validateBasket();
    const { total } = flows.state.basket!;
    expect(total).toBeGreaterThan(untaxed);
    expect(flows.state.basketWasValidated).toBe(true);

    // A copy has the tax, too.
    await flows.actions.initializeBasket();
    expect(flows.state.basket!.total).toBe(total);
  });

  it("shows a message when it can't be validated", async () => {
    // This refusal has no message of its own, so the guest sees the general one.
    flows.refuse('POST /olo/baskets/*/validate', 503);
    await expect(flows.actions.validateBasket()).rejects.toMatchObject({
      message: 'Unable to validate your basket - please try again later',
    });
  });
});
