import { computed, inject, Injectable, resource } from '@angular/core';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { loadLocationActions } from '../../api/store-actions/lazy-loaders';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import { findMetadataValue } from '../../core/menu/metadata-entry';
import { StoreHandle } from '../../core/state/root-state';
import { restaurantOfMenu } from '../../shared/shell/menu-page';

const logger = new LoggerService('ShownRestaurant');

/**
 * The restaurant whose season the home page shows: the selected one, otherwise the user's
 * favorite, otherwise the brand's default. Showing the last two doesn't select them for an order.
 */
@Injectable()
export class ShownRestaurant {
  private readonly store = inject(StoreHandle);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly locationActions = lazy(loadLocationActions);
  private readonly user = this.store.appState.authentication;
  private readonly selectedLocation = this.store.appState.selectedLocation;
  private readonly selectedMenu = this.store.appState.selectedMenu;
  private readonly cmsOptions = this.store.localAppState.cmsOptions;

  /** The restaurant to load, if any. A selected restaurant is restored without its menu. */
  private readonly missingReference = computed(() => {
    const selected = this.selectedLocation();
    if (selected) return this.selectedMenu() ? undefined : `${selected.id}`;
    const usual = this.cmsOptions()?.find(({ name }) => name === 'DashboardDefaultMenuLocation');
    return this.user()?.favouriteLocationExtrefs || (usual && `${usual.value}`);
  });
  private readonly request = resource({
    params: this.missingReference,
    loader: ({ params: reference }) => this.cuvelLocationService.location(reference),
  });
  private readonly loaded = computed(() =>
    this.request.hasValue() ? this.request.value() : undefined,
  );

  readonly restaurant = computed(() => this.selectedLocation() ?? this.loaded());
  readonly menu = computed(() =>
    this.selectedLocation() && this.selectedMenu() ? this.selectedMenu() : this.loaded()?.menu,
  );
  readonly seasonalCategory = computed(() =>
    this.menu()?.categories.find(
      ({ metadata }) => findMetadataValue('type', metadata) === 'seasonal',
    ),
  );

  /** Selects the bag's restaurant again after the guest has looked at another menu. */
  async goBackToBag(): Promise<void> {
    const restaurant = restaurantOfMenu(this.store.getValue());
    if (!restaurant || restaurant.id === this.selectedLocation()?.id) return;
    try {
      await (await this.locationActions()).setLocation(restaurant);
    } catch (failure) {
      logger.error('the restaurant of the bag: ', failure);
    }
  }
}
