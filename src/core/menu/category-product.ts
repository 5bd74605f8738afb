import type { Basket } from '../basket/basket';
import { BasketProductRequest } from '../basket/basket-product-request';
import type { HandoffMode } from '../basket/handoff-mode';
import { libraryEnvironment } from '../config/environment';
import { LoggerService } from '../logger/logger.service';
import { BaseModel, DataOf, unset } from '../record/base-model';
import { AvailabilitySchedule, schedulesIn } from './availability-schedule';
import type { Category } from './category';
import { imageOf, MenuImage } from './menu-image';
import { buildMetadata, findMetadataValue, hasEntry, MetadataEntry } from './metadata-entry';
import type { NutritionAmounts } from './nutrition';
import type { OptionGroup } from './option-group';
import { slugify, appendId } from './slugify';
import { isInWindow, WeeklyWindow } from './weekly-window';

const logger = new LoggerService('CategoryProduct');

interface ProductAvailability {
  always?: boolean;
  now?: boolean;
  isdisabled?: boolean;
  times?: WeeklyWindow[] | null;
}

/** Texts for exclusive products. */
interface ExclusiveInfo {
  description: string;
  timeInfo: string;
}

/** A product's cost and calories with the selected options. */
export class CostAndCalories {
  cost = 0;
  baseCalories = 0;
  maxCalories = 0;
}

/** A product on a restaurant's menu. */
export class CategoryProduct extends BaseModel {
  id: number = unset;
  category_id: number = unset;
  /** The product's id in all restaurants, unlike `id`. */
  chainproductid: number = unset;
  name = '';
  description: string | null = null;
  cost: number = unset;
  basecalories = 0;
  nocaloriesprovided = false;
  /** Maximum calories; 0 if there is no maximum. */
  maxcalories = 0;
  displayid: string | null = null;
  starthour: string | null = null;
  endhour: string | null = null;
  imagefilename: string | null = null;
  mobileimagefilename: string | null = null;
  categoryimagefilename: string | null = null;
  categorymobileimagefilename: string | null = null;
  /** Limits for the quantity of one line. */
  maximumquantity: number = unset;
  minimumquantity: number = unset;
  created_at: string | null = null;
  updated_at: string | null = null;
  slug: string = unset;
  category_slug: string | null = null;
  store_id: number | null = null;
  images: MenuImage[] = [];
  metadata: MetadataEntry[] = [];
  restaurant_extref: string | null = null;
  isExclusive = false;
  /** Maximum quantity in the whole basket; 0 for no limit. */
  maximumbasketquantity = 0;
  menuitemlabels: { code: string }[] = [];
  declare category?: Category;
  declare availability?: ProductAvailability | null;
  declare times?: WeeklyWindow[] | null;
  declare productAddRules?: BasketProductRequest[];
  declare metaAvailability?: AvailabilitySchedule[];
  declare exclusiveInfo?: ExclusiveInfo;
  declare unavailablehandoffmodes?: HandoffMode[];
  declare modifiers?: OptionGroup[];
  declare cuvel?: { nutrition?: NutritionAmounts } | null;

  constructor(data?: DataOf<CategoryProduct>) {
    super();
    this.initialize(data);
    if (!data) return;
    if (data.basecalories === null) this.nocaloriesprovided = true;
    complete(this);
  }

  /**
   * Whether a slug in a URL refers to this product. The slug can end with the id, because another
   * restaurant may have a second product with the same name.
   */
  isAt(slug: string): boolean {
    return slug === this.slug || slug === appendId(slugify(this.name), this.chainproductid);
  }

  /** Whether the product is available at the basket's order time. */
  isAvailable(basket: Basket): boolean {
    const { metaAvailability: schedules = [], times } = this;
    if (!schedules.length && !times?.length) return true;

    const time = basket.getTimeWanted();
    const extref = this.category?.menu?.restaurant?.extref;
    return (
      schedules.some((schedule) => schedule.appliesTo(extref) && schedule.covers(time)) ||
      !!times?.some((window) => isInWindow(window, time))
    );
  }

  /** Whether it can be added to the bag without choosing options. */
  canAutoApply(): boolean {
    const own = findMetadataValue('auto-add', this.metadata);
    return own === null ? hasEntry(this.category?.metadata, 'auto-add', 'true') : own === 'true';
  }
}

function complete(product: CategoryProduct): void {
  buildMetadata(product);
  const { category, metadata } = product;

  product.basecalories = Number(product.basecalories) || 0;
  product.maxcalories = Number(product.maxcalories) || 0;
  product.maximumquantity = Number(product.maximumquantity) || 100;
  product.minimumquantity = Number(product.minimumquantity) || 1;
  product.maximumbasketquantity = Number(product.maximumbasketquantity) || 0;

  if (product.name) product.slug = slugify(product.name);
  if (product.availability) product.times = product.availability.times;
  const schedules = schedulesIn(product, category?.menu?.restaurant);
  product.metaAvailability = schedules.length ? schedules : category?.metaAvailability;
  product.productAddRules = parseCompanions(findMetadataValue('product-add', metadata));

  if (hasEntry(metadata, 'product-type', 'exclusive')) {
    product.isExclusive = true;
    product.exclusiveInfo = {
      description: findMetadataValue('exclusive-description', metadata) ?? '',
      timeInfo: findMetadataValue('exclusive-order-time-info', metadata) ?? '',
    };
  }

  const { images } = product;
  product.imagefilename = imageOf(images, libraryEnvironment.productImageId);
  product.mobileimagefilename = imageOf(images, libraryEnvironment.productMobileImageId);
  product.categoryimagefilename = imageOf(images, libraryEnvironment.productCategoryImageId);
  product.categorymobileimagefilename = imageOf(
    images,
    libraryEnvironment.productMobileCategoryImageId,
  );
}

/** Parses the products that are added together with this one from JSON metadata. */
function parseCompanions(json: string | null | undefined): BasketProductRequest[] | undefined {
  if (!json) return undefined;
  try {
    const rules = JSON.parse(json) as DataOf<BasketProductRequest>[];
    return rules.map((rule) => new BasketProductRequest(rule));
  } catch (error) {
    logger.error('error - ', error);
    return undefined;
  }
}
