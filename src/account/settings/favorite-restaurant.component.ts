import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Platform } from '@ionic/angular/platform';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { FavoriteActions } from '../../api/store-actions/favorite-actions';
import { ProfileActions } from '../../api/store-actions/profile-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { Profile } from '../../core/user/profile';
import type { User } from '../../core/user/user';
import { DevicePosition } from '../../locations/device-position.service';
import { findDistance } from '../../locations/distance';
import { RestaurantFactsComponent } from '../../locations/restaurant-facts.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { SectionChange, SectionOutcomeComponent } from '../section-change';

const loadFinder = () =>
  import('./pick-restaurant.component').then((file) => file.PickRestaurantComponent);

/** The settings section for the user's favorite restaurant. */
@Component({
  selector: 'app-favorite-restaurant',
  templateUrl: './favorite-restaurant.component.html',
  styleUrl: './settings-section.scss',
  imports: [RestaurantFactsComponent, SectionOutcomeComponent, TranslatePipe],
  providers: [SectionChange],
})
export class FavoriteRestaurantComponent {
  private readonly locationService = inject(CuvelLocationService);
  private readonly profileActions = inject(ProfileActions);
  private readonly favoriteActions = inject(FavoriteActions);
  private readonly overlays = inject(OverlayService);
  private readonly devicePosition = inject(DevicePosition);
  private readonly change = inject(SectionChange);
  protected readonly canEdit = inject(ENVIRONMENT).supportsEditAccountInfo;

  readonly user = input.required<User>();

  private readonly favorites = inject(StoreHandle).appState.favoriteLocations;
  private readonly reference = computed(() => this.user().favouriteLocationExtrefs || undefined);
  protected readonly stored = resource({
    params: () => this.reference(),
    loader: ({ params }) => this.locationService.location(params),
  });
  private readonly chosen = signal<Restaurant | undefined>(undefined);
  /** Shows the chosen restaurant while it's being saved. If saving fails, the old one reappears. */
  protected readonly favorite = computed(() => {
    const chosen = this.chosen();
    if (chosen && (this.change.busy() || chosen.extref === this.reference())) return chosen;
    if (this.reference()) return this.stored.hasValue() ? this.stored.value() : undefined;
    return this.favorites()?.at(-1);
  });
  /** True until we know whether there is a favorite. */
  protected readonly isLoading = computed(
    () => this.stored.isLoading() || (!this.reference() && !this.favorites()),
  );
  protected readonly distance = computed(() => {
    const [favorite, position] = [this.favorite(), this.devicePosition.position()];
    return favorite && position && findDistance(favorite, position);
  });

  constructor() {
    void this.locate();
    // The position or its permission may have changed while the app was in the background.
    inject(Platform)
      .resume.pipe(takeUntilDestroyed())
      .subscribe(() => void this.locate());
  }

  /** Updates the position only if that needs no permission prompt. */
  private async locate(): Promise<void> {
    if (await this.devicePosition.isAllowed()) {
      await this.devicePosition.locate().catch(() => undefined);
    }
  }

  /**
   * Reloads the restaurant if it couldn't be loaded. The page calls this when it reloads its other
   * data.
   */
  retry(): void {
    if (this.stored.error()) this.stored.reload();
  }

  protected async choose(): Promise<void> {
    const restaurant = await this.overlays.show(loadFinder(), {}, { backdropDismiss: false });
    if (!restaurant) return;
    const before = this.favorite();
    this.chosen.set(restaurant);
    await this.change.save(() => this.save(restaurant, before), 'Success.profile_updated');
  }

  private async save(restaurant: Restaurant, before?: Restaurant): Promise<void> {
    await this.favoriteActions.addFavoriteLocation(restaurant);
    const favouriteLocationExtrefs = restaurant.extref;
    await this.profileActions.updateUser(new Profile({ favouriteLocationExtrefs }));
    if (!before || before.id === restaurant.id) return;
    // The new favorite is already saved, and an extra one in the list does no harm.
    await this.favoriteActions.deleteFavoriteLocation(before).catch(() => undefined);
  }
}
