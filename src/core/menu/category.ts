import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf, linked, unset } from '../record/base-model';
import { AvailabilitySchedule, schedulesIn } from './availability-schedule';
import { CategoryProduct } from './category-product';
import type { Menu } from './menu';
import { imageOf, MenuImage } from './menu-image';
import { buildMetadata, hasEntry, MetadataEntry } from './metadata-entry';
import { slugify } from './slugify';

type CategoryData = DataOf<Category> & { subCategories?: DataOf<Category>[] };

/** A part of the menu, with its products and perhaps categories of its own. */
export class Category extends BaseModel {
  id: number = unset;
  menu_id: number = unset;
  name: string = unset;
  created_at: string | null = null;
  updated_at: string | null = null;
  description: string | null = null;
  slug: string = unset;
  parent_category: Category | null = null;
  products: CategoryProduct[] = [];
  categories: Category[] = [];
  category_images: unknown[] = [];
  pivot: unknown = [];
  images: MenuImage[] = [];
  imagefilename: string | null = null;
  mobileimagefilename: string | null = null;
  restaurant_extref: string | null = null;
  svgLink: string | null = null;
  declare menu?: Menu;
  declare metadata?: MetadataEntry[];
  declare metaAvailability?: AvailabilitySchedule[];

  constructor(data?: CategoryData) {
    super();
    if (data) this.convert(data);
    this.initialize(data);
  }

  /** Whether guests never see it: their bag neither counts nor names what it holds. */
  hiddenCategory(): boolean {
    const { utensilCategorySlug } = libraryEnvironment;
    return (
      hasEntry(this.metadata, 'display', 'hidden') ||
      hasEntry(this.parent_category?.metadata, 'display', 'hidden') ||
      (!!utensilCategorySlug && utensilCategorySlug === this.slug)
    );
  }

  private convert(data: CategoryData): void {
    const { categoryImageId, categoryMobileImageId } = libraryEnvironment;
    buildMetadata(data);
    // Products look at their category, and through it at the menu, while they are built.
    this.menu = data.menu as Menu | undefined;
    this.metaAvailability = data.metaAvailability = schedulesIn(data, this.menu?.restaurant);
    data.imagefilename = imageOf(data.images, categoryImageId);
    data.mobileimagefilename = imageOf(data.images, categoryMobileImageId) ?? data.imagefilename;

    if (data.subCategories) {
      data.categories = data.subCategories.map(
        (category) => new Category(linked(category, { parent_category: this, menu: this.menu })),
      );
      delete data.subCategories;
    }
    const links = { category: this, category_slug: data.slug };
    data.products = (data.products ?? []).map(
      (product) => new CategoryProduct(linked(product, links)),
    );
    if (data.name) data.slug = slugify(data.name);
    data.id ??= 100_000 + Math.floor(Math.random() * 90_000);
  }
}
