import { Component, computed, inject, output, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import type { Restaurant } from '../core/restaurant/restaurant';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { translate } from '../core/texts/translate';
import { SvgIconComponent } from '../shared/icon/svg-icon.component';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { TranslatePipe } from '../shared/texts/translate.pipe';
import { createClickEvent } from './card/location-card.component';
import { NearbyResultsComponent } from './finder/nearby-results.component';
import { NearbySearch } from './finder/nearby-search';
import { PickLocationCardComponent } from './lightweight-finder/pick-location-card.component';
import { FinderMapComponent } from './map/finder-map.component';
import { CustomLocationSearchComponent } from './search/custom-location-search.component';
import { SharedLocationService } from './shared-location.service';

/** Lets guests choose their favorite restaurant, in a modal or as a step of another page. */
@Component({
  selector: 'app-custom-lightweight-location-finder',
  templateUrl: './custom-lightweight-location-finder.component.html',
  styleUrl: './custom-lightweight-location-finder.component.scss',
  imports: [
    CustomLocationSearchComponent,
    FinderMapComponent,
    NearbyResultsComponent,
    PickLocationCardComponent,
    SvgIconComponent,
    TranslatePipe,
  ],
  // With its own `SharedLocationService`, so that a pin tapped here opens nothing in the finder.
  providers: [NearbySearch, SharedLocationService],
})
export class CustomLightweightLocationFinderComponent {
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly isInSettings = inject(Router).url.includes('/settings');
  private readonly favorites = inject(StoreHandle).appState.favoriteLocations;
  private readonly searchBox = viewChild.required(CustomLocationSearchComponent);

  /** Emits the restaurant, or null if the guest skips the choice. */
  readonly locationSelectEvent = output<Restaurant | null>();

  protected readonly search = inject(NearbySearch);
  protected readonly mapExpanded = signal(false);
  protected readonly declineText = computed(() =>
    this.favorites()?.length ? 'Common.Labels.Cancel' : 'Common.Labels.do_this_later',
  );

  constructor() {
    void this.search.start();
  }

  protected useMyLocation(): void {
    this.searchBox().clearSearch();
    this.search.searchAroundDevice();
  }

  protected useThisLocation(restaurant: Restaurant): void {
    if (this.isInSettings) {
      this.localAppStateActions.setTrackingEvent({
        type: 'ACCOUNT_SETTINGS_UPDATE',
        details: { favorite_restaurant: restaurant.id },
      });
    }
    this.eventStateActions.genericEvent(
      createClickEvent(restaurant, translate('Common.Labels.set_location')),
    );
    this.locationSelectEvent.emit(restaurant);
  }
}
