import { TestBed } from '@angular/core/testing';
import { AppStateActions } from '../../api/store-actions/app-state-actions';
import { BasketProduct } from '../../core/basket/basket-product';
import { Restaurant } from '../../core/restaurant/restaurant';

export const bacon = 70011701;
export const omelet = 70011202;
/** Only served until 11 AM. */
export const frenchToast = 70011103;
/** The platform adds syrup to it, which isn't on the menu. */
export const buttermilkStack = 70011101;
export const syrup = 70012901;
export const utensils = 70012401;
/** Only some restaurants have it. */
export const smokedTroutBenedict = 70011302;

/** Creates a bag at Market Street with these products. */
export async function fillBag(...products: number[]): Promise<void> {
  const homePotatoes = { choiceid: 700150101, quantity: 1 };
  const lines = products.map((productid) => {
    const choices = productid === smokedTroutBenedict ? [homePotatoes] : [];
    return new BasketProduct({ productid, quantity: 1, choices });
  });
  await TestBed.inject(AppStateActions).addToBasket(lines, new Restaurant({ id: 7001 }));
}
