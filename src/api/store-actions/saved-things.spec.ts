/*
 * Checks that the lists a user saves, such as addresses, cards, favorites and products, stay
 * correct in the store after each change. The tests first fill a list through a read action or a
 * change, then add or delete entries and compare the state with the earlier arrays. Several tests
 * make a chosen request fail, to separate what an action does to the state itself from what a
 * later read would bring. The last two tests cover saving an order as a favorite, including
 * repeated taps and the alert after a refusal.
 */
import { SavedProductItem } from '../../core/order/saved-product';
import { aRestaurant } from '../../core/testing/records';
import { signInDana } from '../testing/local-platform';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('saved data of a user', () => {
  const flows = setUpLocalPlatform();
  beforeEach(signInDana);

  it('has each change, even if the list cannot be read afterwards', async () => {
    const { actions } = flows;
    await actions.getUserAddresses();
    await actions.getUserBillingAccounts();
    await actions.getUserFavoriteLocations();
    await actions.getFavoriteOrders();
    await actions.createBasket(7002);
    // These arrays are taken before the changes and serve as the basis for the expected lists
    // below.
    const { addresses, billingAccounts, favoriteLocations, favoriteOrders, basket } = flows.state;
    for (const list of ['userdeliveryaddresses', 'billingaccounts', 'favelocations', 'faves']) {
      // Just the GET requests are refused. The changes themselves still succeed, so the state must
      // follow from them and not depend on reading the list again.
      flows.refuse(`GET /olo/users/${list}`, 503);
    }

    await actions.deleteUserDeliveryAddress(addresses![0]!);
    await actions.deleteUserBillingAccount(billingAccounts![0]!);
    const place = aRestaurant({ id: 7003 });
    await actions.addFavoriteLocation(place);
    await actions.deleteFavoriteLocation(favoriteLocations![0]!);
    await actions.addFavoriteBasket(basket!, 'For Sundays');
    await actions.deleteFavoriteOrder(favoriteOrders![0]!);

    expect(flows.state.addresses).toEqual(addresses!.slice(1));
    expect(flows.state.billingAccounts).toEqual(billingAccounts!.slice(1));
    // The deleted first entry is gone and the new place stands at the end, although it was added
    // before the deletion.
    expect(flows.state.favoriteLocations).toEqual([...favoriteLocations!.slice(1), place]);
    expect(flows.state.favoriteOrders?.map(({ name }) => name)).toEqual([
      ...favoriteOrders!.slice(1).map(({ name }) => name),
      'For Sundays',
    ]);
  });

  it('includes the restaurant of a new favorite order', async () => {
    await flows.actions.createBasket(7002);
    await flows.actions.addFavoriteBasket(flows.state.basket!, 'For Sundays');
    expect(flows.state.favoriteOrders?.at(-1)?.restaurant).toMatchObject({ id: 7002 });
  });

  it('stays unknown until it is read, which also happens after a change', async () => {
    flows.refuse('GET /olo/users/favelocations', 503);
    await flows.actions.addFavoriteLocation(aRestaurant({ id: 7003 }));
    // The list was never read, so it must stay undefined. A list with just 7003 would look
    // complete and hide the saved restaurant 7001.
    expect(flows.state.favoriteLocations).toBeUndefined();

    await flows.actions.addFavoriteLocation(aRestaurant({ id: 7002 }));
    const ids = flows.state.favoriteLocations?.map(({ id }) => id);
    // The second change reads the whole list: 7001 was there before, 7003 was saved although its
    // read failed, and 7002 is new.
    expect(ids).toEqual([7001, 7003, 7002]);
  });

  it('loses cards whose ids are numbers, too', async () => {
    await flows.actions.getUserBillingAccounts();
    for (const card of flows.state.billingAccounts!) {
      await flows.actions.deleteUserBillingAccount(card);
    }
    // Reads the cards again, so that the empty list also proves that the server has deleted them.
    await flows.actions.getUserBillingAccounts();
    expect(flows.state.billingAccounts).toEqual([]);
  });

  it('loses an entry that an earlier request has deleted', async () => {
    await flows.actions.getUserAddresses();
    const [address, ...others] = flows.state.addresses!;
    // A 404 means that the address is already gone, so the action treats the deletion as done and
    // doesn't reject.
    flows.refuse(`DELETE /olo/users/userdeliveryaddresses/${address!.id}`, 404);

    await flows.actions.deleteUserDeliveryAddress(address!);
    expect(flows.state.addresses).toEqual(others);
  });

  it('includes products', async () => {
    const { actions } = flows;
    await actions.addSavedProduct(new SavedProductItem({ name: 'My oats', chainproductid: 1101 }));
    const [saved] = flows.state.savedProducts!;
    expect(saved).toMatchObject({ name: 'My oats' });

    await actions.deleteSavedProduct(saved!);
    expect(flows.state.savedProducts).toEqual([]);
  });

  it('contains an order once if the guest saves it as a favorite with two taps', async () => {
    await flows.actions.createBasket(7002);
    const { basket } = flows.state;
    await flows.actions.getRecentOrders();
    const order = flows.state.recent!.find(({ status }) => status === 'Completed')!;

    flows.loseAnswer('POST /faves');
    const tap = () => flows.actions.addFavoriteOrder(order, 'For Sundays');
    // Both taps start before either has finished, and an answer to the saving request gets lost as
    // well. Neither may lead to a second favorite.
    await Promise.all([tap(), tap()]);

    const saved = flows.state.favoriteOrders?.filter(({ name }) => name === 'For Sundays');
    expect(saved).toHaveLength(1);
    // `toBe` compares the object itself. Saving an order creates another basket from it on the
    // server, which must not replace the guest's own bag.
    expect(flows.state.basket).toBe(basket);
  });

  // The alert shows the server's message if there is one, and a general text for an empty body. In
  // both cases the action still rejects with the original body.
  it.each([
    { body: { message: 'There is no such order.' }, text: 'There is no such order.' },
    { body: {}, text: 'Unable to add favorite order.' },
  ])('says in an alert why an order cannot be saved: $text', async ({ body, text }) => {
    await flows.actions.getRecentOrders();
    flows.refuse('POST /olo/baskets/createfromorder', 400, body);

    const saving = flows.actions.addFavoriteOrder(flows.state.recent![0]!, 'For Sundays');

    await expect(saving).rejects.toMatchObject({ error: body });
    expect(flows.state.alertContent).toMatchObject({
      title: 'Error',
      description: [text],
      button: 'Okay',
    });
  });
});
