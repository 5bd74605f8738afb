/*
 * Gives its template the state of the page's search and reports the guest's choices through
 * outputs. It neither starts a search nor acts on a choice; both are left to the components around
 * it.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { AnimationComponent } from '../../app/animation/animation.component';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { FinderMessageComponent } from './finder-message.component';
import { NearbySearch } from './nearby-search';
import { RestaurantListComponent } from './restaurant-list.component';

/** What the search of the page has found, or why it has found nothing. */
@Component({
  selector: 'app-nearby-restaurants',
  templateUrl: './nearby-restaurants.component.html',
  styleUrl: './nearby-restaurants.component.scss',
  imports: [AnimationComponent, FinderMessageComponent, RestaurantListComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NearbyRestaurantsComponent {
  /**
   * This component doesn't provide the search itself, so it gets the instance of a parent, such as
   * the finder page. With an entry in its own providers, it would show a separate search that
   * nobody starts.
   */
  protected readonly search = inject(NearbySearch);
  protected readonly searchRadius = inject(ENVIRONMENT).locationSearchRadius;

  readonly orderNow = output<Restaurant>();
  readonly detailsOpen = output<Restaurant>();
  readonly searchElsewhere = output<void>();
}
