import { TestBed } from '@angular/core/testing';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { walkFlows } from '../../api/store-actions/testing/walk-flows';
import { BasketProduct } from '../../core/basket/basket-product';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { GlobalService } from './global.service';

describe('an order that comes to another restaurant', () => {
  const flows = walkFlows();
  const find = async (id: number) =>
    (await TestBed.inject(CuvelLocationService).location(id)) as Restaurant;

  it('tells the guest what the restaurant does not have', async () => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 1 });
    const benedict = new BasketProduct({
      productid: 70011302,
      quantity: 1,
      choices: [{ choiceid: 700150101, quantity: 1 }],
    });
    await flows.actions.addToBasket([bacon, benedict], await find(7001));

    await TestBed.inject(GlobalService).beginOrderAt(await find(7002), null, 'market-omelet');

    expect(flows.state.basket?.products.map(({ name }) => name)).toEqual(['Bacon']);
    expect(flows.state.alertContent?.description?.join()).toContain('Smoked Trout Benedict');
    expect(flows.state.productRedirect?.product_slug).toBe('market-omelet');
  });
});
