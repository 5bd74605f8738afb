/*
 * Renders menu cards against a local platform and reads their text, to check when the notes about
 * availability appear. Both tests take their categories from the menu in the store, which belongs
 * to the restaurant of the bag created before each test.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { Category } from '../../core/menu/category';
import { findCategoryById } from '../../core/menu/menu-search';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket } from '../../core/testing/records';
import { openScreen } from '../../shared/testing/open-screen';
import { CustomCategoryCardComponent } from '../custom-category-card.component';
import { ProductGridComponent } from './product-grid.component';

describe('the cards of a menu', () => {
  const flows = setUpLocalPlatform();

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    // The tests read the menu and the bag with `!`, so both have to be in the state before a test
    // body runs.
    await flows.actions.createBasket(7001);
  });
  // A function, because the menu isn't in the state yet when `describe` runs.
  const category = (slug: string) => findCategoryById('slug', slug, flows.state.selectedMenu)!;

  it('show which products are unavailable for the bag’s handoff mode', async () => {
    const sides = category('sides');
    const inputs = { products: sides.products, category: sides, listName: 'Sides' };
    const notDelivered = 'Not available for delivery';
    // Without this first look, the test couldn't tell that the changed handoff mode causes the
    // note.
    expect((await openScreen(ProductGridComponent, inputs)).text()).not.toContain(notDelivered);

    const { restaurant } = flows.state.basket!;
    const delivery = aBasket({ deliverymode: 'dispatch', restaurant });
    // The grid takes its bag from the store and not from an input, so the test has to dispatch it.
    TestBed.inject(StoreHandle).dispatch(setBasket(delivery));
    const text = (await openScreen(ProductGridComponent, inputs)).text();

    // The note directly precedes the product's name in the text, which ties it to one card.
    expect(text).toContain(`${notDelivered}Fruit Cup`);
    expect(text).not.toContain(`${notDelivered}Bacon`);
  });

  it('show a category’s availability only if it is the same for all products', async () => {
    const lunch = category('lunch');
    // Only the first four products share a note. Copying them into a real `Category` leaves the
    // store's category untouched.
    const fromEleven = Object.assign(new Category(), { products: lunch.products.slice(0, 4) });
    const { basket } = flows.state;
    const read = async (category: Category) =>
      (await openScreen(CustomCategoryCardComponent, { category, basket })).text();

    expect(await read(fromEleven)).toContain('Served Everyday, 11:00 AM to Close');
    // Its quiche is available earlier.
    expect(await read(lunch)).toBe('Lunch');
  });
});
