import { CUSTOM_ELEMENTS_SCHEMA, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { BasketProduct } from '../../core/basket/basket-product';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Environment } from '../../core/config/environment.type';
import type { GroupOrder } from '../../core/group-order/group-order';
import { formatUSD } from '../../core/money/money';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setGroupOrder } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { dayjs } from '../../core/time/dayjs';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import { EggPanComponent } from '../widgets/egg-pan.component';
import { ModifierLottieComponent } from '../widgets/modifier-lottie.component';
import { CustomImageLeftPdpComponent } from './custom-image-left-pdp.component';
import { CustomLocationProductComponent } from './custom-location-product.component';

describe('the product page', () => {
  const flows = setUpLocalPlatform();
  let overlays: FakeOverlays;
  /** What the guest does in the window that opens next. */
  let inWindow: (window: Screen) => Promise<void> = async () => {};

  const route = { snapshot: { params: {}, queryParams: {} } };

  beforeEach(async () => {
    overlays = setUpOverlays();
    overlays.show.mockImplementation(openModal);
    TestBed.configureTestingModule({
      imports: [CustomLocationProductComponent],
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: ActivatedRoute, useValue: route },
      ],
    });
    // They want a real browser.
    without(AnimationComponent, [EggPanComponent, ModifierLottieComponent]);
    without(IonContent, [CustomLocationProductComponent, CustomImageLeftPdpComponent]);
    // Some of its blocks come later.
    await TestBed.compileComponents();
  });

  function without(widget: Type<unknown>, components: Type<unknown>[]): void {
    for (const component of components) {
      TestBed.overrideComponent(component, {
        remove: { imports: [widget] },
        add: { schemas: [CUSTOM_ELEMENTS_SCHEMA] },
      });
    }
  }

  function openModal(component: unknown, inputs?: object): Promise<unknown> {
    return new Promise((close) => {
      void (component as Promise<Type<unknown>>).then(async (type) => {
        await inWindow(await openScreen(type, { ...inputs, close } as never));
      });
    });
  }

  function openPage(dish: string, basketProductId?: number): Promise<Screen> {
    const [product, category, slug = 'market-street'] = dish.split('/').reverse();
    route.snapshot.params = { slug, category, product, basketProductId };
    return openScreen(CustomLocationProductComponent);
  }

  async function open(dish: string, basketProductId?: number): Promise<Screen> {
    const page = await openPage(dish, basketProductId);
    await vi.waitFor(() => expect(page.element.querySelector('app-custom-pdp-form')).toBeTruthy());
    return page;
  }

  const bag = () =>
    flows.state.basket?.products.map(
      ({ quantity, name, choices }) =>
        `${quantity} ${name}: ${choices.map((choice) => choice.name).join(', ')}`,
    );
  const told = () => [
    ...overlays.failureTexts,
    ...overlays.questions.map(({ description }) => description),
  ];
  const isChecked = (page: Screen, name: string) =>
    page.find<HTMLLabelElement>(name)?.querySelector('input')?.checked;

  it('names what is missing, and keeps what was chosen when the add fails', async () => {
    const page = await open('eggs-omelets/steak-eggs');
    await page.press('Scrambled');
    await page.press('Cheese');
    await page.press('Increase Quantity');
    await page.press('Add to Bag – $37.00');
    expect(page.text()).toContain('One more thing: How Do You Like Your Steak?');
    await vi.waitFor(() => expect(bag()).toEqual([]));

    await page.press('Well Done');
    expect(page.text()).not.toContain('One more thing');
    flows.refuse('POST /olo/baskets/*/products/batch', 400, { message: 'The grill is cold' });
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(told()).toEqual(['The grill is cold']));

    await page.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['2 Steak & Eggs: Scrambled, Cheese, Well Done']));
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/location/market-street/menu'));
  });

  it('leads to what is missing, also when the questions come after the tap', async () => {
    flows.delay('GET /olo/products/*/modifiers', 100);
    const page = await openPage('eggs-omelets/steak-eggs');
    await page.press('Add to Bag');

    await vi.waitFor(() => {
      const question = document.activeElement?.closest('fieldset')?.textContent;
      expect(question).toContain('How Do You Like Your Steak?');
    });
  });

  it('leads nobody on who has gone elsewhere before the dish was in the bag', async () => {
    const page = await open('griddle/buttermilk-stack');
    flows.delay('POST /olo/baskets/*/products/batch', 200);
    // press() would wait for the answer.
    page.find('Add to Bag')!.click();
    await TestBed.inject(Router).navigateByUrl('/home');
    await vi.waitFor(() => expect(bag()).toHaveLength(2));
    await waitForRequests();
    expect(TestBed.inject(Router).url).toBe('/home');
  });

  it('leads to the menu when the dish has sold out meanwhile', async () => {
    const page = await open('griddle/buttermilk-stack');
    flows.sellOut(1101);
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/location/market-street/menu'));
    expect(told()).toEqual(['Buttermilk Stack is not on the menu of Market Street.']);
  });

  it('changes a line of the bag, which begins as it was ordered', async () => {
    const first = await open('eggs-omelets/market-omelet');
    await first.press('Onion');
    await first.press('Extra Peppers');
    await first.press('Add to Bag');
    await vi.waitFor(() =>
      expect(bag()).toEqual(['1 Market Omelet: No Onion, No Regular Peppers, Extra Peppers']),
    );

    const page = await open('eggs-omelets/market-omelet', flows.state.basket!.products[0]!.id);
    expect(isChecked(page, 'Onion')).toBe(false);
    expect(isChecked(page, 'Mushrooms')).toBe(true);
    expect(isChecked(page, 'Extra Peppers')).toBe(true);

    await page.press('Onion');
    await page.press('Regular');
    await page.press('Bacon');
    await page.press('Update Item');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: Bacon']));
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/my-bag'));
  });

  it.each([
    { which: 'has left the bag', isOther: false },
    { which: 'is another dish by now', isOther: true },
  ])('adds a new line where the one to change $which', async ({ isOther }) => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 1 });
    await flows.actions.addToBasket([bacon], new Restaurant({ id: 7001 }));
    const line = isOther ? flows.state.basket!.products[0]!.id : 99;
    const page = await open('eggs-omelets/market-omelet', line);
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Bacon: ', '1 Market Omelet: ']));
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/location/market-street/menu'));
  });

  it('tells who adds or changes a dish that it costs more by now', async () => {
    const page = await open('eggs-omelets/market-omelet');
    const cost = flows.state.selectedMenu!.getProductById(70011202)!.cost;
    flows.raisePrice(1202, cost + 1);
    await page.press('Add to Bag');
    const news = (now: number, before: number) =>
      `The price has gone up: Market Omelet costs ${formatUSD(now)} now (was ${formatUSD(before)}).`;
    await vi.waitFor(() => expect(told()).toEqual([news(cost + 1, cost)]));

    const [line] = flows.state.basket!.products;
    await vi.waitFor(() =>
      expect(flows.state.selectedMenu!.getProductById(70011202)!.cost).toBe(cost + 1),
    );
    const edited = await open('eggs-omelets/market-omelet', line!.id);
    await edited.press('Bacon');
    flows.raisePrice(1202, cost + 3);
    await edited.press('Update Item');
    await vi.waitFor(() => expect(told()).toHaveLength(2));
    expect(told()[1]).toMatch(/^The price has gone up: Market Omelet/);
  });

  it('leaves a friend’s line alone whose address the guest still has', async () => {
    await (await open('eggs-omelets/market-omelet')).press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toHaveLength(1));
    const { basket } = flows.state;
    TestBed.inject(StoreHandle).dispatch(setGroupOrder({ basket } as unknown as GroupOrder));

    const page = await open('eggs-omelets/market-omelet', basket!.products[0]!.id);
    expect(page.find('Add to Bag')).toBeDefined();
  });

  it('keeps what was chosen when somebody else takes the line out meanwhile', async () => {
    await (await open('eggs-omelets/market-omelet')).press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toHaveLength(1));
    const [line] = flows.state.basket!.products;
    const page = await open('eggs-omelets/market-omelet', line!.id);
    await page.press('Bacon');
    expect(page.find('Update Item')).toBeDefined();

    await flows.actions.deleteFromBasket(line!);
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: Bacon']));
  });

  it('keeps what is chosen in a window only when the guest saves it', async () => {
    const page = await open('benedicts/classic-benedict');
    let isClosed = false;
    inWindow = async (window) => {
      await window.press('Gluten-Free');
      await window.press('Close modal');
      isClosed = true;
    };
    await page.press('Toast');
    await vi.waitFor(() => expect(isClosed).toBe(true));
    expect(page.find('Add to Bag')?.textContent).toContain('$13.50');

    inWindow = async (window) => {
      await window.press('Save');
      expect(window.text()).toContain('Required');
      await window.press('Gluten-Free');
      expect(window.text()).toContain('Toasted in a shared toaster.');
      await window.press('Save');
    };
    await page.press('Toast');
    await vi.waitFor(() => expect(page.find('Add to Bag')?.textContent).toContain('$14.50'));
  });

  it('opens windows over windows, and asks there what has no room between cards', async () => {
    const page = await open('benedicts/classic-benedict');
    let windows = 0;
    inWindow = async (window) => {
      windows++;
      if (window.find('Bagel')) await window.press('Bagel');
      else await window.press('Sesame');
      await vi.waitFor(() => expect(window.text()).toContain('Complete'));
      await window.press('Save');
    };
    expect(page.find('Toast')?.textContent).not.toContain('cals');
    await page.press('Toast');
    await vi.waitFor(() => expect(isChecked(page, 'Toast')).toBe(true));
    expect(page.find('Toast')?.textContent).toContain('290 cals');
    expect(windows).toBe(2);
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Classic Benedict: Toast, Bagel, Sesame']));

    const toast = await open('bowls-toasts/avocado-toast');
    inWindow = async (window) => {
      await window.press('Nine Minutes');
      await window.press('Save');
    };
    await toast.press('Egg');
    await vi.waitFor(() => expect(isChecked(toast, 'Egg')).toBe(true));
    await toast.press('Add to Bag');
    await vi.waitFor(() => expect(bag()?.at(-1)).toBe('1 Avocado Toast: Egg, Nine Minutes'));
  });

  it('takes along what the kitchen should know, and for whom it is', async () => {
    const page = await open('benedicts/classic-benedict');
    await page.fill('Add Instructions', 'Crisp edges');
    await page.fill("Who's this for?", ' Ada ');
    expect(page.text()).toContain('117 characters remaining');
    await page.press('Add to Bag');

    await vi.waitFor(() =>
      expect(flows.state.basket?.products).toMatchObject([
        { specialinstructions: 'Crisp edges', recipient: 'Ada' },
      ]),
    );
  });

  it('asks only what the restaurant wants to know', async () => {
    const page = await open('foundry-row/benedicts/classic-benedict');
    expect(page.text()).toContain('Name on the wrapper');
    expect(page.text()).not.toContain('Add Instructions');
  });

  it('says when a dish can be had, in place of the button, until the order is for then', async () => {
    await flows.actions.createBasket(7001);
    const page = await open('lunch/turkey-club');
    expect(page.text()).toContain('Item Unavailable Everyday, 11:00 AM to Close');
    expect(page.find('Add to Bag')).toBeUndefined();

    inWindow = async (window) => {
      expect(window.text()).toContain('Change Order Time');
      await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(4, 'hour'));
    };
    await page.press('Change Order Time');
    await vi.waitFor(() => expect(page.find('Add to Bag')).toBeDefined());
    expect(page.text()).not.toContain('Item Unavailable');
  });

  it('says so, too, when breakfast ends while the guest reads', async () => {
    await flows.actions.createBasket(7001);
    const page = await open('griddle/french-toast');
    expect(page.find('Add to Bag')).toBeDefined();

    flows.setTime(breakfast + 3 * 3_600_000);
    await vi.waitFor(() => expect(page.text()).toContain('Weekdays, Open to 11:00 AM'));
  });

  it('tells no calories before the guest has chosen what they depend on', async () => {
    const page = await open('benedicts/half-half-plate');
    expect(page.text()).toContain('Calories follow what you choose');
    await page.press('Omelet');
    expect(page.text()).toContain('540 Cal');
  });

  it('says what is not in a dish only when all that is in it is known', async () => {
    let text = '';
    inWindow = async (window) => {
      text = window.text();
    };
    const toast = await open('griddle/french-toast');
    await toast.press('640 Cal');
    await vi.waitFor(() => expect(text).toMatch(/CONTAINS.*Egg.*DOES NOT CONTAIN.*Fish/));

    const steak = await open('eggs-omelets/steak-eggs');
    await steak.press('980 Cal');
    await vi.waitFor(() => expect(text).toContain('What isn’t in it depends on what you choose'));
    expect(text).not.toContain('DOES NOT CONTAIN');

    flows.answer('GET /olo/products/*/modifiers', { optiongroups: [], cuvel: {} });
    const pancakes = await open('griddle/buttermilk-stack');
    expect(pancakes.text()).not.toContain('0 Cal');
    await pancakes.press('Nutrition & Allergen Info');
    await vi.waitFor(() => expect(text).toContain('We don’t know everything that’s in this dish'));
    expect(text).toContain('Nutrition & Allergen Guide');
    expect(text).not.toMatch(/CONTAIN|Calories/);
  });

  it('says of halves and wholes what they add', async () => {
    const page = await open('griddle/two-flavor-pancakes');
    const blueberry = () => page.find<HTMLLabelElement>('Blueberry')?.textContent;
    expect(blueberry()).toContain('+$1.50');
    await page.press('Blueberry');
    expect(blueberry()).toContain('+$1.50');
    expect(page.find('Add to Bag')?.textContent).toContain('$12.75');
    await page.press('Lemon');
    expect(blueberry()).toContain('+$0.75');
  });

  it('shows in the pan whatever eggs are chosen', async () => {
    const page = await open('eggs-omelets/two-egg-breakfast');
    const inPan = () => page.element.querySelector('.pan')?.textContent;
    await page.press('Basted');
    expect(inPan()).toContain('Basted');
    await page.press('No Eggs');
    expect(inPan()).toBeUndefined();
  });

  describe('with a setting:', () => {
    const setting = (settings: Partial<Environment>) =>
      Object.assign(TestBed.inject(ENVIRONMENT), settings);

    it('goes to the bag after each dish', async () => {
      setting({ redirectToCartAfterAddItem: true });
      const page = await open('eggs-omelets/market-omelet');
      await page.press('Add to Bag');
      await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/my-bag'));
    });

    it.each([true, false])('lets the calories follow the options: %s', async (dynamicCalories) => {
      setting({ dynamicCalories });
      const page = await open('eggs-omelets/market-omelet');
      await page.press('Bacon');
      expect(page.text()).toContain(dynamicCalories ? '700 Cal' : '540 Cal');
    });

    it.each([true, false])('has a window for additional sides: %s', async (isOn) => {
      setting({ displayAdditionalSidesModal: isOn });
      const page = await open('eggs-omelets/steak-eggs');
      expect(!!page.find('Small Greens')).toBe(!isOn);
      if (!isOn) return;

      inWindow = async (window) => {
        await window.press('Small Greens');
        await window.press('Save');
      };
      await page.press('Choose Additional Sides');
      await vi.waitFor(() => expect(page.text()).toContain('Small Greens(+$3.50)'));
    });

    it('has a button for special instructions, which wants to read some', async () => {
      setting({ submitSpecialInstructionsViaButton: true });
      const page = await open('benedicts/classic-benedict');
      await page.press('Submit');
      expect(page.text()).toContain('Please input some instructions');
      await page.fill('Add Instructions', 'Crisp edges');
      await page.press('Submit');
      expect(page.text()).toContain('“Crisp edges”');
      await page.press('Edit Instructions');
      expect(page.find('Submit')).toBeDefined();
    });

    it('knows the signs of diets, and another place for the pictures of options', async () => {
      setting({
        nutritionalIconMapping: { vegan: 'PLANTS' },
        s3Bucket: '/images/50014',
        s3CDNUrl: '/cdn/50014',
      });
      const page = await open('bowls-toasts/avocado-toast');
      expect(page.text()).toContain('PLANTS');

      let picture = '';
      inWindow = async (window) => {
        picture = window.find('Nine Minutes')!.querySelector('img')!.src;
      };
      await page.press('Egg');
      await vi.waitFor(() => expect(picture).toMatch(/\/cdn\/50014.webp$/));
    });
  });

  it('leaves nothing of a swap behind when the guest goes back to eggs', async () => {
    const page = await open('eggs-omelets/two-egg-breakfast');
    await page.press('Egg Swaps');
    await page.press('Add to Bag');
    expect(page.text()).toContain('One more thing: Choose Your Swap');
    await page.press('Tofu Scramble');
    expect(page.find('Add to Bag')?.textContent).toContain('$12.45');

    await page.press('Back to eggs');
    expect(isChecked(page, 'Over Easy')).toBe(true);
    expect(page.find('Add to Bag')?.textContent).toContain('$10.95');
    expect(page.text()).not.toContain('One more thing');
  });

  it('keeps what was chosen while the menu is read again', async () => {
    const page = await open('eggs-omelets/market-omelet');
    await page.press('Bacon');
    await page.leave();
    await page.comeBack();
    await flows.actions.setLocation(7001);

    expect(isChecked(page, 'Bacon')).toBe(true);
  });

  it('goes by the address, and the bag comes along', async () => {
    const first = await open('eggs-omelets/market-omelet');
    await first.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: ']));

    const page = await open('foundry-row/benedicts/classic-benedict');
    await vi.waitFor(() => expect(flows.state.basket?.vendorid).toBe(7002));
    await page.press('Add to Bag');
    await vi.waitFor(() =>
      expect(bag()).toEqual(['1 Market Omelet: ', '1 Classic Benedict: Home Potatoes']),
    );
  });

  it('goes along when another tab has taken the bag elsewhere', async () => {
    const page = await open('benedicts/classic-benedict');
    await vi.waitFor(() => expect(flows.state.basket?.vendorid).toBe(7001));
    await TestBed.inject(OloOrderingService).transfer(flows.state.basket!, 7002);

    await page.press('Add to Bag');
    await vi.waitFor(() =>
      expect(TestBed.inject(Router).url).toBe(
        '/location/foundry-row/menu/benedicts/classic-benedict',
      ),
    );
  });

  it.each([
    { from: 'the menu', line: undefined, to: '/location/market-street/menu/eggs-omelets' },
    { from: 'a line of the bag', line: 1, to: '/order/my-bag' },
  ])('leads back to $from', async ({ line, to }) => {
    const page = await openPage('eggs-omelets/market-omelet', line);
    await page.press('Back');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(to));
  });

  it.each([
    { dish: 'market-street/benedicts/ostrich', says: ['Error.unable_to_find_product'] },
    { dish: 'market-street/ostriches/benedict', says: [] },
    { dish: 'ostrich-street/benedicts/classic-benedict', says: [] },
  ])('leads to the menu where there is no $dish', async ({ dish, says }) => {
    await openPage(dish);
    const [restaurant] = dish.split('/');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(`/location/${restaurant}/menu`));
    expect(told()).toEqual(says);
  });

  it('shows the dish without its options, until these can be had', async () => {
    flows.refuse('GET /olo/products/*/modifiers', 500);
    const page = await openPage('benedicts/classic-benedict');

    await page.press('Refresh');
    await vi.waitFor(() => expect(page.text()).toContain('Choose Your Side'));
    expect(page.text()).toContain('Poached eggs and ham');
  });
});
