import { Component, computed, inject, input, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Category } from '../../core/menu/category';
import { productImageUrl } from '../../core/menu/menu-image';
import { findMetadataValue } from '../../core/menu/metadata-entry';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** The bar above a category, with a list of all categories. */
@Component({
  selector: 'app-category-navigation',
  templateUrl: './category-navigation.component.html',
  styleUrl: './category-navigation.component.scss',
  imports: [RouterLink, SvgIconComponent, TranslatePipe],
  host: { '(keydown.escape)': 'closeDropdown()' },
})
export class CategoryNavigationComponent {
  readonly categories = input.required<Category[]>();
  readonly selectedCategory = input.required<Category>();
  /** For example "/location/market-street/menu". */
  readonly menuPath = input.required<string>();
  readonly imagePath = input('');

  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly hasIcons = this.environment.supportsDynamicIcons;
  /** If false, the menu's URL redirects to a category, so there is no page with all of them. */
  protected readonly hasMenuPage = !this.environment.redirectToFirstCategory;
  private readonly isMobile = inject(UtilitiesService).isMobilePlatform();
  protected readonly isDropdownExpanded = signal(false);

  private readonly hovered = signal<Category | undefined>(undefined);
  /** The first product of the hovered category, or of the selected one. */
  protected readonly preview = computed(() => {
    const [product] = (this.hovered() ?? this.selectedCategory()).products;
    if (this.isMobile || !product) return undefined;
    const { name, imagefilename } = product;
    return { name, image: productImageUrl(imagefilename, this.imagePath()) };
  });

  /** Returns the category's icon, if it has one. The current category can have a different icon. */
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

  /**
   * Handles Android's back button: closes the list, or opens the page with all categories. Returns
   * false if there is nothing to do.
   */
  stepBack(): boolean {
    if (this.isDropdownExpanded()) this.closeDropdown();
    else if (this.hasMenuPage) void this.router.navigateByUrl(this.menuPath());
    else return false;
    return true;
  }
}
