/*
 * Holds the option groups that products refer to by number, with nested groups inside the options
 * that open them. Menus clones the whole table and links the groups to its products, so products
 * with the same group share its options, and disabling one affects them all. It also indexes a
 * product's options by number at any depth, so a number used twice within a product would hide the
 * earlier option. Group numbers must stay below 10,000 and option numbers below 100,000, because
 * response ids are built from them. Calories of default options count towards those of the
 * product.
 */
import { batter, one, optional, upTo, type OptionGroupRow, type OptionRow } from './rows.ts';

/**
 * Lists vegetarian as well, because nutritionRecord() looks up each diet on its own: with just
 * 'vegan', the option would be sent with vegetarian: false. Many options share this one array, so
 * don't change it in place.
 */
const vegan: OptionRow['diet'] = ['vegan', 'vegetarian'];
/**
 * For food with egg or dairy. It sends vegetarian: true and leaves vegan, paleo and clean false.
 */
const vegetarian: OptionRow['diet'] = ['vegetarian'];

/**
 * Fills in what most egg styles have in common. Fields in more replace the defaults whole and
 * aren't merged: metadata: {} for Basted removes eggset_type, and metadata with another key would
 * have to repeat it. Scrambled changes its calories to 180 and keeps the egg allergen and the
 * diet. Egg Swaps and No Eggs are written out without this function, since its defaults would mark
 * them as containing egg. The number also names the picture, so 50011 shows 50011.webp.
 */
const eggStyle = (number: number, name: string, more: Partial<OptionRow> = {}): OptionRow => ({
  number,
  name,
  calories: 140,
  allergens: ['egg'],
  diet: vegetarian,
  metadata: { eggset_type: 'egg_style' },
  ...more,
});

/**
 * Makes a new group on each call, for use inside an egg style. It takes two option numbers,
 * firstOption and the one after it, so both must be free: finish(3101, 51011) uses 51011 for
 * cheese and 51012 for chives. Over Easy and Scrambled stand in the same group and so belong to
 * the same products. If their finishes had the same numbers, the index of options would keep just
 * the later ones, and disabling cheese would miss the other. Neither option is chosen by default,
 * so a finish adds cost or calories only when the guest picks it.
 */
const finish = (number: number, firstOption: number): OptionGroupRow => ({
  number,
  title: 'Finish',
  rule: optional,
  options: [
    {
      number: firstOption,
      name: 'Cheese',
      cost: 1,
      calories: 110,
      allergens: ['milk'],
      diet: vegetarian,
    },
    { number: firstOption + 1, name: 'Chives', calories: 1, diet: vegan },
  ],
});

/**
 * Option groups that products share. Nested groups are defined inside the option that opens them.
 */
