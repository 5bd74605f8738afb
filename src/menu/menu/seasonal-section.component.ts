import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { CarouselComponent } from '../../app/carousel/carousel.component';
import type { CarouselOptions } from '../../app/carousel/carousel-options';
import { CustomCmsDataDirective } from '../../app/content/custom-cms-data.directive';
import type { SeasonalMenu } from '../../core/content/seasonal-menu';
import type { Category } from '../../core/menu/category';
import type { CategoryProduct } from '../../core/menu/category-product';
import { CustomCategoryCardComponent } from '../cards/custom-category-card.component';

/** What there is for a season only, dressed as the brand has set it in its content. */
@Component({
  selector: 'app-seasonal-section',
  templateUrl: './seasonal-section.component.html',
  styleUrl: './seasonal-section.component.scss',
  imports: [CarouselComponent, CustomCategoryCardComponent, CustomCmsDataDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeasonalSectionComponent {
  readonly category = input.required<Category>();
  readonly cmsSeasonalMenu = input.required<SeasonalMenu>();
  readonly imagePath = input('');
  readonly productClick = output<{ product: CategoryProduct; index: number }>();

  protected readonly carousel: CarouselOptions = {
    slidesToShow: 1.24,
    gap: 8,
    responsive: [
      { breakpoint: 425, settings: { slidesToShow: 1.7 } },
      { breakpoint: 768, settings: { slidesToShow: 2.7 } },
      { breakpoint: 1024, settings: { slidesToShow: 3.3, gap: 16, arrows: true } },
      { breakpoint: 1440, settings: { slidesToShow: 4.5 } },
    ],
  };
}
