/*
 * Times how long the core takes to turn menu data into `Menu` and `OptionGroup` objects. The data
 * is made up once, when the module loads, and kept as JSON text. Each round parses that text in
 * the untimed step of `measure`, so parsing doesn't count and no round gets objects that an
 * earlier one has changed.
 */
import { Menu } from '../src/core/menu/menu';
import { OptionGroup } from '../src/core/menu/option-group';
import { measure } from './measure';

/**
 * `build` gets an index that starts at 0, which is why most callers add 1 to make an id.
 */
const list = <T>(length: number, build: (index: number) => T) =>
  Array.from({ length }, (_, i) => build(i));

/**
 * Gets the bare index from `list`, so the options of every group have the same ids, 0 to 4.
 */
const option = (id: number) => ({
  id,
  chainoptionid: id,
  optiongroup_id: 1,
  name: `Option ${id}`,
  description: '',
  cost: 0.75,
  basecalories: '110',
  maxcalories: null,
  isdefault: false,
  children: false,
  availability: { isdisabled: false },
  metadata: [],
  images: [{ groupname: 'mobileweb-modifier-choice', filename: 'option.webp' }],
  modifiers: [],
});

const optionGroup = (id: number) => ({
  id,
  product_id: 1,
  parentchoiceid: null,
  description: 'Choose Your Side',
  explanationtext: '',
  mandatory: true,
  minselects: '1',
  maxselects: '1',
  supportschoicequantities: false,
  hidechoicecost: false,
  metadata: [{ key: 'modifier_ui', value: 'grid' }],
  options: list(5, option),
});

/**
 * Some numbers are text, such as `basecalories`, and others are real numbers, such as `cost`.
 */
const product = (id: number) => ({
  id,
  chainproductid: id,
  category_id: 1,
  name: `Market Omelet ${id}`,
  description: 'Three eggs, folded over what the market had today.',
  cost: 11.5,
  basecalories: '540',
  maxcalories: null,
  minimumquantity: '1',
  maximumquantity: '10',
  maximumbasketquantity: '0',
  images: [{ groupname: 'marketplace-product', filename: '1202.webp' }],
  metadata: [{ key: 'availability', value: '[{"day":"weekdays","endTime":"11:00"}]' }],
  availability: { always: true, now: true, isdisabled: false, times: [] },
  unavailablehandoffmodes: [],
  menuitemlabels: [],
});

/**
 * Ids run through all categories without repeating: the last product has 14 * 20 + 19 + 1 = 300.
 */
const menu = JSON.stringify({
  id: 7001,
  restaurant: { id: 7001, name: 'Market Street', utcoffset: -5 },
  categories: list(15, (category) => ({
    id: category + 1,
    name: `Category ${category}`,
    products: list(20, (index) => product(category * 20 + index + 1)),
  })),
});
/**
 * 6000 groups with 5 options each, so 30000 options in a round. They aren't linked to the menu's
 * products: all have `product_id` 1.
 */
const groups = JSON.stringify(list(300 * 20, (id) => optionGroup(id + 1)));

// The parameters `menu` and `groups` are the parsed objects and hide the texts of the same name.
measure(
  'build a menu of 300 products, with 20 option groups for each',
  50,
  () => [JSON.parse(menu), JSON.parse(groups)],
  ([menu, groups]) => [new Menu(menu), groups.map((group: object) => new OptionGroup(group))],
);
// The same menu without groups, so the difference between the two results is the cost of the
// groups.
measure(
  'build a menu of 300 products',
  50,
  () => JSON.parse(menu),
  (menu) => new Menu(menu),
);
