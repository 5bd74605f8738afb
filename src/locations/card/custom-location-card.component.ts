import { Component, output } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { RestaurantFactsComponent } from '../restaurant-facts.component';
import { WaitTimeComponent } from '../wait-time/wait-time.component';
import { FavoriteLocationComponent } from './favorite-location.component';
import { LocationCardComponent } from './location-card.component';

/** A restaurant in the finder's lists. */
@Component({
  selector: 'app-custom-location-card',
  templateUrl: './custom-location-card.component.html',
  styleUrl: './custom-location-card.component.scss',
  imports: [
    FavoriteLocationComponent,
    RestaurantFactsComponent,
    SvgIconComponent,
    TranslatePipe,
    WaitTimeComponent,
  ],
})
export class CustomLocationCardComponent extends LocationCardComponent {
  readonly orderNow = output<Restaurant>();
  readonly detailsOpen = output<Restaurant>();

  protected override startOrder(): void {
    this.orderNow.emit(this.location());
  }
}
