import { TestBed } from '@angular/core/testing';
import { readFailure } from '../../api/failure';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { AddToBagContext } from '../../core/basket/add-to-bag-context';
import type { BasketProduct } from '../../core/basket/basket-product';
import { Option, OptionGroup } from '../../core/menu/option-group';
import { StoreHandle } from '../../core/state/root-state';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { calcCaloriesForOption, caloriesOf, nutritionOf } from './nutrition';
import type { GroupNode, OptionNode } from './option-nodes';
import type { ProductForm } from './product-form';
import { ProductFormService } from './product-form.service';

const [stack, halves, eggs, omelet, scramble, benedict, twoOfFour, grainBowl, club, burger] = [
  1101, 1102, 1201, 1202, 1203, 1301, 1304, 1403, 1501, 1503,
];

describe('a product form', () => {
  const flows = setUpLocalPlatform();
  let overlays: FakeOverlays;
  beforeEach(async () => {
    overlays = setUpOverlays();
    await flows.actions.createBasket(7001);
  });

  const service = () => TestBed.inject(ProductFormService);
  const productOf = (number: number) =>
    flows.state.selectedMenu!.getProductById(70010000 + number)!;
  const optionsOf = (number: number) =>
    flows.actions.getModifiers(flows.state.selectedLocation!, productOf(number));

  async function formOf(number: number, line?: BasketProduct): Promise<ProductForm> {
    return service().productForm(() => productOf(number), await optionsOf(number), line);
  }

  function option(form: ProductForm, name: string): OptionNode {
    const found = allOptions(form).find((option) => option.name === name);
    if (!found) throw new Error(`${form.product().name} has no option "${name}".`);
    return found;
  }
  const tap = (form: ProductForm, ...names: string[]) =>
    names.forEach((name) => form.toggle(option(form, name)));
  const chosen = (form: ProductForm) =>
    allOptions(form)
      .filter((option) => option.selected())
      .map(({ name }) => name);
  const missing = (form: ProductForm) => form.incompleteGroups().map(({ name }) => name);

  const bag = () => flows.state.basket!.products;
  const inBag = () =>
    bag().map(({ name, quantity, choices }) =>
      [`${quantity} ${name}`, ...choices.map(({ name }) => name)].join(', '),
    );

  it('choosing an option makes the required groups below it incomplete', async () => {
    const form = await formOf(benedict);
    expect([chosen(form), missing(form)]).toEqual([['Home Potatoes'], []]);

    tap(form, 'Toast', 'Add Soup');
    expect(missing(form)).toEqual(['Choose Your Toast', 'Choose Your Soup']);
    tap(form, 'Sourdough', 'Add Soup');
    expect([missing(form), chosen(form)]).toEqual([[], ['Toast', 'Sourdough']]);
  });

  it('an option that cannot be toggled says why', async () => {
    const form = await formOf(omelet);
    tap(form, 'Bacon', 'Sausage', 'Avocado', 'Cheddar');

    expect(chosen(form)).toEqual(['Bacon', 'Sausage', 'Avocado']);
    expect(option(form, 'Cheddar').blockedReason()).toBe('Choose up to 3');
    expect([option(form, 'Cheddar').disabled(), option(form, 'Bacon').disabled()]).toEqual([
      true,
      false,
    ]);
    const [side] = (await formOf(club)).groups;
    expect(side!.options[0]!.blockedReason()).toBe('This selection is required.');
  });

  it('deselecting an option resets those below it, and undo restores all', async () => {
    const form = await formOf(eggs);
    tap(form, 'Cheese', 'Scrambled');
    expect(chosen(form)).toEqual(['Scrambled', 'Home Potatoes']);

    const undo = form.createUndo();
    tap(form, 'Egg Swaps', 'Tofu Scramble', 'Toast', 'Gluten-Free');
    expect(form.cost()).toBe(13.45);
    undo();
    expect([chosen(form), form.cost()]).toEqual([['Scrambled', 'Home Potatoes'], 10.95]);
  });

  it('replacing an option keeps the choices below it for when the guest returns', async () => {
    const form = await formOf(benedict);
    tap(form, 'Toast', 'Multigrain', 'Fruit Cup');
    expect(form.chosen().map(({ name }) => name)).toEqual(['Fruit Cup']);
    tap(form, 'Toast');
    expect(form.chosen().map(({ name }) => name)).toEqual(['Toast', 'Multigrain']);
  });

  it('changing the quantity changes the total, but not the cost of one', async () => {
    const form = await formOf(halves);
    tap(form, 'Blueberry', 'Lemon');
    form.quantity.set(3);

    expect(form.costAndCalories()).toEqual({ cost: 12.75, baseCalories: 735, maxCalories: 735 });
    expect(form.cost()).toBe(38.25);
  });

  it('a group lists its choices with their price changes', async () => {
    const form = await formOf(eggs);
    tap(form, 'No Eggs', 'Toast', 'Gluten-Free');
    const subTexts = form.groups.map((group) => group.subText());
    expect(subTexts).toEqual(['No Eggs(-$1.00)', 'Toast, Gluten-Free(+$1.00)']);
  });

  it('editing a line starts with its choices instead of the defaults', async () => {
    const form = await formOf(benedict);
    tap(form, 'Toast', 'Multigrain');
    form.quantity.set(2);
    form.specialInstructions.set('well done');
    await service().addToBag(form);

    const edited = await formOf(benedict, bag()[0]);
    expect([chosen(edited), edited.quantity(), edited.specialInstructions()]).toEqual([
      ['Toast', 'Multigrain'],
      2,
      'well done',
    ]);
    tap(edited, 'Fruit Cup');
    edited.quantity.set(1);
    await service().addToBag(edited);
    expect(inBag()).toEqual(['1 Classic Benedict, Fruit Cup']);
  });

  it('a product is sold out if all options of a required group are', async () => {
    const groups = await optionsOf(benedict);
    const [side] = groups;
    for (const { availability } of side!.options) availability!.isdisabled = true;
    const form = service().productForm(() => productOf(benedict), groups);
    expect(form.isSoldOut).toBe(true);
  });

  it('hidden groups keep their default options', async () => {
    await service().addToBag(await formOf(grainBowl));
    expect(inBag()).toEqual(['1 Power Grain Bowl, Warm Bowl, Herb']);

    const [line] = bag();
    line!.choices = [];
    expect(chosen(await formOf(grainBowl, line))).toEqual(['Warm Bowl']);
  });

  describe('adding to the bag', () => {
    it('a product brings its companions, unless they are already in the bag', async () => {
      await service().addToBag(await formOf(stack));
      await service().addToBag(await formOf(stack));
      expect(inBag()).toEqual(['1 Buttermilk Stack', '1 Maple Syrup Cup', '1 Buttermilk Stack']);

      const events = TestBed.inject(StoreHandle).getValue().eventState.addedToBasket;
      expect(events).toMatchObject([{ addMethod: 'pdp', basketProduct: { id: bag()[2]!.id } }]);
    });

    it('removing the last product with a companion removes the companion', async () => {
      await service().addToBag(await formOf(stack));
      await service().addToBag(await formOf(stack));
      await flows.actions.deleteFromBasket(bag()[0]!);
      expect(inBag()).toEqual(['1 Maple Syrup Cup', '1 Buttermilk Stack']);

      flows.loseAnswer(`DELETE /products/${bag()[1]!.id}`);
      await flows.actions.deleteFromBasket(bag()[1]!);
      expect(inBag()).toEqual([]);
    });

    it('a companion that cannot be added shows an error and keeps the product', async () => {
      const companion = productOf(2901);
      companion.id = 99;
      await service().addToBag(await formOf(stack));

      expect(inBag()).toEqual(['1 Buttermilk Stack']);
      expect(overlays.alertFailure).toHaveBeenCalledOnce();
    });

    it('a rejected form without options is retried with the defaults', async () => {
      const product = productOf(eggs);
      vi.spyOn(product, 'canAutoApply').mockReturnValue(true);
      const form = service().productForm(() => product);
      form.quantity.set(2);
      form.recipient.set('Ada');
      await service().addToBag(form, AddToBagContext.CROSS_SELL);
      expect(inBag()).toEqual(['2 Two Egg Breakfast, Over Easy, Home Potatoes']);
      expect(bag()[0]!.recipient).toBe('Ada');

      const chosenByGuest = await formOf(eggs);
      const call = 'POST /olo/baskets/*/products/batch';
      flows.refuse(call, 400, { message: 'Out of eggs' });
      await expect(service().addToBag(chosenByGuest)).rejects.toMatchObject({
        message: 'Out of eggs',
      });
      expect(bag()).toHaveLength(1);
    });
  });

  describe('nutrition', () => {
    const otherIngredientsOf = async (number: number) => {
      const client = TestBed.inject(OloOrderingService);
      return (await client.getOtherIngredients(7001, productOf(number))).na_info;
    };
    const caloriesIn = async (number: number, ...names: string[]) => {
      const form = await formOf(number);
      tap(form, ...names);
      return nutritionOf(form.groups, await otherIngredientsOf(number)).nutrition?.calories;
    };

    it.each([
      {
        of: 'two options that make one meal count half each',
        number: twoOfFour,
        names: ['Benedict', 'Pancakes'],
        is: 721,
      },
      { of: 'one of these options counts fully', number: twoOfFour, names: ['Benedict'], is: 760 },
      { of: 'included ingredients count', number: omelet, names: [], is: 540 },
      { of: 'removed ingredients are subtracted', number: omelet, names: ['Onion'], is: 525 },
      {
        of: 'a substitute replaces the ingredient',
        number: burger,
        names: ['Garden Patty'],
        is: 760,
      },
    ])('$of', async ({ number, names, is }) => {
      expect(await caloriesIn(number, ...names)).toBe(is);
    });

    it('a higher quantity adds calories, and sharing a meal halves them', async () => {
      const filled = await formOf(scramble);
      const without = await caloriesIn(scramble);
      filled.setQuantity(option(filled, 'Ham'), 2);
      const { nutrition } = nutritionOf(filled.groups, await otherIngredientsOf(scramble));
      expect(nutrition?.calories).toBe(without! + 120);

      const plate = await formOf(twoOfFour);
      tap(plate, 'Benedict');
      const listed = ['Benedict', 'Omelet'].map((name) => caloriesOf(option(plate, name)));
      expect(listed).toEqual([760, 270]);
    });

    it('choosing a nested option adds its calories and allergens', async () => {
      const form = await formOf(club);
      tap(form, 'Toast', 'Multigrain');

      expect(caloriesOf(option(form, 'Toast'))).toBe(190);
      expect(nutritionOf(form.groups, await otherIngredientsOf(club))).toMatchObject({
        allergen_sesame: true,
        allergen_milk: false,
      });
    });

    it('removing the only ingredient that can be left out keeps the option', async () => {
      const groups = await optionsOf(club);
      const toast = groups.flatMap(({ options }) => options).find(({ name }) => name === 'Toast')!;
      const bread = toast.modifiers[0]!.options.find(({ name }) => name === 'Multigrain')!;
      const butter = { nutrition: { calories: 40 }, allergen_milk: true, allergen_wheat: false };
      const comesWith = new OptionGroup({
        id: 1,
        metadata: [{ key: 'inverted', value: 'true' }],
        options: [new Option({ id: 2, name: 'No Butter', cost: 0, cuvel: butter })],
      });
      bread.modifiers.push(comesWith);
      const form = service().productForm(() => productOf(club), groups);
      tap(form, 'Toast', 'Multigrain', 'No Butter');

      expect(calcCaloriesForOption(option(form, 'Toast'))).toBe(150);
      expect(nutritionOf(form.groups, [])).toMatchObject({ allergen_wheat: true });
    });

    it.each([
      { gone: 'the other ingredients', of: () => undefined, calories: undefined },
      { gone: 'all ingredients', of: () => [], calories: 190 },
      { gone: 'one ingredient', of: () => [{}], calories: 190 },
      { gone: 'a chosen option', of: otherIngredientsOf, unknownOption: 'Toast', calories: 800 },
    ])(
      'without data for $gone, there are $calories calories and no allergen is ruled out',
      async ({ of, unknownOption, calories }) => {
        const form = await formOf(club);
        tap(form, 'Toast', 'Multigrain');
        if (unknownOption) option(form, unknownOption).record.cuvel = null;
        const { nutrition, ...allergens } = nutritionOf(form.groups, await of(club));

        expect(nutrition?.calories).toBe(calories);
        expect(allergens.allergen_sesame).toBe(true);
        expect(Object.values(allergens)).not.toContain(false);
      },
    );
  });

  it('toggling any option of any product gives a line that the platform accepts', async () => {
    const tapped = new Set<number>();
    const refusals: string[] = [];
    const add = async (form: ProductForm) => {
      complete(form);
      await service()
        .addToBag(form)
        .catch((failure) => refusals.push(readFailure(failure).message));
    };

    const products = flows.state.selectedMenu!.categories.flatMap(({ products }) => products);
    for (const { chainproductid } of products) {
      await add(await formOf(chainproductid));
      const form = await formOf(chainproductid);
      for (const option of allOptions(form)) {
        form.toggle(option);
        if (!tapped.has(option.id)) await add(form);
        tapped.add(option.id);
      }
    }
    expect(products.length).toBeGreaterThan(30);
    const otherReasons = /not available at this time|a bag can hold/;
    expect(refusals.filter((refusal) => !otherReasons.test(refusal))).toEqual([]);
  });
});

function allOptions({ groups }: { groups: readonly GroupNode[] }): OptionNode[] {
  return groups.flatMap(({ options }) =>
    options.flatMap((option) => [option, ...allOptions(option)]),
  );
}

/** Completes the form by choosing the first available option of each incomplete group. */
function complete(form: ProductForm): void {
  for (let [group] = form.incompleteGroups(); group; [group] = form.incompleteGroups()) {
    const free = group.options.find((option) => !option.selected() && !option.disabled());
    if (!free) throw new Error(`${form.product().name}: nothing to choose in "${group.name}"`);
    form.toggle(free);
  }
}
