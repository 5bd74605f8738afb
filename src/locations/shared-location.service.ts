import { inject, Injectable, signal } from '@angular/core';
import { loadLocationActions } from '../api/store-actions/lazy-loaders';
import { lazy } from '../core/lazy';
import type { Restaurant } from '../core/restaurant/restaurant';
import { BusyScreen } from '../shared/busy/busy-screen';
import { OverlayService, type ShowOptions } from '../shared/overlays/overlay.service';
import type { ConfirmationChoice } from './confirm-location/confirm-location-modal.component';

const loadConfirmation = () =>
  import('./confirm-location/confirm-location-modal.component').then(
    (file) => file.ConfirmLocationModalComponent,
  );

export interface ConfirmLocationOptions {
  selectedLocation: Restaurant;
  title?: string;
  okButtonText: string;
  /** Text of the third button; without it, there is none. */
  cancelButtonText?: string;
  /** For example "10-20 min wait". `maxWait` is its upper end in minutes. */
  waitTimeEstimate?: string;
  maxWait?: number;
  isLocationClosed?: boolean;
}

/** Shares the highlighted restaurant between list and map, and opens modals about a restaurant. */
@Injectable({ providedIn: 'root' })
export class SharedLocationService {
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly locationActions = lazy(loadLocationActions);
  private readonly highlighted = signal<{ locationId: number | null; autoScroll: boolean }>({
    locationId: null,
    autoScroll: false,
  });

  readonly location = this.highlighted.asReadonly();

  /**
   * Highlights a restaurant in the list and on the map. With `autoScroll`, the list scrolls to it.
   */
  setLocation(locationId: number | null, autoScroll = false): void {
    this.highlighted.set({ locationId, autoScroll });
  }

  /**
   * Asks the guest to confirm a restaurant, and selects it if they do. Returns undefined if the
   * guest closes the modal.
   */
  showConfirmLocationModal(
    options: ConfirmLocationOptions,
    opening: Pick<ShowOptions, 'isWanted' | 'afterOthers'> = {},
  ): Promise<ConfirmationChoice | undefined> {
    const select = () => this.select(options.selectedLocation);
    return this.overlays.show(
      loadConfirmation(),
      { ...options, select },
      { ...opening, backdropDismiss: false },
    );
  }

  private async select(restaurant: Restaurant): Promise<void> {
    await this.busyScreen.showDuring(async () =>
      (await this.locationActions()).setLocation(restaurant),
    );
  }

  async showLocationClosedModal(): Promise<void> {
    await this.overlays.confirm({
      title: 'Waitlist.closed.title',
      description: 'Waitlist.closed.description',
      okButtonText: 'Waitlist.closed.buttonLabel',
    });
  }
}
