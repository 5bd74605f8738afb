/*
 * Renders the product page inside a test platform and plays a guest who opens dishes, makes
 * choices and saves them. The outcome is read back from the bag in the store, from the texts that
 * overlays showed and from the router's URL. The tests share the platform handle, the overlays,
 * one mutable route and the handler that acts inside modals. Opening a page writes the route's
 * parameters and then creates the component, while a modal is rendered as a second screen and
 * handed to the handler. So prices, sold-out items, prepared answers and settings must be in place
 * before the step that reads them, and the modal handler before the press that opens a modal.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { CUSTOM_ELEMENTS_SCHEMA, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { copyLine } from '../../api/store-actions/basket-rebuild-actions';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { LineQuantities } from '../../bag/line-quantities';
import { BasketProduct } from '../../core/basket/basket-product';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Environment } from '../../core/config/environment.type';
import { formatUSD } from '../../core/money/money';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setGroupOrder } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { dayjs } from '../../core/time/dayjs';
import { AccountService } from '../../shared/account/account.service';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import { EggPanComponent } from '../widgets/egg-pan.component';
import { ModifierLottieComponent } from '../widgets/modifier-lottie.component';
import { CustomImageLeftPdpComponent } from './custom-image-left-pdp.component';
import { CustomLocationProductComponent } from './custom-location-product.component';

describe('the product page', () => {
  const flows = setUpLocalPlatform();
  // Assigned again before each test. The tests read failure texts and questions from it and can
  // prepare the answer to the next confirmation.
  let overlays: FakeOverlays;
  /** What the guest does in the next modal. */
  let inModal: (modal: Screen) => Promise<void> = async () => {};

  // One object serves as ActivatedRoute for all pages of a test. openPage replaces its params just
  // before it creates the component, so a test can open several dishes one after the other without
  // configuring TestBed again.
  const route = { snapshot: { params: {}, queryParams: {} } };

  // The order matters: TestBed must be configured and the component overrides registered before
  // compileComponents runs. The modal handler isn't reset here, so a test that depends on what
  // happens in a modal has to assign its own before it presses anything.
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
    // Animations and the scroll area need a real browser.
    without(AnimationComponent, [EggPanComponent, ModifierLottieComponent]);
    without(IonContent, [CustomLocationProductComponent, CustomImageLeftPdpComponent]);
    // Loads the deferred blocks of the templates.
    await TestBed.compileComponents();
  });

  // Taking a widget out of a component's imports leaves its tag in the template.
  // CUSTOM_ELEMENTS_SCHEMA makes Angular accept such unknown tags with a dash in their name, and
  // their properties, instead of reporting an error.
  function without(widget: Type<unknown>, components: Type<unknown>[]): void {
    for (const component of components) {
      TestBed.overrideComponent(component, {
        remove: { imports: [widget] },
        add: { schemas: [CUSTOM_ELEMENTS_SCHEMA] },
      });
    }
  }

  // Takes the place of the overlay service's show method. The component arrives as a promise,
  // because modals are loaded lazily. Once loaded, it is rendered as a screen of its own and
  // passed to inModal. The returned promise settles only when the modal calls close, so a handler
  // that never closes it leaves the page waiting for a result, which several tests rely on.
  function openModal(component: unknown, inputs?: object): Promise<unknown> {
    return new Promise((close) => {
      // Nobody awaits this chain, so a press in the page can finish before the handler has. Tests
      // therefore wait for a visible effect of the modal with vi.waitFor.
      void (component as Promise<Type<unknown>>).then(async (type) => {
        // close comes last in the spread, so it wins over an input with the same name and the
        // modal always reports to the promise above.
        await inModal(await openScreen(type, { ...inputs, close } as never));
      });
    });
  }

  // Returns without waiting for the product form. Tests call it directly where the form comes late
  // or not at all, such as for an unknown dish or options that fail to load; the others go through
  // open.
  function openPage(dish: string, basketProductId?: number): Promise<Screen> {
    // Reversing lets the restaurant be left out. "eggs-omelets/market-omelet" gives the product
    // market-omelet, the category eggs-omelets and the default slug market-street, while
    // "foundry-row/benedicts/classic-benedict" fills all three.
    const [product, category, slug = 'market-street'] = dish.split('/').reverse();
    route.snapshot.params = { slug, category, product, basketProductId };
    return openScreen(CustomLocationProductComponent);
  }

  // A basketProductId asks for the page of an existing line, and without one the page adds a new
  // line. Waiting for the form means that a test can press options straight away.
  async function open(dish: string, basketProductId?: number): Promise<Screen> {
    const page = await openPage(dish, basketProductId);
    await vi.waitFor(() => expect(page.element.querySelector('app-custom-pdp-form')).toBeTruthy());
    return page;
  }

  const omelet = 'eggs-omelets/market-omelet';
  // Describes each line of the bag as text, read afresh on each call. A line without choices ends
  // in a colon and a space, as in "1 Market Omelet: ". The result is undefined while there is no
  // basket, which is not equal to the empty list of an empty one.
  const bag = () =>
    flows.state.basket?.products.map(
      ({ quantity, name, choices }) =>
        `${quantity} ${name}: ${choices.map((choice) => choice.name).join(', ')}`,
    );
  // Gives the special instructions in the order of the lines, with an empty text for a line that
  // has none. Lines that look the same in bag() can be told apart this way. It needs a basket and
  // throws without one.
  const notes = () =>
    flows.state.basket!.products.map(({ specialinstructions }) => specialinstructions || '');
  // Collects what the guest has been told so far in the test. Failure texts come before questions,
  // whatever the order in which they appeared. Earlier entries stay in the list, so a test for a
  // second message looks at the index or the length.
  const shownTexts = () => [
    ...overlays.failureTexts,
    ...overlays.questions.map(({ description }) => description),
  ];
  // Gives undefined, not false, if there is no such label or no input in it. An expectation of
  // false therefore also proves that the option is on the page.
  const isChecked = (page: Screen, name: string) =>
    page.find<HTMLLabelElement>(name)?.querySelector('input')?.checked;

  it('adding without a required choice names it, and a failed add keeps the choices', async () => {
    const page = await open('eggs-omelets/steak-eggs');
    await page.press('Scrambled');
    await page.press('Cheese');
    await page.press('Increase Quantity');
    // Labels are matched by a part of their text, as the shorter "Add to Bag" below shows. The
    // full text here also checks the price: two dishes at $18.50 each, cheese included, make
    // $37.00.
    await page.press('Add to Bag – $37.00');
    expect(page.text()).toContain('One more thing: How Do You Like Your Steak?');
    // An empty list means that a basket exists and that nothing was sent to it. Without a basket,
    // bag() would be undefined and this would not pass.
    await vi.waitFor(() => expect(bag()).toEqual([]));

    await page.press('Well Done');
    expect(page.text()).not.toContain('One more thing');
    // The refusal covers one request: the first press fails with this message, and the same press
    // further down succeeds. The choices and the quantity of 2 are not entered again in between,
    // so the final bag proves that the page kept them.
    flows.refuse('POST /olo/baskets/*/products/batch', 400, { message: 'The grill is cold' });
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(shownTexts()).toEqual(['The grill is cold']));

    await page.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['2 Steak & Eggs: Scrambled, Cheese, Well Done']));
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/location/market-street/menu'));
  });

  it('tapping "Add to Bag" before the options load leads to the missing choice', async () => {
    // Holds back the options so that the press comes before they arrive. open would wait for the
    // form first, which is why this test uses openPage.
    flows.delay('GET /olo/products/*/modifiers', 100);
    const page = await openPage('eggs-omelets/steak-eggs');
    await page.press('Add to Bag');

    await vi.waitFor(() => {
      // The page should move the focus into the unanswered question, so the test looks for the
      // fieldset around the focused element. It has to wait, because the question only exists
      // after the delayed options have loaded.
      const question = document.activeElement?.closest('fieldset')?.textContent;
      expect(question).toContain('How Do You Like Your Steak?');
    });
  });

  it.each([
    { place: 'a required list', isRequired: true, leadsOn: true },
    { place: 'an optional list', isRequired: false, leadsOn: false },
    { place: 'a grid', isRequired: true, widget: 'grid', leadsOn: true },
    { place: 'the egg selector', isRequired: true, widget: 'egg_selector', leadsOn: false },
  ])(
    'a choice in $place scrolls to the next missing one: $leadsOn',
    async ({ isRequired, widget, leadsOn }) => {
      // Rows without a widget send undefined as the value and get the plain list. Group 2 is
      // required and unanswered in all rows, so the outcome depends only on the first group: an
      // optional one or the egg selector must not move the page on.
      const metadata = [{ key: 'modifier_ui', value: widget }];
      const basted = { id: 11, name: 'Basted' };
      const toast = { id: 21, name: 'Toast' };
      flows.answer('GET /olo/products/*/modifiers', {
        optiongroups: [
          { id: 1, mandatory: isRequired, maxselects: 1, metadata, options: [basted] },
          { id: 2, mandatory: true, options: [toast] },
        ],
      });
      const page = await open('eggs-omelets/two-egg-breakfast');
      const next = page.element.querySelector('[data-group="2"]')!;
      // The mock is set on this one element, so scrolling to anything else isn't counted.
      // Object.assign returns the element together with the mock, which is taken out for the
      // expectation below.
      const { scrollIntoView } = Object.assign(next, { scrollIntoView: vi.fn() });
      await page.press('Basted');
      // Proves that the press had an effect. Otherwise, the rows that expect no scrolling would
      // also pass if nothing had been chosen.
      expect(isChecked(page, 'Basted')).toBe(true);
      expect(scrollIntoView).toHaveBeenCalledTimes(leadsOn ? 1 : 0);
    },
  );

  it('leaving before the product is in the bag keeps the new page open', async () => {
    const page = await open('griddle/buttermilk-stack');
    flows.delay('POST /olo/baskets/*/products/batch', 200);
    // press() would wait for the response.
    page.find('Add to Bag')!.click();
    // The guest leaves while the add request is still held back. Its response then reaches a page
    // that is no longer current, and that page must not navigate to the menu as it does after a
    // normal add.
    await TestBed.inject(Router).navigateByUrl('/home');
    await vi.waitFor(() => expect(bag()).toHaveLength(2));
    // The bag can be updated before the page has finished its own steps after the response.
    // Waiting here gives a late navigation the chance to happen, so that the URL check can't pass
    // too early.
    await waitForRequests();
    expect(TestBed.inject(Router).url).toBe('/home');
  });

  it('adding a product that has sold out returns to the menu', async () => {
    const page = await open('griddle/buttermilk-stack');
    // The dish sells out after the page has loaded, so the page still offers it and the add
    // request is the first to find out.
    flows.sellOut(1101);
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/location/market-street/menu'));
    expect(shownTexts()).toEqual(['Buttermilk Stack is not on the menu of Market Street.']);
  });

  it('editing a line starts with its choices and updates it', async () => {
    const first = await open('eggs-omelets/market-omelet');
    await first.press('Onion');
    // Ingredients start out checked, so pressing "Onion" removes it and stores the choice "No
    // Onion". Choosing extra peppers stores two choices, one that drops the regular portion and
    // one that adds the extra.
    await first.press('Extra Peppers');
    await first.press('Add to Bag');
    await vi.waitFor(() =>
      expect(bag()).toEqual(['1 Market Omelet: No Onion, No Regular Peppers, Extra Peppers']),
    );

    const page = await open('eggs-omelets/market-omelet', flows.state.basket!.products[0]!.id);
    expect(isChecked(page, 'Onion')).toBe(false);
    expect(isChecked(page, 'Mushrooms')).toBe(true);
    expect(isChecked(page, 'Extra Peppers')).toBe(true);

    // Undoes the earlier choices one by one. Onion is checked again, which drops "No Onion", and
    // "Regular" drops both pepper choices. Only the newly pressed bacon is left for the line.
    await page.press('Onion');
    await page.press('Regular');
    await page.press('Bacon');
    await page.press('Update Item');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: Bacon']));
    // Saving an edited line leads to the bag, whereas adding a dish leads to the menu.
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/my-bag'));
    expect(shownTexts()).toEqual([]);
  });

  it.each([
    { moment: 'just before', isOpen: false },
    { moment: 'while its page is below the bag', isOpen: true },
  ])('editing a line keeps a quantity that changed $moment', async ({ isOpen }) => {
    await (await open('eggs-omelets/market-omelet')).press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toHaveLength(1));
    const [line] = flows.state.basket!.products;
    const edit = () => open('eggs-omelets/market-omelet', line!.id);
    // Holds the page if it was opened before the quantity changes, and false otherwise. In the
    // second case the page is opened further down, after the change.
    const opened = isOpen && (await edit());
    // Keeps the quantity change on its way while the page saves its own. Both write the same line,
    // so a save that still carried the old quantity of 1 would undo the 2.
    flows.delay('PUT /olo/baskets/*/products/batch', 500);
    TestBed.inject(LineQuantities).set(line!, 2);

    const page = opened || (await edit());
    await page.press('Bacon');
    await page.press('Update Item');

    // The delayed request takes longer than the default second of waitFor would comfortably allow.
    // The check is repeated once all requests are done, because a late response could still put an
    // older state of the bag into the store.
    await vi.waitFor(() => expect(bag()).toEqual(['2 Market Omelet: Bacon']), 5000);
    await waitForRequests();
    expect(bag()).toEqual(['2 Market Omelet: Bacon']);
  });

  describe('editing one of two omelets', () => {
    // Leaves two omelets in the bag, first the plain one and then the one with the allergy note,
    // and opens the page of the plain one. The bacon only pushes the ids up by one: the plain
    // omelet is the second line ever added here, but the first in a copy. A page that trusted the
    // id alone would then change the wrong dish.
    async function editPlainOne(): Promise<Screen> {
      await signInDana();
      const specialinstructions = 'Severe nut allergy';
      const plain = { productid: 70011202, quantity: 1 };
      await flows.actions.createBasket(7001);
      await flows.actions.addToBasket([{ productid: 70011701, quantity: 1 }]);
      await flows.actions.addToBasket([plain]);
      await flows.actions.addToBasket([new BasketProduct({ ...plain, specialinstructions })]);
      // In a copy, the second omelet then has the id that the first one has here.
      await flows.actions.deleteFromBasket(flows.state.basket!.products[0]!);
      return open(omelet, flows.state.basket!.products[0]!.id);
    }

    it.each([
      { event: 'the session ends', happen: () => flows.actions.clearAuthentication() },
      { event: 'the guest logs out', happen: () => TestBed.inject(AccountService).signOut() },
    ])('changes this one, even if $event meanwhile', async ({ happen }) => {
      const page = await editPlainOne();
      // Either event happens while the page is open, and the page has to find its line again
      // afterwards by what the line contains. waitForRequests lets the bag settle before the guest
      // goes on.
      await happen();
      await waitForRequests();
      await page.press('Bacon');
      // Opens the line with the note under its current id. Bacon must not be checked there,
      // because the unsaved choice belongs to the plain omelet.
      const other = await open(omelet, flows.state.basket!.products[1]!.id);
      expect(isChecked(other, 'Bacon')).toBe(false);

      await page.press('Update Item');

      await vi.waitFor(() =>
        expect(bag()).toEqual(['1 Market Omelet: Bacon', '1 Market Omelet: ']),
      );
      // Both lines have the same name, so the notes prove which one got the bacon: the first,
      // without a note. A mix-up would put it on the dish of the guest with the allergy.
      expect(notes()).toEqual(['', 'Severe nut allergy']);
    });

    it('changes the one with this quantity if they only differ in it', async () => {
      await signInDana();
      await flows.actions.createBasket(7001);
      // Adds the lines one after the other, which fixes their order: quantity 1 first, then 3.
      // Nothing else tells them apart, so the page has to recognise its line by the quantity of 3
      // once the session has ended.
      for (const quantity of [1, 3]) {
        await flows.actions.addToBasket([{ productid: 70011202, quantity }]);
      }
      const page = await open(omelet, flows.state.basket!.products[1]!.id);
      await flows.actions.clearAuthentication();
      await waitForRequests();
      await page.press('Bacon');

      await page.press('Update Item');

      await vi.waitFor(() =>
        expect(bag()).toEqual(['1 Market Omelet: ', '3 Market Omelet: Bacon']),
      );
    });

    it('adds it to a new bag that only has the other one', async () => {
      const page = await editPlainOne();
      const [plain, noted] = flows.state.basket!.products;
      await flows.actions.createBasket(7001);
      await flows.actions.addToBasket([copyLine(noted!), copyLine(noted!)]);
      // Checks the premise of the test: a line with the note now has the id that the plain omelet
      // had. The page must see that the content differs and offer to add the dish instead of
      // overwriting that line.
      expect(flows.state.basket!.products[1]!.id).toBe(plain!.id);

      await page.press('Add to Bag');

      await vi.waitFor(() => expect(bag()).toHaveLength(3));
      // The two copies keep their notes, and the plain omelet comes last as a new line without
      // one.
      expect(notes()).toEqual(['Severe nut allergy', 'Severe nut allergy', '']);
    });
  });

  describe('editing an omelet in a group order', () => {
    const note = 'Severe nut allergy';
    let id: number;

    // The group order gets the same basket that the store already has, with Dana as a participant,
    // so the line counts as her own. The id is read here because the tests below open, change or
    // remove exactly this line.
    beforeEach(async () => {
      await signInDana();
      await flows.actions.createBasket(7001);
      await flows.actions.addToBasket([{ productid: 70011202, quantity: 1 }]);
      const { basket } = flows.state;
      const participants = [{ id: 'host', email: 'dana@example.com' }];
      const groupOrder = aGroupOrder({ participants, basket });
      TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));
      id = basket!.products[0]!.id;
    });

    /** A friend changes the omelet without this tab's knowledge. */
    const change = (line: object) => {
      // The fields passed in come after the defaults and win. change({ specialinstructions })
      // keeps a quantity of 1, and change({ quantity: 2 }) replaces it.
      const changed = new BasketProduct({ productid: id, quantity: 1, ...line });
      // Goes straight to the ordering service and not through the store's actions. The result
      // isn't dispatched here, so the page has to discover the change by itself.
      return TestBed.inject(OloOrderingService).updateInBasket(flows.state.basket!, [changed]);
    };

    it('starts with what a friend has changed', async () => {
      await change({ specialinstructions: note });

      const page = await open(omelet, id);
      await page.press('Bacon');
      await page.press('Update Item');

      await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: Bacon']));
      // Only the bacon was entered on the page. The friend's note survives because the page loaded
      // the line's current state when it opened and sent the note along with the save.
      expect(notes()).toEqual([note]);
    });

    it.each([
      { moment: 'while the page is open', isReopened: false },
      { moment: 'while the guest is elsewhere, with an unsaved change', isReopened: true },
    ])('shows what a friend has changed $moment, and saves nothing', async ({ isReopened }) => {
      let page = await open(omelet, id);
      await page.press('Bacon');
      // Destroying the component stands for leaving the page. The bacon must then come from the
      // remembered entries when the page is opened again.
      if (isReopened) page.fixture.destroy();
      await change({ specialinstructions: note });
      if (isReopened) page = await open(omelet, id);
      // Until the guest tries to save, they still see their own choice, in both rows.
      expect(isChecked(page, 'Bacon')).toBe(true);

      await page.press('Update Item');

      // The first press saves nothing. The page drops the guest's bacon and shows the friend's
      // version together with a message, so that the guest can decide again. The second press then
      // saves bacon and note together.
      await vi.waitFor(() => expect(isChecked(page, 'Bacon')).toBe(false));
      expect(shownTexts()).toEqual([expect.stringContaining('This dish has changed in the bag')]);
      expect([bag(), notes()]).toEqual([['1 Market Omelet: '], [note]]);
      await page.press('Bacon');
      await page.press('Update Item');
      await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: Bacon']));
      expect(notes()).toEqual([note]);
    });

    it('does not add the dish again if a friend has removed it', async () => {
      const page = await open(omelet, id);
      await page.press('Bacon');
      // The removal bypasses the store, so the page still offers "Update Item" and learns of it
      // only when it saves. If the store knew, the button would change to "Add to Bag", as in the
      // test of a removed line further down.
      await TestBed.inject(OloOrderingService).deleteFromBasket(flows.state.basket!, { id });

      await page.press('Update Item');

      await vi.waitFor(() => expect(shownTexts()).toEqual(['This item is no longer in the bag.']));
      expect(bag()).toEqual([]);
    });

    it('keeps the quantity that the guest has set, although a friend changes it, too', async () => {
      const page = await open(omelet, id);
      await page.press('Increase Quantity');
      await page.press('Increase Quantity');
      // The guest went from 1 to 3 and the friend set 2. A quantity that the guest has set on the
      // open page wins, so 3 is saved.
      await change({ quantity: 2 });

      await page.press('Update Item');

      await vi.waitFor(() => expect(bag()).toEqual(['3 Market Omelet: ']));
    });

    it('saves further changes after a friend has made the first one', async () => {
      const first = await open(omelet, id);
      await first.fill('Add Instructions', note);
      first.fixture.destroy();
      // The friend makes the very change that the guest has left unsaved. Both versions of the
      // line then agree, so this must not be treated as a conflict, and the bacon is saved without
      // a message.
      await change({ specialinstructions: note });
      const page = await open(omelet, id);
      await page.press('Bacon');

      await page.press('Update Item');

      await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: Bacon']));
      expect(shownTexts()).toEqual([]);
    });

    it("saves after a friend's change of the quantity, and after a lost response", async () => {
      const page = await open(omelet, id);
      await page.press('Bacon');
      // Comes before the spy is installed, because the mock is used for one call only and that
      // call has to be the page's own save.
      await change({ quantity: 2, recipient: 'Ada' });
      const ordering = TestBed.inject(OloOrderingService);
      // Kept from before the spy replaces the method, and bound because the mock calls it as a
      // plain function. The change therefore really reaches the bag before the mock reports a
      // failure.
      const update = ordering.updateInBasket.bind(ordering);
      vi.spyOn(ordering, 'updateInBasket').mockImplementationOnce(async (basket, lines) => {
        await update(basket, lines);
        // The app can't check whether the change arrived.
        for (const _ of [1, 2]) flows.loseAnswer(`GET /${basket.id}`);
        // Status 0 is how Angular reports a request that got no response. To the page, the save
        // looks lost although the bag already has the bacon.
        throw new HttpErrorResponse({ status: 0 });
      });
      await page.press('Update Item');
      const failure = expect.stringContaining("We can't connect right now");
      await vi.waitFor(() => expect(shownTexts()).toEqual([failure]), 5000);

      await page.press('Update Item');

      await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/my-bag'));
      // On the second try the page finds its own change in the bag and must not take it for a
      // friend's. There is still just one message, and the friend's quantity of 2 is kept.
      expect([bag(), shownTexts()]).toEqual([['2 Market Omelet: Bacon'], [failure]]);
    });
  });

  it('editing a line names its choices that have sold out', async () => {
    const first = await open('eggs-omelets/market-omelet');
    await first.press('Mushrooms');
    await first.press('Bacon');
    await first.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: No Mushrooms, Bacon']));
    const { id } = flows.state.basket!.products[0]!;
    const noMushrooms = 50202;
    // The choice sells out while the line in the bag still has it. The first save below sends it
    // and is turned down; after that, a newly opened page knows that it is gone and can ask before
    // it saves.
    flows.sellOutOption(noMushrooms);

    // The page still has the old options.
    await (await open('eggs-omelets/market-omelet', id)).press('Update Item');
    await vi.waitFor(() => expect(shownTexts()).toHaveLength(1));
    expect(shownTexts()[0]).toContain('one of the options is no longer offered');
    expect(bag()).toEqual(['1 Market Omelet: No Mushrooms, Bacon']);

    const page = await open('eggs-omelets/market-omelet', id);
    // Declines the next question only. The bag has to stay as it was, and the page stays open for
    // another try.
    overlays.confirm.mockResolvedValueOnce(false);
    await page.press('Update Item');
    await waitForRequests();
    expect(overlays.questions).toMatchObject([
      { description: expect.stringMatching(/Market Omelet.*: No Mushrooms\./) },
    ]);
    expect(bag()).toEqual(['1 Market Omelet: No Mushrooms, Bacon']);

    // No answer is prepared this time and the save goes through, so the overlays agree by default.
    // The sold-out choice is dropped and the bacon stays.
    await page.press('Update Item');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: Bacon']));
  });

  describe('what the guest has entered', () => {
    // Destroys the component without saving. Whatever is still there on the next page was kept
    // outside of it.
    const leave = (page: Screen) => page.fixture.destroy();
    const notSaved = "Your last changes aren't saved yet.";

    // Changes one thing of each kind: adds bacon, leaves out the mushrooms, raises the quantity
    // from 1 to 2 and writes a note. Nothing is sent to the bag, so the caller decides whether the
    // entries are saved or left.
    async function enter(page: Screen): Promise<void> {
      await page.press('Bacon');
      await page.press('Mushrooms');
      await page.press('Increase Quantity');
      await page.fill('Add Instructions', 'Allergic to nuts');
    }

    it('is still there when they come back to the dish, until it is in the bag', async () => {
      const first = await open(omelet);
      await enter(first);
      leave(first);
      // The same dish at another restaurant starts fresh, which shows that entries are kept per
      // restaurant and not just per dish.
      const elsewhere = await open(`foundry-row/${omelet}`);
      expect(isChecked(elsewhere, 'Bacon')).toBe(false);
      leave(elsewhere);

      const page = await open(omelet);
      await page.press('Add to Bag');
      await vi.waitFor(() => expect(bag()).toEqual(['2 Market Omelet: No Mushrooms, Bacon']));
      expect(flows.state.basket!.products[0]!.specialinstructions).toBe('Allergic to nuts');

      // The guest can go back to the same page.
      await vi.waitFor(() => expect(isChecked(page, 'Bacon')).toBe(false));
      leave(page);
      // The page that was just left had been reset, so leaving it must not bring the saved entries
      // back either.
      expect(isChecked(await open(omelet), 'Bacon')).toBe(false);
    });

    it('an option that has sold out since is named before the dish is added', async () => {
      const first = await open(omelet);
      await enter(first);
      leave(first);
      const noMushrooms = 50202;
      flows.sellOutOption(noMushrooms);
      await flows.actions.getLocation(7001, true);
      const second = await open(omelet);
      // Raises the quantity that was left at 2 to 3. This second page can't offer the sold-out
      // choice any more but must not forget it when it stores the entries again, because the third
      // page still has to name it to the guest.
      await second.press('Increase Quantity');
      leave(second);

      await (await open(omelet)).press('Add to Bag');
      await vi.waitFor(() => expect(bag()).toEqual(['3 Market Omelet: Bacon']));
      expect(overlays.questions).toMatchObject([
        { description: expect.stringMatching(/Market Omelet.*: No Mushrooms\./) },
      ]);
    });

    it('is gone when they sign out', async () => {
      const page = await open(omelet);
      await enter(page);
      await TestBed.inject(AccountService).signOut();
      // The page that is open during the sign-out is cleared, too. Otherwise, leaving it
      // afterwards could store the old entries again, which the last expectation would notice.
      await vi.waitFor(() => expect(isChecked(page, 'Bacon')).toBe(false));
      leave(page);
      expect(isChecked(await open(omelet), 'Bacon')).toBe(false);
    });

    it('belongs to a line that they edit until it is saved, not to another dish', async () => {
      await (await open(omelet)).press('Add to Bag');
      await vi.waitFor(() => expect(bag()).toHaveLength(1));
      const edit = () => open(omelet, flows.state.basket!.products[0]!.id);
      const first = await edit();
      await enter(first);
      leave(first);
      // This page has no line id. It shows the same dish but must start without the entries that
      // belong to the edited line.
      expect(isChecked(await open(omelet), 'Bacon')).toBe(false);

      const again = await edit();
      expect(again.text()).toContain(notSaved);
      await again.press('Update Item');
      await vi.waitFor(() => expect(bag()).toEqual(['2 Market Omelet: No Mushrooms, Bacon']));
      expect(flows.state.basket!.products[0]!.specialinstructions).toBe('Allergic to nuts');

      const [line] = flows.state.basket!.products;
      // Takes the choices off the saved line. Had the page kept the old entries after saving,
      // bacon would show up checked again; with the choices still on the line, the two cases would
      // look the same.
      await flows.actions.updateInBasket([new BasketProduct({ ...line, choices: [] })]);
      expect(isChecked(await edit(), 'Bacon')).toBe(false);
    });

    it('does not count as unsaved if it equals the line again', async () => {
      await (await open(omelet)).press('Add to Bag');
      await vi.waitFor(() => expect(bag()).toHaveLength(1));
      const { id } = flows.state.basket!.products[0]!;
      const first = await open(omelet, id);
      await first.press('Bacon');
      // The hint is for guests who come back to entries they may have forgotten. It doesn't appear
      // on the page where the change has just been made.
      expect(first.text()).not.toContain(notSaved);
      leave(first);
      const second = await open(omelet, id);
      expect(second.text()).toContain(notSaved);
      // Removing the bacon makes the entries equal to the line again. The hint disappears at once,
      // and nothing is left to restore for the third page.
      await second.press('Bacon');
      expect(second.text()).not.toContain(notSaved);
      leave(second);

      const third = await open(omelet, id);
      expect(isChecked(third, 'Bacon')).toBe(false);
      expect(third.text()).not.toContain(notSaved);
    });

    it('gives way to a quantity that has changed in the bag since', async () => {
      await (await open(omelet)).press('Add to Bag');
      await vi.waitFor(() => expect(bag()).toHaveLength(1));
      const [line] = flows.state.basket!.products;
      const first = await open(omelet, line!.id);
      await enter(first);
      leave(first);
      // The entries hold a quantity of 2, set while the line had 1. Since then the bag has moved
      // to 4, and the newer quantity wins, while the choices that the guest had entered are kept.
      await flows.actions.updateInBasket([new BasketProduct({ ...line, quantity: 4 })]);

      await (await open(omelet, line!.id)).press('Update Item');
      await vi.waitFor(() => expect(bag()).toEqual(['4 Market Omelet: No Mushrooms, Bacon']));
    });

    it('does not return in the next bag, where lines have the same ids', async () => {
      // Starts a new bag each time and opens its first line, which has the same id in both bags.
      // The entries of the first bag must not be matched to the line of the second by that id.
      const fillBag = async () => {
        await flows.actions.createBasket(7001);
        await (await open(omelet)).press('Add to Bag');
        await vi.waitFor(() => expect(bag()).toHaveLength(1));
        return open(omelet, flows.state.basket!.products[0]!.id);
      };
      const page = await fillBag();
      await enter(page);
      leave(page);
      expect(isChecked(await fillBag(), 'Bacon')).toBe(false);
    });
  });

  it.each([
    { which: 'was removed', isOther: false },
    { which: 'is now another product', isOther: true },
  ])('saving adds a new line if the edited one $which', async ({ isOther }) => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 1 });
    await flows.actions.addToBasket([bacon], new Restaurant({ id: 7001 }));
    // 99 is an id that no line of this bag has. In the other row the id exists but belongs to the
    // bacon, so the page has to compare the product as well before it treats the line as the one
    // being edited.
    const line = isOther ? flows.state.basket!.products[0]!.id : 99;
    const page = await open('eggs-omelets/market-omelet', line);
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Bacon: ', '1 Market Omelet: ']));
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/location/market-street/menu'));
  });

  it('adding or editing a product after a price increase shows the new price', async () => {
    const page = await open('eggs-omelets/market-omelet');
    const cost = flows.state.selectedMenu!.getProductById(70011202)!.cost;
    // The price rises after the page has loaded, so the page still shows the old one. For a cost
    // of c, the message has to name c + 1 as the new price and c as the old one.
    flows.raisePrice(1202, cost + 1);
    await page.press('Add to Bag');
    const news = (now: number, before: number) =>
      `The price has gone up: Market Omelet costs ${formatUSD(now)} now (was ${formatUSD(before)}).`;
    await vi.waitFor(() => expect(shownTexts()).toEqual([news(cost + 1, cost)]));

    const [line] = flows.state.basket!.products;
    // The menu in the store has to have the new price before the line is opened. Only then is the
    // rise to cost + 3 below a second increase with a message of its own.
    await vi.waitFor(() =>
      expect(flows.state.selectedMenu!.getProductById(70011202)!.cost).toBe(cost + 1),
    );
    const edited = await open('eggs-omelets/market-omelet', line!.id);
    await edited.press('Bacon');
    flows.raisePrice(1202, cost + 3);
    await edited.press('Update Item');
    await vi.waitFor(() => expect(shownTexts()).toHaveLength(2));
    expect(shownTexts()[1]).toMatch(/^The price has gone up: Market Omelet/);
  });

  it('the URL of a line that belongs to a friend adds a new line', async () => {
    await (await open('eggs-omelets/market-omelet')).press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toHaveLength(1));
    const { basket } = flows.state;
    // Dana isn't signed in here, and no participants are passed on. The line is in the shared bag
    // but isn't the guest's own, so the page offers to add a dish instead of updating it.
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(aGroupOrder({ basket })));

    const page = await open('eggs-omelets/market-omelet', basket!.products[0]!.id);
    expect(page.find('Add to Bag')).toBeDefined();
  });

  it('saving a line that somebody else has removed adds it with the new choices', async () => {
    await (await open('eggs-omelets/market-omelet')).press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toHaveLength(1));
    const [line] = flows.state.basket!.products;
    const page = await open('eggs-omelets/market-omelet', line!.id);
    await page.press('Bacon');
    expect(page.find('Update Item')).toBeDefined();

    // Goes through the store's actions, so the open page knows at once that its line is gone. The
    // button changes to "Add to Bag" before the guest presses it, and the bacon already chosen
    // goes into the new line.
    await flows.actions.deleteFromBasket(line!);
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: Bacon']));
  });

  it('closing a modal without saving discards its choices', async () => {
    const page = await open('benedicts/classic-benedict');
    // The handler runs on its own, so the price is only checked once this flag says that the modal
    // was closed. Before that, the unchanged price would prove nothing.
    let isClosed = false;
    inModal = async (modal) => {
      await modal.press('Gluten-Free');
      await modal.press('Close modal');
      isClosed = true;
    };
    await page.press('Toast');
    await vi.waitFor(() => expect(isClosed).toBe(true));
    // The price is still $13.50 although an option had been pressed in the modal. After the saved
    // round below it is $14.50, so the extra dollar counts only once the modal is saved.
    expect(page.find('Add to Bag')?.textContent).toContain('$13.50');

    inModal = async (modal) => {
      // Saving without an answer leaves the modal open and marks the question as required. The
      // steps that follow use the same modal.
      await modal.press('Save');
      expect(modal.text()).toContain('Required');
      await modal.press('Gluten-Free');
      expect(modal.text()).toContain('Toasted in a shared toaster.');
      await modal.press('Save');
    };
    await page.press('Toast');
    await vi.waitFor(() => expect(page.find('Add to Bag')?.textContent).toContain('$14.50'));
  });

  it('closing a modal without saving stays at the question', async () => {
    const bread = { id: 3, mandatory: true, options: [{ id: 31, name: 'Rye' }] };
    flows.answer('GET /olo/products/*/modifiers', {
      optiongroups: [
        {
          id: 1,
          mandatory: true,
          metadata: [{ key: 'modifier_ui', value: 'grid' }],
          options: [
            { id: 11, name: 'Potatoes', isdefault: true },
            { id: 12, name: 'Toast', modifiers: [bread] },
          ],
        },
        { id: 2, mandatory: true, options: [{ id: 21, name: 'Juice' }] },
      ],
    });
    const page = await open('eggs-omelets/two-egg-breakfast');
    const next = page.element.querySelector('[data-group="2"]')!;
    // A choice in a required grid normally leads on to the next missing question, here group 2.
    // Toast needs an answer in a modal first, so a modal closed without saving must not count as a
    // choice.
    const { scrollIntoView } = Object.assign(next, { scrollIntoView: vi.fn() });
    const modals: string[] = [];
    inModal = async (modal) => {
      modals.push(modal.text());
      await modal.press('Close modal');
    };
    await page.press('Toast');
    await vi.waitFor(() => expect(modals).toHaveLength(1));
    // Gives a late scroll the time to happen before the test states that there was none.
    await page.fixture.whenStable();
    expect(scrollIntoView).not.toHaveBeenCalled();
  });

  it('choosing an option with nested groups opens modals, even on top of each other', async () => {
    const page = await open('benedicts/classic-benedict');
    let modals = 0;
    // The same handler serves both modals. In the first it chooses the bagel, which opens a second
    // modal while this call is still running, and there it chooses sesame. The count of 2 below
    // confirms that each was opened once.
    inModal = async (modal) => {
      modals++;
      if (modal.find('Bagel')) await modal.press('Bagel');
      else await modal.press('Sesame');
      // In the first modal, this waits while the second is being answered, so that saving doesn't
      // come before the nested choice is complete.
      await vi.waitFor(() => expect(modal.text()).toContain('Complete'));
      await modal.press('Save');
    };
    expect(page.find('Toast')?.textContent).not.toContain('cals');
    await page.press('Toast');
    await vi.waitFor(() => expect(isChecked(page, 'Toast')).toBe(true));
    expect(page.find('Toast')?.textContent).toContain('290 cals');
    expect(modals).toBe(2);
    await page.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Classic Benedict: Toast, Bagel, Sesame']));

    const toast = await open('bowls-toasts/avocado-toast');
    inModal = async (modal) => {
      await modal.press('Nine Minutes');
      await modal.press('Save');
    };
    await toast.press('Egg');
    await vi.waitFor(() => expect(isChecked(toast, 'Egg')).toBe(true));
    await toast.press('Add to Bag');
    // The benedict is already in the bag, so only the last line is compared.
    await vi.waitFor(() => expect(bag()?.at(-1)).toBe('1 Avocado Toast: Egg, Nine Minutes'));
  });

  it('removing an ingredient offers its substitutes until it is back', async () => {
    const substitutes = [
      { id: 21, name: 'Kale' },
      { id: 22, name: 'Leek' },
    ];
    const modifiers = [{ id: 2, mandatory: true, options: substitutes }];
    // In an inverted group, options start out checked and pressing one leaves it out. The
    // substitutes hang below the onion and are offered while it is left out.
    const metadata = [{ key: 'inverted', value: 'true' }];
    flows.answer('GET /olo/products/*/modifiers', {
      optiongroups: [{ id: 1, metadata, options: [{ id: 11, name: 'Onion', modifiers }] }],
    });
    const page = await open('eggs-omelets/market-omelet');
    await page.press('Onion');
    await page.press('Leek');
    // A second press on the same answer must not clear it, because the group below the onion is
    // required.
    await page.press('Leek');
    expect([isChecked(page, 'Onion'), isChecked(page, 'Leek')]).toEqual([false, true]);

    await page.press('Onion');
    // find gives undefined if nothing matches. The leek has to be gone from the page, not merely
    // unchecked.
    expect([isChecked(page, 'Onion'), page.find('Leek')]).toEqual([true, undefined]);
  });

  it("an extra can't be chosen if it is sold out or no more ingredients can be left out", async () => {
    // Builds an ingredient with an extra portion below it. The id 13 gives a nested group 13 with
    // the option 23, and 14 gives the option 24, so option ids stay distinct.
    const withExtra = (id: number, name: string, isdisabled = false) => ({
      id,
      name,
      modifiers: [
        { id, options: [{ id: id + 10, name: `Extra ${name}`, availability: { isdisabled } }] },
      ],
    });
    const metadata = [{ key: 'inverted', value: 'true' }];
    const options = [
      { id: 11, name: 'Onion' },
      { id: 12, name: 'Leek' },
      withExtra(13, 'Peppers'),
      withExtra(14, 'Ham', true),
    ];
    flows.answer('GET /olo/products/*/modifiers', {
      optiongroups: [{ id: 1, maxselects: '2', metadata, options }],
    });
    const page = await open(omelet);
    await page.press('Extra Ham');
    await page.press('Onion');
    await page.press('Leek');
    // Two ingredients may be left out, and onion and leek have used that up. Extra peppers would
    // leave out the regular portion as a third, so the press has no effect. Once the onion is
    // back, one is left out, and the peppers make it two, which is allowed.
    await page.press('Extra Peppers');
    expect(isChecked(page, 'Extra Ham')).toBe(false);
    expect(isChecked(page, 'Extra Peppers')).toBe(false);

    await page.press('Onion');
    await page.press('Extra Peppers');
    expect(isChecked(page, 'Extra Peppers')).toBe(true);
  });

  it('a required question below an option stays one if it has a single answer left', async () => {
    const chowder = 51712;
    // With the chowder gone, tomato is the single answer left. It must neither be chosen silently
    // nor shown as a default: the guest still has to confirm it, and adding without it names the
    // question.
    flows.sellOutOption(chowder);
    const page = await open('benedicts/classic-benedict');
    await page.press('Add Soup');
    expect(page.text()).not.toContain('Default');
    await page.press('Add to Bag');
    expect(page.text()).toContain('One more thing: Choose Your Soup');

    await page.press('Tomato');
    await page.press('Add to Bag');
    await vi.waitFor(() =>
      expect(bag()).toEqual(['1 Classic Benedict: Home Potatoes, Add Soup, Tomato']),
    );
  });

  it('adding a product sends its special instructions and recipient', async () => {
    const page = await open('benedicts/classic-benedict');
    await page.fill('Add Instructions', 'Crisp edges');
    await page.fill("Who's this for?", ' Ada ');
    // A space that is still at the end can become one between two names.
    expect(page.find<HTMLLabelElement>("Who's this for?")?.control).toHaveProperty(
      'value',
      ' Ada ',
    );
    // "Crisp edges" has 11 characters, so 117 left means a limit of 128. The recipient keeps its
    // outer spaces in the field and is trimmed when it is sent, as the bag shows below.
    expect(page.text()).toContain('117 characters remaining');
    await page.press('Add to Bag');

    await vi.waitFor(() =>
      expect(flows.state.basket?.products).toMatchObject([
        { specialinstructions: 'Crisp edges', recipient: 'Ada' },
      ]),
    );
  });

  it('a restaurant without special instructions only asks for the recipient', async () => {
    const page = await open('foundry-row/benedicts/classic-benedict');
    expect(page.text()).toContain('Name on the wrapper');
    expect(page.text()).not.toContain('Add Instructions');
  });

  it('a product that is unavailable now can be added once the order time fits', async () => {
    await flows.actions.createBasket(7001);
    const page = await open('lunch/turkey-club');
    expect(page.text()).toContain('Item Unavailable Served Everyday, 11:00 AM to Close');
    expect(page.find('Add to Bag')).toBeUndefined();

    inModal = async (modal) => {
      expect(modal.text()).toContain('Change Order Time');
      // Sets the time through the store's actions instead of using the modal's controls, and
      // leaves the modal open. The page therefore has to react to the new order time itself, not
      // to a result from the modal.
      await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(4, 'hour'));
    };
    await page.press('Change Order Time');
    await vi.waitFor(() => expect(page.find('Add to Bag')).toBeDefined());
    expect(page.text()).not.toContain('Item Unavailable');
  });

  it('a product becomes unavailable when breakfast ends while its page is open', async () => {
    await flows.actions.createBasket(7001);
    const page = await open('griddle/french-toast');
    expect(page.find('Add to Bag')).toBeDefined();

    // Moves the clock by three hours, given in milliseconds. The guest does nothing, so the page
    // has to notice by itself that the dish's serving time has passed.
    flows.setTime(breakfast + 3 * 3_600_000);
    await vi.waitFor(() => expect(page.text()).toContain('Weekdays, Open to 11:00 AM'));
  });

  it('calories appear once the guest has made the choices they depend on', async () => {
    const page = await open('benedicts/half-half-plate');
    expect(page.text()).toContain('Calories depend on your choices');
    await page.press('Omelet');
    expect(page.text()).toContain('540 Cal');
  });

  it('allergens are only ruled out when all ingredients are known', async () => {
    let text = '';
    // Only reads the modal and never closes it. The text of the previous dish stays until the next
    // modal opens, so each wait below looks for words that the earlier modals didn't have.
    inModal = async (modal) => {
      text = modal.text();
    };
    const toast = await open('griddle/french-toast');
    await toast.press('640 Cal');
    await vi.waitFor(() => expect(text).toMatch(/CONTAINS.*Egg.*DOES NOT CONTAIN.*Fish/));

    const steak = await open('eggs-omelets/steak-eggs');
    await steak.press('980 Cal');
    await vi.waitFor(() => expect(text).toContain('What isn’t in it depends on what you choose'));
    expect(text).not.toContain('DOES NOT CONTAIN');

    // Replaces the options with an empty answer, so the ingredients of the dish aren't known. The
    // page must then show neither "0 Cal" nor a list of what is in the dish or isn't, since
    // missing data doesn't mean that an allergen is absent.
    flows.answer('GET /olo/products/*/modifiers', { optiongroups: [], cuvel: {} });
    const pancakes = await open('griddle/buttermilk-stack');
    expect(pancakes.text()).not.toContain('0 Cal');
    await pancakes.press('Nutrition & Allergen Info');
    await vi.waitFor(() => expect(text).toContain('We don’t know everything that’s in this dish'));
    expect(text).toContain('Nutrition & Allergen Guide');
    expect(text).not.toMatch(/CONTAIN|Calories/);
  });

  it('choosing a second half lowers the price shown for the first', async () => {
    const page = await open('griddle/two-flavor-pancakes');
    const blueberry = () => page.find<HTMLLabelElement>('Blueberry')?.textContent;
    expect(blueberry()).toContain('+$1.50');
    await page.press('Blueberry');
    expect(blueberry()).toContain('+$1.50');
    expect(page.find('Add to Bag')?.textContent).toContain('$12.75');
    await page.press('Lemon');
    // The first flavor costs its full $1.50 while it is the only one. With a second half chosen,
    // each covers half of the dish, so $0.75 is shown. The label is read again for each check,
    // because the price changes in place.
    expect(blueberry()).toContain('+$0.75');
  });

  it('choosing eggs shows them in the pan', async () => {
    const page = await open('eggs-omelets/two-egg-breakfast');
    const inPan = () => page.element.querySelector('.pan')?.textContent;
    await page.press('Basted');
    expect(inPan()).toContain('Basted');
    await page.press('No Eggs');
    // Undefined means that the pan itself has left the page. An empty pan would give an empty text
    // and fail here.
    expect(inPan()).toBeUndefined();
  });

  describe('settings', () => {
    // Changes the environment object that is injected, so it has to run after TestBed is
    // configured and before the page that reads the setting is opened.
    const setting = (settings: Partial<Environment>) =>
      Object.assign(TestBed.inject(ENVIRONMENT), settings);

    it('redirectToCartAfterAddItem opens the bag after adding', async () => {
      setting({ redirectToCartAfterAddItem: true });
      const page = await open('eggs-omelets/market-omelet');
      await page.press('Add to Bag');
      await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/my-bag'));
    });

    it.each([true, false])(
      'dynamicCalories includes the options in the calories: %s',
      async (dynamicCalories) => {
        setting({ dynamicCalories });
        const page = await open('eggs-omelets/market-omelet');
        await page.press('Bacon');
        // The omelet has 540 calories and the bacon adds 160. With the setting on, the sum of 700
        // is shown; with it off, the number stays at 540 although the bacon is chosen.
        expect(page.text()).toContain(dynamicCalories ? '700 Cal' : '540 Cal');
      },
    );

    it.each([true, false])(
      'displayAdditionalSidesModal opens additional sides in a modal: %s',
      async (isOn) => {
        setting({ displayAdditionalSidesModal: isOn });
        const page = await open('eggs-omelets/steak-eggs');
        // With the setting off, the sides are listed on the page itself and nothing is left to
        // open. With it on, they can only be reached through the button, and the page later sums
        // up the choice with its price.
        expect(!!page.find('Small Greens')).toBe(!isOn);
        if (!isOn) return;

        inModal = async (modal) => {
          await modal.press('Small Greens');
          await modal.press('Save');
        };
        await page.press('Choose Additional Sides');
        await vi.waitFor(() => expect(page.text()).toContain('Small Greens(+$3.50)'));
      },
    );

    it('submitSpecialInstructionsViaButton adds a button that rejects an empty text', async () => {
      setting({ submitSpecialInstructionsViaButton: true });
      const page = await open('benedicts/classic-benedict');
      await page.press('Submit');
      expect(page.text()).toContain('Please input some instructions');
      await page.fill('Add Instructions', 'Crisp edges');
      await page.press('Submit');
      // After submitting, the page shows the text in quotation marks instead of asking for it.
      // "Edit Instructions" brings the field and its button back.
      expect(page.text()).toContain('“Crisp edges”');
      await page.press('Edit Instructions');
      expect(page.find('Submit')).toBeDefined();
    });

    it('nutritionalIconMapping labels diets, and s3CDNUrl changes picture URLs', async () => {
      setting({
        nutritionalIconMapping: { vegan: 'PLANTS' },
        s3Bucket: '/images/50014',
        s3CDNUrl: '/cdn/50014',
      });
      const page = await open('bowls-toasts/avocado-toast');
      expect(page.text()).toContain('PLANTS');

      let picture = '';
      inModal = async (modal) => {
        // The src property gives the full URL as the browser resolves it, so the expectation below
        // only compares the end: the picture folder is replaced by the CDN path, and the file ends
        // in .webp.
        picture = modal.find('Nine Minutes')!.querySelector('img')!.src;
      };
      await page.press('Egg');
      await vi.waitFor(() => expect(picture).toMatch(/\/cdn\/50014.webp$/));
    });
  });

  it('going back to eggs removes the swap and its price, and keeps the cheese', async () => {
    const page = await open('eggs-omelets/two-egg-breakfast');
    await page.press('Cheese');
    await page.press('Egg Swaps');
    await page.press('Add to Bag');
    expect(page.text()).toContain('One more thing: Choose Your Swap');
    await page.press('Tofu Scramble');
    // The swap costs $0.50: $12.45 with it, $11.95 without it. Cheese is part of both prices, so
    // it must neither be lost nor charged twice when the guest goes back.
    expect(page.find('Add to Bag')?.textContent).toContain('$12.45');

    await page.press('Back to eggs');
    // Over Easy was not pressed in this test. It is selected again as the starting choice once the
    // eggs return.
    expect([isChecked(page, 'Over Easy'), isChecked(page, 'Cheese')]).toEqual([true, true]);
    expect(page.find('Add to Bag')?.textContent).toContain('$11.95');
    expect(page.text()).not.toContain('One more thing');
  });

  it('reloading the menu keeps the choices', async () => {
    const page = await open('eggs-omelets/market-omelet');
    await page.press('Bacon');
    await page.leave();
    await page.comeBack();
    // Loads the restaurant again while the guest's page still exists. The same page is checked
    // afterwards, so its choices must survive the new menu without being restored from an earlier
    // visit.
    await flows.actions.setLocation(7001);

    expect(isChecked(page, 'Bacon')).toBe(true);
  });

  it('opening a product of another restaurant moves the bag there', async () => {
    const first = await open('eggs-omelets/market-omelet');
    await first.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['1 Market Omelet: ']));

    const page = await open('foundry-row/benedicts/classic-benedict');
    // The bag moves when the page is opened, before anything is added. The omelet moves along with
    // it and is joined by the new dish.
    await vi.waitFor(() => expect(flows.state.basket?.vendorid).toBe(7002));
    await page.press('Add to Bag');
    await vi.waitFor(() =>
      expect(bag()).toEqual(['1 Market Omelet: ', '1 Classic Benedict: Home Potatoes']),
    );
  });

  it('adding after another tab has moved the bag opens the new restaurant', async () => {
    const page = await open('benedicts/classic-benedict');
    await vi.waitFor(() => expect(flows.state.basket?.vendorid).toBe(7001));
    // Calls the service directly, so this tab's store still has the old restaurant. The page finds
    // out when it adds the dish and then opens the same dish at the restaurant that the bag
    // belongs to now.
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
    { from: 'the bag', line: 1, to: '/order/my-bag' },
  ])('the back button returns to $from', async ({ line, to }) => {
    // Nothing has been added to the bag, so no such line exists in the second row. The line id in
    // the route is enough to send the guest back to the bag.
    const page = await openPage('eggs-omelets/market-omelet', line);
    await page.press('Back');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(to));
  });

  it.each([
    { dish: 'market-street/benedicts/ostrich', says: ['Error.unable_to_find_product'] },
    { dish: 'market-street/ostriches/benedict', says: [] },
    { dish: 'ostrich-street/benedicts/classic-benedict', says: [] },
  ])('the URL of the unknown product $dish leads to the menu', async ({ dish, says }) => {
    // Uses openPage because the form that open waits for doesn't appear for an unknown dish. A
    // message is expected only if the restaurant and the category are known and just the product
    // is missing.
    await openPage(dish);
    const [restaurant] = dish.split('/');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(`/location/${restaurant}/menu`));
    expect(shownTexts()).toEqual(says);
  });

  it('a product whose options fail to load still shows and can be refreshed', async () => {
    // Only the first request for the options is refused. "Refresh" asks for them again and gets
    // the normal answer, so the guest can go on without reopening the page.
    flows.refuse('GET /olo/products/*/modifiers', 500);
    const page = await openPage('benedicts/classic-benedict');

    await page.press('Refresh');
    await vi.waitFor(() => expect(page.text()).toContain('Choose Your Side'));
    expect(page.text()).toContain('Poached eggs and ham');
  });
});
