import { Component, computed, inject, input, signal } from '@angular/core';
import type { DashboardHeroCarouselCard } from '../../core/content/home-content';
import type { CarouselOptions } from '../../shared/carousel/carousel-options';
import { CarouselComponent } from '../../shared/carousel/carousel.component';
import { GuestActivity } from './guest-activity';
import { HeroSlideComponent } from './hero-slide.component';

/**
 * The top of the home page: the brand's cards, or only the guest's party, order or bag if there is
 * one.
 */
@Component({
  selector: 'app-dashboard-carousel',
  template: `
    @if (activity.topic()) {
      <app-hero-slide [card]="personalCard()" [isFirst]="true" />
    } @else {
      <app-carousel [options]="options" (slideChange)="index.set($event)">
        @for (card of cmsDashboardHeroCarouselCards(); track card.cardPosition) {
          <app-hero-slide
            class="carousel__slide"
            [card]="card"
            [isFirst]="$first"
            [isNear]="$index <= index() + 1"
          />
        }
      </app-carousel>
    }
  `,
  styles: `
    app-carousel {
      padding-bottom: var(--space-standard);
    }
  `,
  imports: [CarouselComponent, HeroSlideComponent],
})
export class DashboardCarouselComponent {
  protected readonly activity = inject(GuestActivity);

  readonly cmsDashboardHeroCarouselCards = input.required<DashboardHeroCarouselCard[]>();

  protected readonly personalCard = computed(() => ({
    ...this.cmsDashboardHeroCarouselCards()[0],
    cardPosition: 1,
  }));
  protected readonly index = signal(0);
  protected readonly options: CarouselOptions = { dots: true };
}
