import { computed, Signal } from '@angular/core';
import { CostAndCalories } from '../../core/menu/category-product';
import { findMetadataValue, hasEntry } from '../../core/menu/metadata-entry';
import type { Option, OptionGroup } from '../../core/menu/option-group';
import { formatPriceChange } from '../../core/money/money';
import { translate } from '../../core/texts/translate';
import {
  changeCount,
  ChoiceRules,
  Counts,
  isSatisfied,
  mostChoices,
  Obstacle,
  rulesOf,
  sum,
} from './choice-rules';

/** How often each option is chosen; one that is missing is not. */
export type Choices = ReadonlyMap<OptionNode, number>;

/** A group of options in a product form: what it asks, and how far it is answered. */
export class GroupNode {
  readonly id: number;
  readonly name: string;
  /** Names the widget that shows the group; others are lists. */
  readonly modifierUi: string | null;
  readonly isHidden: boolean;
  /** Its options are in the product until the guest chooses them, which takes them out. */
  readonly isInverted: boolean;
  /** Its options are counted in halves: two of them make a whole one. */
  readonly isHalved: boolean;
  readonly rules: ChoiceRules;
  readonly isRequired: boolean;
  /** Whether a guest may take more than one of an option. */
  readonly hasQuantities: boolean;
  readonly options: readonly OptionNode[];
  /** It has to be answered, and too little is left to answer it with. */
  readonly isSoldOut: boolean;

  readonly counts = computed(() => this.options.map((option) => option.quantity()));
  readonly chosen = computed(() => this.options.filter((option) => option.selected()));
  /** Whether it can go into the bag like this, but for the groups below its options. */
  readonly isValid = computed(() => isSatisfied(this.rules, this.counts()));
  /** Itself and the groups below chosen options, as far as they lack something. */
  readonly incompleteGroups: Signal<GroupNode[]> = computed(() => [
    ...(this.isValid() ? [] : [this]),
    ...this.chosenGroups().flatMap((group) => group.incompleteGroups()),
  ]);
  private readonly chosenGroups = computed(() => this.chosen().flatMap(({ groups }) => groups));

  /** "Bacon(+$2.50), Crispy" */
  readonly subText: Signal<string> = computed(() => constructSubText(this.chosen()));

  /** Of what is chosen in it and below. */
  readonly costAndCalories: Signal<CostAndCalories> = computed(() =>
    addUp([
      ...this.chosen().map(({ record, quantity }) => {
        const calories = this.isHalved ? quantity() / 2 : quantity();
        return {
          cost: record.cost * quantity(),
          baseCalories: record.basecalories * calories,
          maxCalories: (record.maxcalories || record.basecalories) * calories,
        };
      }),
      ...this.chosenGroups().map((group) => group.costAndCalories()),
    ]),
  );

  constructor(
    readonly record: OptionGroup,
    choices: Signal<Choices>,
    /** The option below which it stands. */
    readonly owner?: OptionNode,
  ) {
    const { metadata } = record;
    this.id = record.id;
    this.name = findMetadataValue('cuvel_modifier_name', metadata) || record.description;
    this.modifierUi = findMetadataValue('modifier_ui', metadata);
    this.isHidden = record.isHidden() || metadata.some(({ value }) => value === 'super-hidden');
    this.isInverted = hasEntry(metadata, 'inverted', 'true');
    this.isHalved = hasEntry(metadata, 'sides', 'half-whole');
    this.rules = rulesOf(record);
    this.isRequired = this.rules.isRequired;
    this.hasQuantities = this.rules.hasQuantities && !this.isHalved;
    this.options = record.options.map((option) => new OptionNode(option, this, choices));
    const offered = this.options.filter(({ isAvailable }) => isAvailable).length;
    this.isSoldOut = this.isRequired && offered < Math.max(1, this.rules.selects.least);
  }

  /** The group's own explanation, or "Choose up to 3". */
  howManyCanBeSelectedLabel(ignoreExplanation = false): string {
    const { explanationtext } = this.record;
    if (explanationtext && !ignoreExplanation) return explanationtext;
    if (this.isHalved) return translate('Common.Labels.select_side_or_half_and_half');
    const most = mostChoices(this.rules, this.options.length);
    const isExact = this.isRequired && (most < 2 || most === this.rules.selects.least);
    const verb = isExact ? 'Common.Labels.Choose' : 'Common.Labels.choose_up_to';
    return `${translate(verb)} ${most}`;
  }

