import { Component, computed, inject, input, signal } from '@angular/core';
import { readFailure } from '../../api/failure';
import { loadFavoriteActions } from '../../api/store-actions/lazy-loaders';
import type { FavoriteActions } from '../../api/store-actions/favorite-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ToastService } from '../../shared/toasts/toast.service';

/** The heart button that adds a restaurant to the user's favorites or removes it. */
@Component({
  selector: 'app-favorite-location',
  template: `
    @if (authentication()) {
      <button
        type="button"
        class="btn--favorite"
        [class.saved]="saved()"
        [attr.aria-pressed]="saved()"
        [attr.aria-label]="'Common.Labels.favorite_this_location' | translate"
        [disabled]="busy()"
        (click)="toggle()"
      >
        <span class="btn--favorite__shadow"></span>
        <svg [type]="saved() ? '24-liked' : '24-heart'" class="icon-size--md"></svg>
      </button>
    }
  `,
  styles: '.saved { color: var(--color-favorite); }',
  imports: [SvgIconComponent, TranslatePipe],
})
export class FavoriteLocationComponent {
  private readonly store = inject(StoreHandle);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly toastService = inject(ToastService);
  private readonly singleFavoriteOnly = inject(ENVIRONMENT).singleFavoriteOnly;
  private readonly favoriteActions = lazy(loadFavoriteActions);
  private readonly favorites = this.store.appState.favoriteLocations;

  readonly location = input.required<Restaurant>();

  protected readonly authentication = this.store.appState.authentication;
  protected readonly busy = signal(false);
  private readonly favorite = computed(() =>
    this.favorites()?.find(({ id }) => id === this.location().id),
  );
  protected readonly saved = computed(() => !!this.favorite());

  protected async toggle(): Promise<void> {
    if (this.favorite()?.externalFavorite) {
      this.toastService.presentToast(translate('Location.kept_by_loyalty_programme'));
      return;
    }
    this.busy.set(true);
    try {
      if (!this.saved() && !(await this.confirmAdding())) return;
      await this.busyScreen.showDuring(() => this.updateFavorite());
    } catch (failure) {
      const { message } = readFailure(failure, translate('Error.error_setting_fav'));
      this.toastService.presentFailure(message);
    } finally {
      this.busy.set(false);
    }
  }

  private async updateFavorite(): Promise<void> {
    const favoriteActions = await this.favoriteActions();
    if (this.saved()) await favoriteActions.deleteFavoriteLocation(this.location());
    else await this.addFavorite(favoriteActions);
  }

  /**
   * Adds the restaurant. If the brand allows only one favorite, the new one replaces the old one.
   */
  private async addFavorite(favoriteActions: FavoriteActions): Promise<void> {
    const others = this.favorites()?.filter(({ externalFavorite }) => !externalFavorite) ?? [];
    await favoriteActions.addFavoriteLocation(this.location());
    if (!this.singleFavoriteOnly) return;
    for (const other of others) {
      // The new favorite is already saved, and an extra one in the list does no harm.
      await favoriteActions.deleteFavoriteLocation(other).catch(() => undefined);
    }
  }

  private async confirmAdding(): Promise<boolean> {
    const { id, name } = this.location();
    const params = { store_name: name, store_id: id };
    this.eventStateActions.genericEvent(
      new GenericEvent({ event_name: 'location_favorite', params }),
    );
    this.localAppStateActions.setTrackingEvent({
      type: 'FAVORITED_LOCATION',
      details: { store_id: id },
    });
    if (!this.singleFavoriteOnly) return true;
    return this.overlays.confirm({
      title: 'Location.favorite_location',
      description: translate('Alert_Action.update_fav_location_single_location', {
        location: escapeHtml(name),
      }),
      okButtonText: 'Common.Labels.Confirm',
      cancelButtonText: 'Common.Labels.Cancel',
    });
  }
}
