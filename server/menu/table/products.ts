/*
 * Holds the menu's products as plain data, keyed by category number, with two further lists that
 * name products by number for suggestions. Look products up by their own number and never work out
 * the category from it: the cold drinks 1811 to 1814 sit under 25, the hot drinks 1821 to 1823
 * under 26, and there is no key 18. Other entries refer to the same numbers, as when the metadata
 * of 1101 adds one 2901, so a renumbering must reach those too. Rows with plain `batter` share one
 * array, so changing it in place changes them all; rows that add an allergen spread it into a new
 * array.
 */
import { batter, type ProductRow } from './rows.ts';

/** The products of each category, by the category's number. */
export const products: Record<number, ProductRow[]> = {
  // Griddle
  11: [
    {
      number: 1101,
      name: 'Buttermilk Stack',
      description: 'Three tall pancakes off the griddle, with whipped butter and warm maple syrup.',
      cost: 9.5,
      calories: 680,
      allergens: batter,
      groups: [3030],
      metadata: { featured: 'true', 'product-add': [{ chainproductid: 2901, quantity: 1 }] },
    },
    {
      number: 1102,
      name: 'Two-Flavor Pancakes',
      description: 'One stack, two batters, and a swirl for each half.',
      cost: 11.25,
      calories: 720,
      allergens: batter,
      groups: [3050, 3051],
    },
    {
      number: 1103,
      name: 'French Toast',
      description: 'Thick brioche in vanilla custard, golden at the edges.',
      cost: 10.5,
      calories: 640,
      allergens: batter,
      groups: [3030],
      metadata: {
        lifestyles: 'vegetarian',
        availability: [{ day: 'weekdays', startTime: 'open', endTime: '11:00' }],
      },
    },
    {
      number: 1104,
      name: 'Belgian Waffle',
      description: 'Crisp outside, light inside, with a dusting of sugar.',
      cost: 9.75,
      calories: 590,
      allergens: batter,
      groups: [3040],
    },
    {
      number: 1105,
      name: 'Cinnamon Roll Skillet',
      description: 'Baked in its pan and glazed at the pass. Weekends only.',
      cost: 12,
      calories: 910,
      allergens: batter,
      metadata: {
        availability: [
          { day: 'weekends', startTime: 'open', endTime: 'close', storeIds: ['101', '102'] },
        ],
      },
    },
    {
      number: 1106,
      name: 'Short Stack',
      description: 'Two buttermilk pancakes for a smaller hunger.',
      cost: 6.5,
      calories: 410,
      allergens: batter,
      metadata: { spotlight: 'quickadd', 'auto-add': 'true' },
    },
  ],

  // Eggs & Omelets
  12: [
    {
      number: 1201,
      name: 'Two Egg Breakfast',
      description: 'Two eggs your way, with a side of your choice.',
      cost: 10.95,
      calories: 520,
      allergens: ['milk'],
      groups: [3001, 3010],
    },
    {
      number: 1202,
      name: 'Market Omelet',
      description: 'Three eggs folded over onion, mushrooms and peppers from the market.',
      cost: 11.5,
      calories: 540,
      allergens: ['egg', 'milk'],
      groups: [3020, 3030],
      nutrition: { protein: 31, fat: 38, carb: 12 },
      metadata: {
        featured: 'true',
        description: 'Three eggs, market vegetables',
        'ordering-tag': 'omelette, vegetables, brunch',
        'product-tags': 'Eggs, Market',
        'nutritional-data': [{ key: 'protein', value: '31 g' }],
        'flavor-preference-data': [{ key: 'savory', value: 'true' }],
        'allergen-data': [{ key: 'egg', value: 'true' }],
        'pdp-layout': 'product_image_right',
        'pdp-form': 'default',
        'is-specials': 'true',
        display: 'featured',
      },
    },
    {
      number: 1203,
      name: 'Count-Your-Own Scramble',
      description: 'Soft scrambled eggs with as much of each filling as you like.',
      cost: 12.25,
      calories: 480,
      allergens: ['egg'],
      groups: [3061],
    },
    {
      number: 1204,
      name: 'Egg White Frittata',
      description: 'Baked egg whites with herbs and tomato, and a small salad.',
      cost: 11.75,
      calories: 310,
      allergens: ['egg'],
      groups: [3071],
      metadata: {
        lifestyles: 'gluten-friendly',
        'nutritional-icon-1': 'gluten-free',
        // Invalid JSON on purpose. The app has to handle it.
        'nutritional-data': '[{"key": "protein", ',
      },
    },
    {
      number: 1205,
      name: 'Garden Greens Omelet',
      description: 'Three eggs and a generous handful of greens.',
      cost: 11,
      calories: 390,
      maxCalories: 430,
      allergens: ['egg'],
      groups: [3052],
    },
    {
      number: 1206,
      name: 'Steak & Eggs',
      description: 'Grilled sirloin beside two eggs. It does not travel to the curb.',
      cost: 17.5,
      calories: 980,
      groups: [3001, 3096, 3097],
      notFor: ['curbside'],
      maximumInBasket: 2,
      labels: [{ code: 'NYCHighSodium', name: 'High sodium' }],
    },
  ],

  // Benedicts
  13: [
    {
      number: 1301,
      name: 'Classic Benedict',
      description: 'Poached eggs and ham on a toasted muffin, under lemon hollandaise.',
      cost: 13.5,
      calories: 760,
      allergens: batter,
      groups: [3010, 3070],
    },
    {
      number: 1302,
      name: 'Smoked Trout Benedict',
      description: 'River trout smoked over apple wood, poached eggs, dill hollandaise.',
      cost: 15.25,
      costAt: { '106': 16.25 },
      onlyAt: ['101', '106'],
      calories: 700,
      allergens: [...batter, 'fish'],
      groups: [3010],
    },
    {
      number: 1303,
      name: 'Garden Benedict',
      description: 'Roasted tomato and spinach in place of the ham.',
      cost: 12.75,
      calories: 610,
      allergens: batter,
      groups: [3010],
      // The menu shows this product only while its lifestyle filter is on.
      metadata: {
        lifestyles: 'vegetarian',
        'nutritional-icon-1': 'vegetarian',
        hide_in_menu: 'true',
      },
    },
    {
      number: 1304,
      name: 'Half & Half Plate',
      description: 'Two half portions on one plate. Pick your pair.',
      cost: 14,
      calories: 0,
      groups: [3060],
      // All food on this plate comes from its options.
      ingredients: [],
    },
  ],

  // Bowls & Toasts
  14: [
    {
      number: 1401,
      name: 'Toast',
      description: 'Two slices of country bread.',
      cost: 3.5,
      calories: 180,
      allergens: ['wheat', 'gluten'],
      groups: [3094, 3095],
      metadata: { spotlight: 'quickadd' },
    },
    {
      number: 1402,
      name: 'Avocado Toast',
      description: 'Crushed avocado with lemon on toasted multigrain.',
      cost: 9.95,
      calories: 430,
      allergens: ['wheat', 'gluten', 'sesame'],
      groups: [3092],
      metadata: { lifestyles: 'vegan', 'nutritional-icon-1': 'vegan' },
    },
    {
      number: 1403,
      name: 'Power Grain Bowl',
      description: 'Warm farro and quinoa, roasted squash, kale and seeds.',
      cost: 11.5,
      calories: 560,
      allergens: ['wheat', 'gluten', 'sesame'],
      groups: [3080, 3071],
      metadata: { lifestyles: 'vegan', 'nutritional-icon-1': 'vegan' },
    },
    {
      number: 1404,
      name: 'Overnight Oats',
      description: 'Oats soaked in almond milk, with fruit on top.',
      cost: 6.75,
      calories: 340,
      allergens: ['treenuts'],
      groups: [3091],
      metadata: { spotlight: 'oneoption' },
    },
    {
      number: 1405,
      name: 'Yogurt Parfait',
      description: 'Yogurt, granola and berries in layers.',
      cost: 7.25,
      calories: 320,
      allergens: ['milk', 'treenuts'],
      disabled: true,
    },
  ],

  // Lunch
  15: [
    {
      number: 1501,
      name: 'Turkey Club',
      description: 'Roast turkey, bacon, lettuce and tomato between three slices of toast.',
      cost: 12.95,
      calories: 820,
      allergens: ['egg', 'wheat', 'gluten'],
      groups: [3010, 3081],
    },
    {
      number: 1502,
      name: 'Grilled Cheese & Soup',
      description: 'Sharp cheddar melted on sourdough, with a cup of soup if you like.',
      cost: 11.25,
      calories: 740,
      allergens: ['milk', 'wheat', 'gluten'],
      groups: [3070],
    },
    {
      number: 1503,
      name: 'Smash Burger',
      description: 'Crisp-edged patty, house sauce, soft bun.',
      cost: 13.75,
      calories: 890,
      groups: [3093, 3010],
      // Options that replace the patty refer to its position in this list.
      ingredients: [
        { name: 'Bun', calories: 210, allergens: ['wheat', 'gluten'], diet: ['vegetarian'] },
        { name: 'Beef Patty', calories: 380 },
        { name: 'House Sauce', calories: 90, allergens: ['egg'], diet: ['vegetarian'] },
      ],
    },
    {
      number: 1504,
      name: 'Chopped Salad',
      description: 'Crunchy greens, chickpeas, cucumber and feta, chopped small.',
      cost: 12.5,
      calories: 380,
      allergens: ['milk'],
      groups: [3071],
      metadata: { lifestyles: 'gluten-friendly', 'nutritional-icon-1': 'gluten-free' },
    },
    {
      number: 1505,
      name: 'Quiche of the Day',
      description: 'Ask the board. Baked each weekday morning.',
      cost: 10.25,
      calories: 510,
      maxCalories: 640,
      allergens: batter,
      times: [{ from: { day: 'Monday', time: '11:00' }, to: { day: 'Friday', time: '14:00' } }],
    },
  ],

  // Shareables
  16: [
    {
      number: 1601,
      name: 'Biscuit Basket',
      description: 'Six warm biscuits with honey butter.',
      cost: 7.5,
      calories: 620,
      allergens: ['milk', 'wheat', 'gluten'],
      metadata: { spotlight: 'quickadd' },
      picture: false,
    },
    {
      number: 1602,
      name: 'Doughnut Holes',
      description: 'A dozen, rolled in cinnamon sugar.',
      cost: 6.25,
      calories: 450,
      allergens: batter,
      maximum: 3,
      metadata: { spotlight: 'quickadd' },
    },
  ],

  // Sides
  17: [
    {
      number: 1701,
      name: 'Bacon',
      description: 'Four thick slices.',
      cost: 4.5,
      calories: 160,
      metadata: { spotlight: 'quickadd' },
    },
    {
      number: 1702,
      name: 'Fruit Cup',
      description: 'Melon, grapes and berries.',
      cost: 4.25,
      calories: 90,
      maxCalories: 120,
      notFor: ['dispatch'],
      // Filter names are lowercase, so this one matches no filter.
      metadata: { spotlight: 'quickadd', lifestyles: 'Vegan' },
    },
    {
      number: 1703,
      name: 'Sausage Links',
      description: 'Three links with sage.',
      cost: 4.5,
      calories: 240,
      metadata: { spotlight: 'quickadd' },
    },
    {
      number: 1704,
      name: 'Loaded Potatoes',
      description: 'Home potatoes under melted cheddar and scallions.',
      cost: 5.75,
      calories: 380,
      allergens: ['milk'],
      groups: [3030],
    },
  ],

  // Kids
  19: [
    {
      number: 1901,
      name: 'Silver Dollar Pancakes',
      description: 'Eight small pancakes for small hands.',
      cost: 6.25,
      calories: 360,
      allergens: batter,
      groups: [3030],
    },
  ],

  // Harvest Specials
  20: [
    {
      number: 2001,
      name: 'Pumpkin Griddle Cakes',
      description: 'Pumpkin batter with warm spices, toasted pecans and maple butter.',
      cost: 11.95,
      calories: 730,
      allergens: [...batter, 'treenuts'],
      groups: [3030],
    },
    {
      number: 2002,
      name: 'Maple Squash Hash',
      description:
        'Butternut squash roasted slowly in maple until its edges turn dark and sweet, tossed with crisp potatoes, red onion, kale and sage, and finished with two eggs cooked the way you like them. We make it from the first cold morning until the last squash of the season has left the barn, so come early in the year and come hungry.',
      cost: 12.95,
      calories: 610,
      groups: [3001],
    },
    {
      number: 2003,
      name: 'Spiced Pear Cooler',
      description: 'Pear juice, ginger and clove over ice.',
      cost: 5.5,
      calories: 140,
      metadata: { spotlight: 'quickadd' },
    },
  ],

  // Shop
  21: [
    {
      number: 2101,
      name: 'The Brunch Cookbook',
      description: 'Eighty recipes from our kitchens, bound in cloth.',
      cost: 24,
      calories: 0,
      metadata: { spotlight: 'quickadd' },
    },
  ],

  // Catering
  22: [
    {
      number: 2201,
      name: 'Brunch for Ten',
      description: 'Pancakes, scrambled eggs, bacon, fruit and coffee for the whole table.',
      cost: 119,
      calories: 6800,
      allergens: batter,
      metadata: {
        'product-type': 'exclusive',
        'exclusive-description': 'This meal is made for your party alone and is ordered by itself.',
        'exclusive-order-time-info': 'Please order a day ahead.',
      },
    },
  ],

  // Give Back
  23: [
    {
      number: 2301,
      name: 'Meals for Neighbors',
      description: 'One dollar gives a warm breakfast to a neighbor.',
      cost: 1,
      calories: 0,
    },
  ],

  // Would You Like Cutlery?
  24: [
    {
      number: 2401,
      name: 'Utensils & Napkins',
      description: 'Compostable cutlery and napkins for everybody.',
      cost: 0,
      calories: 0,
    },
  ],

  // Cold Drinks
  25: [
    {
      number: 1811,
      name: 'Orange Juice',
      description: 'Squeezed this morning.',
      cost: 4.5,
      calories: 160,
      metadata: { spotlight: 'quickadd' },
    },
    {
      number: 1812,
      name: 'Cold Brew',
      description: 'Steeped for eighteen hours.',
      cost: 4.25,
      calories: 10,
      metadata: { spotlight: 'quickadd' },
    },
    {
      number: 1813,
      name: 'Berry Lemonade',
      description: 'Lemonade with crushed summer berries.',
      cost: 4.75,
      calories: null,
      metadata: { spotlight: 'quickadd' },
    },
    {
      number: 1814,
      name: 'Sparkling Water',
      description: 'Cold, with a slice of lemon.',
      cost: 3.25,
      calories: 0,
      metadata: { spotlight: 'quickadd' },
    },
  ],

  // Hot Drinks
  26: [
    {
      number: 1821,
      name: 'House Coffee',
      description: 'Our own medium roast.',
      cost: 3.25,
      calories: 5,
      metadata: { spotlight: 'quickadd' },
    },
    {
      number: 1822,
      name: 'Latte',
      description: 'A double shot under steamed milk.',
      cost: 5.25,
      calories: 170,
      groups: [3090],
      metadata: { spotlight: 'oneoption' },
    },
    {
      number: 1823,
      name: 'Hot Chocolate',
      description: 'Dark chocolate melted in warm milk.',
      cost: 4.5,
      calories: 290,
      allergens: ['milk'],
      metadata: { spotlight: 'quickadd' },
    },
  ],

  // Kitchen Extras
  29: [
    {
      number: 2901,
      name: 'Maple Syrup Cup',
      description: 'Comes along with the pancakes.',
      cost: 0,
      calories: 0,
    },
  ],
};

/** Products that the bag suggests. It shows three of each group. */
export const upsellGroups = [
  [1811, 1812, 1602, 1701, 2003],
  [1822, 1404],
];

/**
 * Orange Juice and Cold Brew, both from category 25. The same two numbers open the first list of
 * `upsellGroups`, and nothing ties the lists together, so a product that is renumbered or removed
 * must be changed in both. The compiler sees only numbers here and accepts one that no longer
 * matches a product.
 */
export const crossSell = [1811, 1812];
