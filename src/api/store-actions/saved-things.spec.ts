import { SavedProductItem } from '../../core/order/saved-product';
import { aRestaurant } from '../../core/testing/records';
import { signInDana } from '../testing/local-platform';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('saved data of a user', () => {
  const flows = setUpLocalPlatform();
  beforeEach(signInDana);

  it('is refreshed after each change', async () => {
    const { actions } = flows;
    await actions.getUserAddresses();
    await actions.getUserBillingAccounts();
    await actions.getUserFavoriteLocations();
    await actions.getFavoriteOrders();
    const { addresses, billingAccounts, favoriteLocations, favoriteOrders } = flows.state;

    await actions.deleteUserDeliveryAddress(addresses![0]!);
    await actions.deleteUserBillingAccount(billingAccounts![0]!);
    await actions.deleteFavoriteLocation(favoriteLocations![0]!);
    await actions.deleteFavoriteOrder(favoriteOrders![0]!);

    expect(flows.state.addresses).toHaveLength(addresses!.length - 1);
    expect(flows.state.billingAccounts).toHaveLength(billingAccounts!.length - 1);
    expect(flows.state.favoriteLocations).toHaveLength(favoriteLocations!.length - 1);
    expect(flows.state.favoriteOrders).toHaveLength(favoriteOrders!.length - 1);
  });

  it('is deleted even if the response is lost', async () => {
    const { actions } = flows;
    await actions.getUserAddresses();
    await actions.getUserBillingAccounts();
    await actions.getFavoriteOrders();
    const [address, card] = [flows.state.addresses![0]!, flows.state.billingAccounts![0]!];
    const [favorite] = flows.state.favoriteOrders!;

    flows.loseAnswer(`DELETE /userdeliveryaddresses/${address.id}`);
    await actions.deleteUserDeliveryAddress(address);
    flows.loseAnswer(`DELETE /billingaccounts/${card.accountid}`);
    flows.refuse('GET /olo/users/billingaccounts', 503);
    await actions.deleteUserBillingAccount(card);
    flows.loseAnswer(`DELETE /faves/${favorite!.id}`);
    await actions.deleteFavoriteOrder(favorite!);

    expect(flows.state.favoriteOrders).not.toContainEqual(favorite);
    expect(flows.state.addresses).not.toContainEqual(address);
    expect(flows.state.billingAccounts).not.toContainEqual(card);
  });

  it('is added once, even if the response is lost', async () => {
    const { actions } = flows;
    const oats = new SavedProductItem({ name: 'My oats', chainproductid: 1101 });
    const ids = (saved: { id: number }[] | undefined) => saved?.map(({ id }) => id);

    flows.loseAnswer('POST /savedproducts');
    await actions.addSavedProduct(oats);
    expect(flows.state.savedProducts).toMatchObject([{ name: 'My oats' }]);
    flows.refuse('POST /olo/users/savedproducts', 503);
    await expect(actions.addSavedProduct(oats)).rejects.toMatchObject({ status: 503 });

    const [saved] = flows.state.savedProducts!;
    flows.loseAnswer(`DELETE /savedproducts/${saved!.id}`);
    await actions.deleteSavedProduct(saved!);
    expect(flows.state.savedProducts).toEqual([]);

    const place = aRestaurant({ id: 7003 });
    flows.loseAnswer('POST /favelocations/7003');
    await actions.addFavoriteLocation(place);
    expect(ids(flows.state.favoriteLocations)).toContain(7003);
    flows.loseAnswer('DELETE /favelocations/7003');
    await actions.deleteFavoriteLocation(place);
    expect(ids(flows.state.favoriteLocations)).not.toContain(7003);
  });

  it('contains an order once if the guest saves it as a favorite with two taps', async () => {
    await flows.actions.createBasket(7002);
    const { basket } = flows.state;
    await flows.actions.getRecentOrders();
    const order = flows.state.recent!.find(({ status }) => status === 'Completed')!;

    flows.refuse('POST /olo/baskets/createfromorder', 503);
    flows.loseAnswer('POST /faves');
    const tap = () => flows.actions.addFavoriteOrder(order, 'For Sundays');
    await Promise.all([tap(), tap()]);

    const saved = flows.state.favoriteOrders?.filter(({ name }) => name === 'For Sundays');
    expect(saved).toHaveLength(1);
    expect(flows.state.basket).toBe(basket);
  });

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
