/*
 * Checks a move from restaurant 7001 to Foundry Row, 7002, which has the bacon and the cutlery but
 * not the trout. The setup puts all three in the basket, so a completed move leaves two lines and
 * one name in itemsnottransferred. The tests then vary what goes wrong: a rejected address, a
 * rejected transfer, a change made meanwhile, or lost responses.
 */
import { BasketProduct } from '../../core/basket/basket-product';
import { DeliveryAddress } from '../../core/order/delivery-address';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('moving the basket to another restaurant', () => {
  const flows = setUpLocalPlatform();
  const foundryRow = new Restaurant({ id: 7002, slug: 'foundry-row' });
  // The id stands for a saved address. A move must not change it, although the request is sent
  // without it.
  const address = (streetaddress: string, zipcode: string) =>
    new DeliveryAddress({ id: 15, streetaddress, city: 'Quillhaven', zipcode });
  const nearby = address('12 Tailor St', '60991');

  beforeEach(async () => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 1 });
    const cutlery = new BasketProduct({ productid: 70012401, quantity: 1 });
    const trout = new BasketProduct({
      productid: 70011302,
      quantity: 1,
      choices: [{ choiceid: 700150101, quantity: 1 }],
    });
    await flows.actions.addToBasket([bacon, trout, cutlery], new Restaurant({ id: 7001 }));
  });

  const lines = () => flows.state.basket?.products.map(({ name }) => name);

  it('lists the products that are missing there', async () => {
    await flows.actions.transferBasket(foundryRow, 'delivery', nearby);

    expect(lines()).toEqual(['Bacon', 'Utensils & Napkins']);
    expect(flows.state).toMatchObject({
      basket: { vendorid: 7002, deliverymode: 'delivery' },
      itemsnottransferred: ['Smoked Trout Benedict'],
      selectedLocation: foundryRow,
    });
    expect(nearby.id).toBe(15);
  });

  it('stores the new restaurant even if it rejects the address', async () => {
    // The transfer itself succeeds and only the address is rejected, so the basket is stored as it
    // moved, still for pickup.
    const farAway = address('3 Mill Race', '60995');
    await expect(
      flows.actions.transferBasket(foundryRow, 'delivery', farAway),
    ).rejects.toMatchObject({ message: "We can't deliver to that address from here." });

    expect(flows.state.basket).toMatchObject({ vendorid: 7002, deliverymode: 'pickup' });
    expect(flows.state.itemsnottransferred).toEqual(['Smoked Trout Benedict']);
  });

  it('keeps the bag when the platform rejects the move', async () => {
    const before = lines();
    const refusal = { message: 'Bacon is currently unavailable.' };
    flows.refuse('POST /olo/baskets/*/transfer', 400, refusal);

    await expect(flows.actions.transferBasket(foundryRow)).rejects.toMatchObject(refusal);

    expect(flows.state.basket?.vendorid).toBe(7001);
    expect(lines()).toEqual(before);
  });

  it('keeps a quantity that the guest chose before the move was done', async () => {
    const [bacon] = flows.state.basket!.products;
    // Not awaited, so that the quantity changes while the move is still running. The update has to
    // wait its turn and then apply to the moved basket.
    const moved = flows.actions.transferBasket(foundryRow);
    await flows.actions.updateInBasket([new BasketProduct({ ...bacon, quantity: 2 })]);
    await moved;
    // The empty object matches any line, but the array must have exactly two, so the trout is gone
    // as well.
    expect(flows.state.basket).toMatchObject({ vendorid: 7002, products: [{ quantity: 2 }, {}] });
  });

  it('after a lost response, names the dropped products with the next refresh', async () => {
    const read = `GET /baskets/${flows.state.basket!.id}`;
    // Loses the transfer's response and both reads that follow, so nothing can confirm the move.
    // The action fails with status 0 and the store still shows 7001, although the server has moved
    // the basket.
    for (const call of ['POST /transfer', read, read]) flows.loseAnswer(call);
    await expect(flows.actions.transferBasket(foundryRow)).rejects.toMatchObject({ status: 0 });
    expect(flows.state.basket?.vendorid).toBe(7001);
    expect(flows.state.alertContent).toBeUndefined();

    // The losses are used up, so this read arrives. The changed restaurant is news to the guest
    // now, which is why the alert appears here and not earlier.
    await flows.actions.getBasket(true);

    expect(flows.state.basket?.vendorid).toBe(7002);
    expect(flows.state.alertContent?.description).toEqual([
      'Your bag is at Foundry Row now.',
      expect.stringContaining('Smoked Trout Benedict (Home Potatoes)'),
    ]);
  });

  it('succeeds even if the response is lost', async () => {
    // Only one response is lost, so the basket can be read afterwards. That read doesn't list the
    // dropped products, so the trout is found by comparing three lines before with two after.
    flows.loseAnswer('POST /transfer');

    await flows.actions.transferBasket(foundryRow);

    expect(lines()).toEqual(['Bacon', 'Utensils & Napkins']);
    expect(flows.state).toMatchObject({
      basket: { vendorid: 7002 },
      itemsnottransferred: ['Smoked Trout Benedict'],
    });
  });
});
