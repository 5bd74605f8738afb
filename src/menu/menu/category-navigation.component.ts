import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Category } from '../../core/menu/category';
import { productPicture } from '../../core/menu/menu-image';
import { findMetadataValue } from '../../core/menu/metadata-entry';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** The bar above a category, with the way to all others. */
@Component({
  selector: 'app-category-navigation',
  templateUrl: './category-navigation.component.html',
  styleUrl: './category-navigation.component.scss',
  imports: [RouterLink, SvgIconComponent, TranslatePipe],
  host: { '(keydown.escape)': 'closeDropdown()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CategoryNavigationComponent {
  readonly categories = input.required<Category[]>();
  readonly selectedCategory = input.required<Category>();
  /** "/location/market-street/menu" */
  readonly menuPath = input.required<string>();
  readonly imagePath = input('');

  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly hasIcons = this.environment.supportsDynamicIcons;
  /** Else it leads back here, or to the first category. */
  protected readonly hasMenuPage = !this.environment.redirectToFirstCategory;
  private readonly isMobile = inject(UtilitiesService).isMobilePlatform();
  protected readonly isDropdownExpanded = signal(false);

  private readonly hovered = signal<Category | undefined>(undefined);
  /** The first product of the category under the pointer. */
  protected readonly preview = computed(() => {
    const [product] = (this.hovered() ?? this.selectedCategory()).products;
    if (this.isMobile || !product) return undefined;
    const { name, imagefilename } = product;
    return { name, image: productPicture(imagefilename, this.imagePath()) };
  });

  /** Some categories bring one, and another for the time that they are open. */
  protected iconOf({ slug, metadata }: Category): string | undefined {
    const isOpen = slug === this.selectedCategory().slug;
    const icon = findMetadataValue(isOpen ? 'icon-active' : 'icon-inactive', metadata);
    return this.hasIcons && icon && /^(https?|ftp):\/\//.test(icon) ? icon : undefined;
  }

  protected onCategoryHover(category: Category): void {
    this.hovered.set(category);
  }

  protected onMouseLeave(): void {
    this.hovered.set(undefined);
  }

  protected toggleDropdown(): void {
    this.isDropdownExpanded.update((expanded) => !expanded);
  }

  protected closeDropdown(): void {
    this.isDropdownExpanded.set(false);
    this.hovered.set(undefined);
  }

  /** Closes the list, or leads to all categories, where they have a page. */
  stepBack(): boolean {
    if (this.isDropdownExpanded()) this.closeDropdown();
    else if (this.hasMenuPage) void this.router.navigateByUrl(this.menuPath());
    else return false;
    return true;
  }
}