export const optionGroups: OptionGroupRow[] = [
  {
    number: 3001,
    title: 'Choose Your Eggs',
    rule: one,
    metadata: { modifier_ui: 'egg_selector' },
    options: [
      eggStyle(50011, 'Over Easy', { chosen: true, groups: [finish(3101, 51011)] }),
      eggStyle(50012, 'Over Medium'),
      eggStyle(50013, 'Over Well'),
      eggStyle(50014, 'Over Hard'),
      eggStyle(50015, 'Sunny Side Up'),
      eggStyle(50016, 'Basted', { calories: 150, metadata: {} }),
      eggStyle(50017, 'Scrambled', { calories: 180, groups: [finish(3102, 51021)] }),
      eggStyle(50018, 'Scrambled Egg Whites', { calories: 70 }),
      {
        number: 50019,
        name: 'Egg Swaps',
        calories: 0,
        metadata: { modifier_ui: 'sub_eggs' },
        groups: [
          {
            number: 3103,
            title: 'Choose Your Swap',
            rule: one,
            options: [
              {
                number: 51031,
                name: 'Tofu Scramble',
                cost: 1.5,
                calories: 160,
                allergens: ['soy'],
                diet: vegan,
              },
              { number: 51032, name: 'Chickpea Scramble', calories: 190, diet: vegan },
            ],
          },
        ],
      },
      {
        number: 50020,
        name: 'No Eggs',
        cost: -1,
        calories: 0,
        diet: vegan,
        metadata: { modifier_ui: 'no_eggs' },
      },
    ],
  },
  {
    number: 3010,
    title: 'Choose Your Side',
    rule: one,
    metadata: { modifier_ui: 'grid' },
    options: [
      { number: 50101, name: 'Home Potatoes', chosen: true, calories: 210, diet: vegan },
      { number: 50102, name: 'Fruit Cup', cost: 1.5, calories: 90, maxCalories: 120, diet: vegan },
      { number: 50103, name: 'Small Greens', calories: 60, diet: vegan },
      { number: 50104, name: 'Grits', calories: 180, allergens: ['milk'], diet: vegetarian },
      {
        number: 50105,
        name: 'Cottage Cheese',
        cost: -0.5,
        calories: 120,
        allergens: ['milk'],
        diet: vegetarian,
      },
      {
        number: 50106,
        name: 'Toast',
        calories: 0,
        metadata: { modifier_ui: 'sub_option', sub_cal_display: 'true' },
        groups: [
          {
            number: 3111,
            title: 'Choose Your Toast',
            rule: one,
            metadata: { modifier_ui: 'grid' },
            options: [
              {
                number: 51111,
                name: 'Sourdough',
                calories: 180,
                allergens: ['wheat', 'gluten'],
                diet: vegan,
              },
              {
                number: 51112,
                name: 'Multigrain',
                calories: 190,
                allergens: ['wheat', 'gluten', 'sesame'],
                diet: vegan,
              },
              {
                number: 51113,
                name: 'Gluten-Free',
                cost: 1,
                calories: 170,
                diet: vegetarian,
                metadata: { disclaimer: 'Toasted in a shared toaster.' },
              },
              {
                number: 51114,
                name: 'Bagel',
                calories: 0,
                metadata: { modifier_ui: 'sub_option', sub_cal_display: 'true' },
                groups: [
                  {
                    number: 3112,
                    title: 'Choose Your Bagel',
                    rule: one,
                    options: [
                      {
                        number: 51121,
                        name: 'Plain',
                        calories: 270,
                        allergens: ['wheat', 'gluten'],
                        diet: vegan,
                      },
                      {
                        number: 51122,
                        name: 'Sesame',
                        calories: 290,
                        allergens: ['wheat', 'gluten', 'sesame'],
                        diet: vegan,
                      },
                    ],
                  },
                ],
              },
            ],
          },
        ],
      },
    ],
  },
  {
    // An inverted group: everything is included until the guest takes it out.
    number: 3020,
    title: 'Comes With',
    rule: upTo(3),
    metadata: { inverted: 'true' },
    options: [
      {
        number: 50201,
        name: 'No Onion',
        calories: 15,
        diet: vegan,
        metadata: { cuvel_option_name: 'Onion' },
      },
      {
        number: 50202,
        name: 'No Mushrooms',
        calories: 10,
        diet: vegan,
        metadata: { cuvel_option_name: 'Mushrooms' },
      },
      {
        number: 50203,
        name: 'No Regular Peppers',
        calories: 10,
        diet: vegan,
        metadata: { cuvel_option_name: 'Peppers' },
        groups: [
          {
            number: 3121,
            title: 'Peppers',
            rule: upTo(1),
            metadata: { default_option: 'Regular' },
            options: [
              { number: 51211, name: 'Extra Peppers', cost: 0.75, calories: 10, diet: vegan },
            ],
          },
        ],
      },
    ],
  },
  {
    number: 3030,
    title: 'Add a Little More',
    rule: upTo(3),
    options: [
      {
        number: 50301,
        name: 'Bacon',
        cost: 2.5,
        calories: 160,
        metadata: {
          animation_ui: 'bacon.lottie',
          premium: 'true',
          'flavor-preference-data': [{ key: 'smoky', value: 'true' }],
          'nutritional-data': [
            { key: 'protein', value: '12 g' },
            { key: 'fat', value: '12 g' },
          ],
          description: 'Four thick slices, smoked over apple wood.',
        },
      },
      { number: 50302, name: 'Sausage', cost: 2.5, calories: 240 },
      { number: 50303, name: 'Avocado', cost: 2, calories: 120, diet: vegan },
      {
        number: 50304,
        name: 'Cheddar',
        cost: 1,
        calories: 110,
        allergens: ['milk'],
        diet: vegetarian,
      },
      { number: 50305, name: 'Ham', cost: 2, calories: 90, disabled: true },
    ],
  },
  {
    number: 3040,
    title: 'Extras',
    rule: optional,
    metadata: { modifier_ui: 'add_ons' },
    options: [
      {
        number: 50401,
        name: 'Make It Yours',
        calories: 0,
        hasNutrition: false,
        groups: [
          {
            number: 3141,
            title: 'Spreads',
            rule: optional,
            options: [
              {
                number: 51411,
                name: 'Honey Butter',
                cost: 0.75,
                calories: 100,
                allergens: ['milk'],
                diet: vegetarian,
              },
              { number: 51412, name: 'Jam', calories: 50, diet: vegan },
            ],
          },
          {
            number: 3142,
            title: 'Crunch',
            rule: optional,
            options: [
              {
                number: 51421,
                name: 'Granola',
                cost: 1,
                calories: 120,
                allergens: ['treenuts'],
                diet: vegan,
              },
              {
                number: 51422,
                name: 'Seeds',
                cost: 0.75,
                calories: 60,
                allergens: ['sesame'],
                diet: vegan,
              },
            ],
          },
        ],
      },
    ],
  },
  {
    number: 3050,
    title: 'Two Halves',
    rule: { required: true, atLeast: 1, quantities: { total: [2, 2] } },
    metadata: { sides: 'half-whole' },
    options: [
      {
        number: 50501,
        name: 'Buttermilk',
        calories: 0,
        allergens: batter,
        diet: vegetarian,
      },
      {
        number: 50502,
        name: 'Blueberry',
        cost: 0.75,
        calories: 20,
        allergens: batter,
        diet: vegetarian,
      },
      {
        number: 50503,
        name: 'Lemon',
        cost: 0.75,
        calories: 10,
        allergens: batter,
        diet: vegetarian,
      },
    ],
  },
  {
    number: 3051,
    title: 'Swirls',
    rule: { required: false, quantities: { total: [0, 2] } },
    metadata: { sides: 'half-side' },
    options: [
      { number: 50511, name: 'Maple', calories: 50, diet: vegan },
      { number: 50512, name: 'Berry', calories: 40, diet: vegan },
      { number: 50513, name: 'Cocoa', calories: 60, allergens: ['milk'], diet: vegetarian },
    ],
  },
  {
    number: 3052,
    title: 'Share the Greens',
    rule: { required: false, quantities: { total: [0, 4] } },
    metadata: { distribute: 'auto' },
    options: [
      { number: 50521, name: 'Spinach', calories: 5, diet: vegan },
      { number: 50522, name: 'Kale', calories: 8, diet: vegan },
      { number: 50523, name: 'Arugula', calories: 5, diet: vegan },
      { number: 50524, name: 'Herbs', calories: 2, diet: vegan },
    ],
  },
  {
    number: 3060,
    title: 'Pick Two',
    rule: { required: false, atLeast: 2, atMost: 2 },
    metadata: { 'cuvel-modifier-calories': 'keep-1-or-halve-multi-sum' },
    options: [
      {
        number: 50601,
        name: 'Benedict',
        calories: 760,
        allergens: batter,
      },
      { number: 50602, name: 'Omelet', calories: 540, allergens: ['egg'], diet: vegetarian },
      {
        number: 50603,
        name: 'Pancakes',
        calories: 681,
        allergens: batter,
        diet: vegetarian,
      },
      { number: 50604, name: 'Grain Bowl', calories: 560, allergens: ['gluten'], diet: vegan },
    ],
  },
  {
    number: 3061,
    title: 'Count Your Fillings',
    rule: { required: true, atLeast: 1, quantities: { each: [1, 2], total: [1, 4] } },
    options: [
      { number: 50611, name: 'Ham', cost: 0.75, calories: 60 },
      {
        number: 50612,
        name: 'Cheese',
        cost: 0.75,
        calories: 110,
        allergens: ['milk'],
        diet: vegetarian,
      },
      { number: 50613, name: 'Tomato', calories: 10, diet: vegan },
      { number: 50614, name: 'Spinach', calories: 5, diet: vegan },
    ],
  },
  {
    number: 3070,
    title: 'Make It a Combo',
    rule: upTo(1),
    options: [
      {
        number: 50701,
        name: 'Add Soup',
        cost: 3.5,
        calories: 0,
        metadata: { sub_cal_display: 'true' },
        groups: [
          {
            number: 3171,
            title: 'Choose Your Soup',
            rule: one,
            options: [
              { number: 51711, name: 'Tomato', calories: 140, diet: vegan },
              { number: 51712, name: 'Chowder', calories: 260, allergens: ['milk', 'fish'] },
            ],
          },
        ],
      },
    ],
  },
  {
    number: 3071,
    title: 'Dressing',
    explanation: 'Served on the side.',
    rule: one,
    metadata: { cuvel_modifier_name: 'Pick a Dressing' },
    options: [
      { number: 50711, name: 'Herb', chosen: true, calories: 90, diet: vegan },
      { number: 50712, name: 'Citrus', calories: 70, diet: vegan },
      { number: 50714, name: 'Pear', calories: 80, diet: vegan, disabled: true },
      {
        number: 50713,
        name: 'None',
        calories: 0,
        diet: vegan,
        metadata: { cuvel_option_name: 'No Dressing' },
      },
    ],
  },
  {
    number: 3080,
    title: 'Kitchen Prep',
    rule: one,
    metadata: { display: 'hidden' },
    options: [{ number: 50801, name: 'Warm Bowl', chosen: true, calories: 0, diet: vegan }],
  },
  {
    number: 3081,
    title: 'House Rules',
    rule: optional,
    metadata: { layout: 'super-hidden' },
    options: [{ number: 50811, name: 'Club Pick', chosen: true, calories: 0 }],
  },
  {
    number: 3090,
    title: 'Milk',
    rule: one,
    options: [
      { number: 50901, name: 'Whole', calories: 0, allergens: ['milk'], diet: vegetarian },
      { number: 50902, name: 'Oat', cost: 0.8, calories: 10, diet: vegan },
      {
        number: 50903,
        name: 'Almond',
        cost: 0.8,
        calories: 0,
        allergens: ['treenuts'],
        diet: vegan,
      },
      {
        number: 50904,
        name: 'Soy',
        cost: 0.8,
        calories: 10,
        allergens: ['soy'],
        diet: vegan,
        disabled: true,
      },
    ],
  },
  {
    number: 3091,
    title: 'Fruit',
    rule: one,
    options: [
      { number: 50911, name: 'Apple', calories: 50, diet: vegan },
      { number: 50912, name: 'Berries', cost: 0.5, calories: 40, diet: vegan },
    ],
  },
  {
    number: 3092,
    title: 'Toppings',
    rule: upTo(3),
    metadata: { modifier_ui: 'grid' },
    options: [
      { number: 50921, name: 'Radish', calories: 5, diet: vegan },
      {
        number: 50922,
        name: 'Feta',
        cost: 1,
        calories: 80,
        allergens: ['milk'],
        diet: vegetarian,
      },
      {
        number: 50923,
        name: 'Egg',
        cost: 1.75,
        calories: 70,
        allergens: ['egg'],
        diet: vegetarian,
        groups: [
          {
            number: 3192,
            title: 'How Long Does It Boil?',
            rule: one,
            options: [
              {
                number: 51921,
                name: 'Six Minutes',
                calories: 0,
                diet: vegetarian,
                metadata: { 'modifier-image': '{origin}/images/50011.webp' },
              },
              {
                number: 51922,
                name: 'Nine Minutes',
                calories: 0,
                diet: vegetarian,
                metadata: { 'modifier-image': '{origin}/images/50014.webp' },
              },
            ],
          },
        ],
      },
      {
        number: 50924,
        name: 'Chili Crisp',
        calories: 60,
        allergens: ['soy', 'sesame', 'peanut'],
        diet: vegan,
        metadata: {
          disclaimer: 'Hot!',
          'flavor-description': 'Chilies, sesame and peanuts, fried until they crackle.',
          'flavor-preference-data': [{ key: 'spicy', value: 'true' }],
          'allergen-data': [{ name: 'Soy' }, { name: 'Sesame' }, { name: 'Peanut' }],
        },
      },
      { number: 50925, name: 'Seeds', calories: 50, allergens: ['sesame'], diet: vegan },
    ],
  },
  {
    number: 3093,
    title: 'Choose Your Patty',
    rule: one,
    options: [
      // Each of these replaces the burger's second ingredient.
      {
        number: 50931,
        name: 'Beef',
        chosen: true,
        calories: 380,
        metadata: { substitute_option: '1' },
      },
      {
        number: 50932,
        name: 'Garden Patty',
        cost: 1,
        calories: 250,
        allergens: ['soy'],
        diet: vegan,
        metadata: { substitute_option: '1' },
      },
    ],
  },
  {
    number: 3094,
    title: 'Butter & Jam',
    rule: optional,
    options: [
      {
        number: 50941,
        name: 'Butter & Jam',
        cost: 0.75,
        calories: 130,
        allergens: ['milk'],
        diet: vegetarian,
      },
    ],
  },
  {
    number: 3095,
    title: 'Half Avocado',
    rule: optional,
    options: [{ number: 50951, name: 'Half Avocado', cost: 2, calories: 120, diet: vegan }],
  },
  {
    number: 3096,
    title: 'How Do You Like Your Steak?',
    rule: one,
    options: [
      { number: 50961, name: 'Medium Rare', calories: 0 },
      { number: 50962, name: 'Medium', calories: 0 },
      { number: 50963, name: 'Well Done', calories: 0 },
    ],
  },
  {
    number: 3097,
    title: 'Additional Sides',
    rule: upTo(2),
    options: [
      {
        number: 50971,
        name: 'Home Potatoes',
        cost: 3,
        calories: 210,
        diet: vegan,
        metadata: { 'modifier-image': '{origin}/images/50101.webp' },
      },
      {
        number: 50972,
        name: 'Small Greens',
        cost: 3.5,
        calories: 60,
        diet: vegan,
        metadata: { 'modifier-image': '{origin}/images/50103.webp' },
      },
    ],
  },
];
