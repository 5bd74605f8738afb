import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { StoreHandle } from '../../core/state/root-state';
import { CustomProductService } from '../../menu/custom-product.service';
import { openScreen } from '../../shared/testing/open-screen';
import { ShownRestaurant } from '../dashboard/shown-restaurant';
import { DashboardSeasonalMenuComponent } from './dashboard-seasonal-menu.component';

/** Its menu version has the seasonal products in the regular categories. */
const statehouseRoad = 7006;
const marketOmelet = 1202;

describe('the seasonal products', () => {
  const flows = setUpLocalPlatform();
  const showItemSpotlight = vi.fn(async () => undefined);

  beforeEach(() => {
    showItemSpotlight.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        ShownRestaurant,
        { provide: CustomProductService, useValue: { showItemSpotlight } },
      ],
    });
  });

  const open = (...ids: number[]) =>
    openScreen(DashboardSeasonalMenuComponent, {
      style: { headerCopy: 'The harvest is in' },
      cards: ids.map((oloChainId) => ({ oloChainId, image1: `${oloChainId}.webp` })),
    });

  it('are those on the restaurant’s menu, and can be ordered from their details', async () => {
    await flows.actions.createBasket(7001);
    const block = await open(2001, 9999, 2003);
    expect(block.element.querySelectorAll('.carousel__slide')).toHaveLength(2);

    await block.press('See Details');
    expect(block.text()).toContain('Spiced Pear Cooler');
    expect(block.text()).toContain('$5.50 | 140 cals');
    const { trackingEvent } = TestBed.inject(StoreHandle).getValue().localAppState;
    expect(trackingEvent?.details).toMatchObject({
      promotion_name: 'Spiced Pear Cooler',
      location_id: 'Harvest Specials',
    });

    await block.press('Order Now');
    await vi.waitFor(() => expect(showItemSpotlight).toHaveBeenCalled());
    expect(showItemSpotlight).toHaveBeenCalledWith(
      expect.objectContaining({ chainproductid: 2003 }),
      expect.objectContaining({ name: 'Harvest Specials' }),
      1,
      'Seasonal Detail View',
    );

    // After an order, the phone app has no bag.
    flows.actions.clearBasket();
    await block.press('Order Now');
    await vi.waitFor(() => expect(showItemSpotlight).toHaveBeenCalledTimes(2));
  });

  it('stay open when the restaurant changes, unless it does not serve them', async () => {
    await flows.actions.setLocation(7001);
    const block = await open(2001, 2002, 2003);
    block.element.querySelector<HTMLElement>('.carousel__slide')!.click();
    await vi.waitFor(() => expect(block.text()).toContain('Pumpkin Griddle Cakes'));

    await flows.actions.setLocation(7003);
    await block.fixture.whenStable();
    expect(block.text()).toContain('Pumpkin Griddle Cakes');

    flows.sellOut(2001);
    await flows.actions.setLocation(7004);
    await block.fixture.whenStable();
    expect(block.find('See Details')).toBeDefined();
  });

  it.each([
    { image1Alt: 'Cider with pears', hasMenu: true, name: 'Cider with pears' },
    { image1Alt: '', hasMenu: true, name: 'Spiced Pear Cooler' },
    { image1Alt: undefined, hasMenu: false, name: 'See Details' },
  ])('with the image description "$image1Alt" have a button named "$name"', async (row) => {
    if (row.hasMenu) await flows.actions.createBasket(7001);
    const card = { oloChainId: 2003, image1: 'pear.webp', image1Alt: row.image1Alt };
    const block = await openScreen(DashboardSeasonalMenuComponent, { style: {}, cards: [card] });

    expect(block.element.querySelector('.carousel__slide img')).toHaveProperty('alt', row.name);
  });

  it('open in their regular category if the menu has no seasonal one', async () => {
    await flows.actions.createBasket(statehouseRoad);
    const block = await open(marketOmelet);

    await block.press('See Details');
    await block.press('Order Now');

    await vi.waitFor(() => expect(showItemSpotlight).toHaveBeenCalled());
    expect(showItemSpotlight).toHaveBeenCalledWith(
      expect.objectContaining({ name: 'Market Omelet' }),
      expect.objectContaining({ name: 'Eggs & Omelets' }),
      0,
      'Seasonal Detail View',
    );
  });

  it.each([
    { who: 'a guest without a bag', id: 2001, hasBag: false },
    { who: 'a guest whose restaurant does not have the dish', id: 9999, hasBag: true },
  ])('lead $who to the start of an order', async ({ id, hasBag }) => {
    if (hasBag) await flows.actions.createBasket(7001);
    const block = await open(id);

    await block.press('See Details');
    await block.press('Order Now');

    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order'));
    expect(showItemSpotlight).not.toHaveBeenCalled();
  });
});