  /** "2 of 3 Selected" */
  howManyAreSelectedLabel(): string {
    return translate('Common.Labels.Product.chosen', {
      count: sum(this.counts()),
      total: mostChoices(this.rules, this.options.length),
    });
  }
}

/** One option in a product form. */
export class OptionNode {
  readonly id: number;
  readonly name: string;
  readonly modifierUi: string | null;
  readonly isAvailable: boolean;
  /** What it asks in turn once it is chosen. */
  readonly groups: readonly GroupNode[];

  readonly quantity: Signal<number> = computed(() => this.choices().get(this) ?? 0);
  readonly selected = computed(() => this.quantity() > 0);
  /** What is chosen below it: "Bagel, Sesame" */
  readonly subText: Signal<string> = computed(() =>
    this.groups
      .map((group) => !group.isHidden && group.subText())
      .filter(Boolean)
      .join(', '),
  );
  /** Whether the product has it, which in an inverted group is the opposite of being selected. */
  readonly isIncluded: Signal<boolean> = computed(
    () =>
      this.selected() !== this.group.isInverted ||
      (this.group.isInverted &&
        this.groups.some(({ options, chosen }) => options.length < 2 && chosen().length)),
  );

  /** Why a tap would do nothing, in words. */
  readonly refusal: Signal<string | undefined> = computed(() => {
    if (this.isAvailable) {
      const obstacle = this.obstacleTo(this.selected() ? 0 : 1);
      return obstacle && this.wordsFor(obstacle);
    }
    return this.selected() ? undefined : translate('Common.Labels.Product.item_unavailable');
  });
  /** It cannot be chosen now. An option that has to stay is not disabled. */
  readonly disabled = computed(() => !this.selected() && !!this.refusal());
  /** How often it is taken, or would be with a tap: some are taken as a whole of two halves. */
  readonly count = computed(() => {
    const tapped = this.changedTo(1);
    const quantity = typeof tapped === 'string' ? 1 : tapped[this.group.options.indexOf(this)]!;
    return this.quantity() || quantity;
  });
  /** What it adds to the price of the dish, or would add once chosen. */
  readonly price = computed(() => this.record.cost * this.count());
  /** Whether the guest may have one more. */
  readonly canIncrease = computed(() => this.isAvailable && !this.obstacleTo(this.quantity() + 1));

  constructor(
    readonly record: Option,
    readonly group: GroupNode,
    private readonly choices: Signal<Choices>,
  ) {
    this.id = record.id;
    this.name = findMetadataValue('cuvel_option_name', record.metadata) || record.name;
    this.modifierUi = findMetadataValue('modifier_ui', record.metadata);
    this.groups = record.modifiers.map((nested) => new GroupNode(nested, choices, this));
    this.isAvailable =
      !record.availability?.isdisabled && !this.groups.some(({ isSoldOut }) => isSoldOut);
  }

  /** The trimmed value of a metadata entry. */
  findMetadataValue(key: string): string | null {
    return findMetadataValue(key, this.record.metadata);
  }

  private obstacleTo(quantity: number): Obstacle | undefined {
    const changed = this.changedTo(quantity);
    return typeof changed === 'string' ? changed : undefined;
  }

  private changedTo(quantity: number): Counts | Obstacle {
    const { rules, counts, options } = this.group;
    return changeCount(rules, counts(), options.indexOf(this), quantity);
  }

  private wordsFor(obstacle: Obstacle): string {
    return obstacle === 'needed'
      ? translate('Common.Labels.Product.this_selection_is_required')
      : this.group.howManyCanBeSelectedLabel(true);
  }
}

/** Names with what they add to the price, each followed by what is chosen below it. */
export function constructSubText(options: readonly OptionNode[]): string {
  return options.map(nameWithChoices).join(', ');
}

function nameWithChoices({ name, record, price, group, subText }: OptionNode): string {
  const added = price() ? `(${formatPriceChange(price())})` : '';
  // On its card stands what the product has; chosen is to go without: "No Onion".
  return [(group.isInverted ? record.name : name) + added, subText()].filter(Boolean).join(', ');
}

export function addUp(parts: CostAndCalories[]): CostAndCalories {
  const total = new CostAndCalories();
  for (const { cost, baseCalories, maxCalories } of parts) {
    total.cost += cost;
    total.baseCalories += baseCalories;
    total.maxCalories += maxCalories;
  }
  return total;
}
