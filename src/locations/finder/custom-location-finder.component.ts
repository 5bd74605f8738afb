import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { CustomLocationCardComponent } from '../card/custom-location-card.component';
import { areaOf } from '../finder-area';
import { CustomLocationSearchComponent } from '../search/custom-location-search.component';
import { NearbySearch } from './nearby-search';

/** Where a guest finds a restaurant and starts an order there. */
@Component({
  selector: 'app-custom-location-finder',
  templateUrl: './custom-location-finder.component.html',
  styleUrl: './custom-location-finder.component.scss',
  imports: [CustomLocationCardComponent, CustomLocationSearchComponent, IonContent, TranslatePipe],
  providers: [NearbySearch],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomLocationFinderComponent {
  private readonly finderService = lazy(() =>
    import('../order-start/finder.service').then(({ FinderService }) => FinderService),
  );

  protected readonly search = inject(NearbySearch);
  protected readonly searchRadius = inject(ENVIRONMENT).locationSearchRadius;
  protected readonly title =
    areaOf(inject(Router).url) === 'order' ? 'Start an Order' : 'Browse Menu';

  constructor() {
    this.search.aroundDevice();
  }

  protected async makeBasketAt(restaurant: Restaurant): Promise<void> {
    const finderService = await this.finderService();
    await finderService.basketAttempt({ restaurants: [restaurant] });
  }
}
