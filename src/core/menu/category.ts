/*
 * Builds the tree of menu categories from plain data and links it in both directions. The
 * constructor copies the category's own fields, then completes them with schedules and images,
 * creates subcategories recursively, and finally creates the products. Children receive references
 * to their parent and menu while they are being built, so the order of steps in complete matters.
 */
import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf, unset } from '../record/base-model';
import { AvailabilitySchedule, schedulesIn } from './availability-schedule';
import { CategoryProduct } from './category-product';
import type { Menu } from './menu';
import { imageOf, MenuImage } from './menu-image';
import { buildMetadata, hasEntry, MetadataEntry } from './metadata-entry';
import { slugify, ensureUniqueSlugs } from './slugify';

type CategoryData = DataOf<Category> & { subCategories?: DataOf<Category>[] };

/** A category of the menu, with products and possibly subcategories. */
export class Category extends BaseModel {
  id: number = unset;
  menu_id: number | null = null;
  name = '';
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
    // Without data the object keeps its defaults: complete is skipped, so no slug or id is
    // generated.
    if (!data) return;
    // Keeps the raw subcategories away from initialize; complete turns them into Category objects
    // in categories.
    const { subCategories, ...own } = data;
    this.initialize(own);
    this.complete(subCategories);
  }

  /** Whether the category is hidden. Its products aren't counted or listed in the bag. */
  hiddenCategory(): boolean {
    const { utensilCategorySlug } = libraryEnvironment;
    // Looks at the category and its direct parent, not further up. The slug setting counts only if
    // it is non-empty.
    return (
      hasEntry(this.metadata, 'display', 'hidden') ||
      hasEntry(this.parent_category?.metadata, 'display', 'hidden') ||
      (!!utensilCategorySlug && utensilCategorySlug === this.slug)
    );
  }

  private complete(subCategories: CategoryData['subCategories']): void {
    const { categoryImageId, categoryMobileImageId } = libraryEnvironment;
    // Runs before schedulesIn, which reads the metadata.
    buildMetadata(this);
    // Set this first: products read their category and its menu when they are created.
    this.metaAvailability = schedulesIn(this, this.menu?.restaurant);
    this.imagefilename = imageOf(this.images, categoryImageId);
    // Falls back to the image from the line above, so the two lines must stay in this order.
    this.mobileimagefilename = imageOf(this.images, categoryMobileImageId) ?? this.imagefilename;

    if (subCategories) {
      const links = { parent_category: this, menu: this.menu };
      // The links are spread last, so they replace any fields of the same name in the data.
      this.categories = subCategories.map((category) => new Category({ ...category, ...links }));
    }
    const links = { category: this, category_slug: this.slug };
    // A product without schedules of its own takes over this category's through the link.
    this.products = this.products.map((product) => new CategoryProduct({ ...product, ...links }));
    // Uses `chainproductid`, so that URLs stay the same in other restaurants.
    ensureUniqueSlugs(this.products, ({ chainproductid }) => chainproductid);
    if (this.name) this.slug = slugify(this.name);
    // Gives a category without an id a random one from 100000 to 189999; a draw of 0.5 gives
    // 145000. An existing id, even 0, stays.
    this.id ??= 100_000 + Math.floor(Math.random() * 90_000);
  }
}
