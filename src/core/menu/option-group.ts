import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf, unset } from '../record/base-model';
import { imageOf, MenuImage } from './menu-image';
import { buildMetadata, hasEntry, MetadataEntry } from './metadata-entry';
import type { NutritionRecord } from './nutrition';

/** A group of options for a product, with the rules for choosing. */
export class OptionGroup extends BaseModel {
  id: number = unset;
  product_id: number | null = null;
  /** The increment of an option's quantity. */
  choicequantityincrement = 0;
  description = '';
  mandatory: boolean = unset;
  /** Limits for the sum of all quantities. */
  maxaggregatequantity = 0;
  minaggregatequantity = 0;
  /** Limits for one option's quantity. */
  maxchoicequantity = 0;
  minchoicequantity = 0;
  /** Limits for the number of selected options. */
  maxselects = 0;
  minselects = 0;
  metadata: MetadataEntry[] = [];
  /** The option that contains this group. */
  parentchoiceid: number | null = null;
  supportschoicequantities = 0;
  created_at: string | null = null;
  updated_at: string | null = null;
  parent_option_id: number | null = null;
  options: Option[] = [];
  explanationtext: string | null = null;
  hidechoicecost = 0;

  constructor(data: DataOf<OptionGroup>) {
    super();
    this.initialize(data, { options: Option });
    for (const limit of limits) this[limit] = Number(data[limit]);
    if (this.description) this.description = this.description.replace(':', '');
    buildMetadata(this);
  }

  isHidden(): boolean {
    return hasEntry(this.metadata, 'display', 'hidden') || /hidden/i.test(this.description);
  }
}

const limits = [
  'minchoicequantity',
  'maxchoicequantity',
  'minaggregatequantity',
  'maxaggregatequantity',
  'supportschoicequantities',
  'minselects',
  'maxselects',
  'choicequantityincrement',
  'hidechoicecost',
] as const;

/** An option in a group. It can contain groups of its own. */
export class Option extends BaseModel {
  id: number = unset;
  optiongroup_id: number = unset;
  children: boolean = unset;
  cost: number = unset;
  displayid: string | null = null;
  isdefault: boolean = unset;
  metadata: MetadataEntry[] = [];
  name = '';
  created_at: string | null = null;
  updated_at: string | null = null;
  basecalories = 0;
  maxcalories = 0;
  modifiers: OptionGroup[] = [];
  images: MenuImage[] = [];
  imagefilename: string | null = null;
  mobileimagefilename: string | null = null;
  declare chainoptionid?: number;
  declare description?: string | null;
  declare availability?: { isdisabled?: boolean } | null;
  declare cuvel?: NutritionRecord | null;

  constructor(data?: DataOf<Option>) {
    super();
    this.initialize(data, { modifiers: OptionGroup });
    this.basecalories = Number(this.basecalories) || 0;
    this.maxcalories = Number(this.maxcalories) || 0;
    if (this.description) this.description = this.description.replace(':', '');
    buildMetadata(this);
    this.moveHiddenCost();
    if (Array.isArray(data?.images)) {
      const { modifierImageId, modifierMobileImageId } = libraryEnvironment;
      this.imagefilename = imageOf(this.images, modifierImageId);
      this.mobileimagefilename = imageOf(this.images, modifierMobileImageId) ?? this.imagefilename;
    }
  }

  /**
   * Moves the price to this option if the platform set it on the first option of a hidden group.
   */
  private moveHiddenCost(): void {
    for (const group of this.modifiers) {
      const [first] = group.isHidden() ? group.options : [];
      if (Number(this.cost) || !first) continue;
      this.cost = first.cost;
      first.cost = 0;
    }
  }
}
