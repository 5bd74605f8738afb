/*
 * Supplies a template with a seasonal category and its carousel settings, and handles clicks on
 * products. The category comes from the parent, while the season's content comes from
 * `SeasonalContent`. That service isn't provided in root, so an injector above this component must
 * provide it.
 */
import { Component, inject, input } from '@angular/core';
import type { Category } from '../../core/menu/category';
import type { CategoryProduct } from '../../core/menu/category-product';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import type { CarouselOptions } from '../../shared/carousel/carousel-options';
import { CarouselComponent } from '../../shared/carousel/carousel.component';
import { CustomCmsDataDirective } from '../../shared/content/custom-cms-data.directive';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { CustomCategoryCardComponent } from '../custom-category-card.component';
import { CustomProductService } from '../custom-product.service';
import { SeasonalContent } from './seasonal-content';

/** The seasonal products, styled by the brand's CMS. */
@Component({
  selector: 'app-seasonal-section',
  templateUrl: './seasonal-section.component.html',
  styleUrl: './seasonal-section.component.scss',
  imports: [CarouselComponent, CustomCategoryCardComponent, CustomCmsDataDirective],
})
export class SeasonalSectionComponent {
  private readonly customProductService = inject(CustomProductService);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  readonly category = input.required<Category>();
  /** The base URL of the images. */
  readonly imagePath = input('');

  protected readonly basket = inject(StoreHandle).appState.basket;
  /**
   * Undefined while the content loads, so readers need `?.`.
   */
  protected readonly season = inject(SeasonalContent).season;
  /**
   * Fractional counts leave part of the next slide in view, about a quarter of it at 1.24. Of the
   * responsive entries only the one for 1024 names a gap.
   */
  protected readonly carousel: CarouselOptions = {
    nativeTouch: true,
    arrows: true,
    slidesToShow: 1.24,
    gap: 8,
    responsive: [
      { breakpoint: 425, settings: { slidesToShow: 1.7 } },
      { breakpoint: 768, settings: { slidesToShow: 2.7 } },
      { breakpoint: 1024, settings: { slidesToShow: 3.3, gap: 16 } },
      { breakpoint: 1440, settings: { slidesToShow: 4.5 } },
    ],
  };

  /**
   * Opens the product and records the click as a selected promotion. The spotlight isn't awaited,
   * so the tracking event doesn't wait for it to finish.
   */
  protected onLTOClick(product: CategoryProduct, index: number): void {
    const category = this.category();
    void this.customProductService.showItemSpotlight(
      product,
      category,
      index,
      'Seasonal Menu Carousel',
    );
    // A click before the season has loaded is still recorded, with an undefined `creative_name`.
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.SelectPromotion,
      details: {
        promotion_name: product.name,
        creative_name: this.season()?.heroHeaderText,
        creative_slot: 'Menu Carousel',
        location_id: category.name,
        activeProduct: product,
      },
    });
  }
}
