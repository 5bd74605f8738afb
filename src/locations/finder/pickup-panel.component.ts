/*
 * Switches the pickup tab between three lists and routes a reload to the one on the screen. A
 * click reaches `onSubTabChange`, which stores the choice; `currentSubTab` then derives the
 * visible tab from that choice and the sign-in state. The nearby results live in the injected
 * `NearbySearch`, while the recent and favorite restaurants are loaded by their own child
 * component.
 */
import { Component, computed, inject, output, signal, viewChild } from '@angular/core';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { slideDirection } from '../../shared/animation/slide-direction';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { KnownRestaurantsComponent } from './known-restaurants.component';
import { NearbyResultsComponent } from './nearby-results.component';
import { NearbySearch } from './nearby-search';
import { RestaurantListComponent } from './restaurant-list.component';
import { TabKeysDirective } from './tab-keys.directive';

type SubTab = 'nearby' | 'recents' | 'favorites';

/**
 * The pickup tab of the finder: the search results, and the user's recent and favorite
 * restaurants.
 */
@Component({
  selector: 'app-pickup-panel',
  templateUrl: './pickup-panel.component.html',
  styleUrl: './pickup-panel.component.scss',
  imports: [
    KnownRestaurantsComponent,
    NearbyResultsComponent,
    RestaurantListComponent,
    TabKeysDirective,
    TranslatePipe,
  ],
})
export class PickupPanelComponent {
  protected readonly search = inject(NearbySearch);
  protected readonly user = inject(StoreHandle).appState.authentication;

  readonly orderNow = output<Restaurant>();
  readonly detailsOpen = output<Restaurant>();
  readonly searchElsewhere = output<void>();
  readonly useMyLocation = output<void>();

  protected readonly subTabs = [
    { id: 'nearby', label: 'Common.Labels.Nearby' },
    { id: 'recents', label: 'Common.Labels.Recent' },
    { id: 'favorites', label: 'Common.Labels.Favorites' },
  ] as const;
  /**
   * Holds the raw choice, which outlives a sign-out. With "favorites" chosen, `currentSubTab`
   * falls back to "nearby" while there is no user, and returns to "favorites" once there is one
   * again.
   */
  private readonly chosenSubTab = signal<SubTab>('nearby');
  /** Only signed-in users have favorite and recent restaurants. */
  protected readonly currentSubTab = computed(() => (this.user() ? this.chosenSubTab() : 'nearby'));
  /**
   * Takes its order from `subTabs`, so reordering the tabs there also changes the order used for
   * sliding.
   */
  protected readonly slide = slideDirection(
    this.currentSubTab,
    this.subTabs.map(({ id }) => id),
  );

  private readonly knownRestaurants = viewChild(KnownRestaurantsComponent);

  onSubTabChange(tab: SubTab): void {
    this.chosenSubTab.set(tab);
  }

  /** Reloads the list on the screen, which shows its own loading state. */
  refresh(): void {
    // The query yields undefined while the child isn't rendered, so its presence tells which list
    // is showing.
    const known = this.knownRestaurants();
    if (known) void known.load();
    else this.search.refresh();
  }
}
