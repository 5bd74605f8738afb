/*
 * Holds the guest's choice of lifestyle while the modal is open and hands it over on closing. The
 * choice starts from the filter in the store but changes only a local signal, so leaving the modal
 * without applying has no effect on the menu. Taps and the final choice are both tracked.
 */
import { Component, inject, input, signal } from '@angular/core';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { MarketingSiteLinkDirective } from '../../shared/shell/marketing-site-link.directive';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { lifestyles } from './menu-filter';

/** Lets the guest filter the menu by lifestyle, after they confirm a note about allergies. */
@Component({
  selector: 'app-menu-filter-modal',
  templateUrl: './menu-filter-modal.component.html',
  styleUrl: './menu-filter-modal.component.scss',
  imports: [GenericModalComponent, MarketingSiteLinkDirective, SvgIconComponent, TranslatePipe],
})
export class MenuFilterModalComponent {
  private readonly localAppStateActions = inject(LocalAppStateActions);

  /** Closes the modal with the chosen filter. Null clears the filter, undefined changes nothing. */
  readonly close = input.required<(filter?: string | null) => void>();

  protected readonly lifestyles = lifestyles;
  /**
   * A one-time copy. Undefined becomes null, so "no filter" has a single value here.
   */
  protected readonly selectedFilter = signal(
    inject(StoreHandle).getValue().localAppState.selectedMenuFilter ?? null,
  );
  /**
   * Nothing saves this, so the guest has to confirm the note again each time the modal opens.
   */
  protected readonly isDisclaimerChecked = signal(false);

  protected selectFilter(filter: string): void {
    // A second tap on the selected lifestyle removes it, and a tap on another replaces it, so at
    // most one is selected.
    this.selectedFilter.update((selected) => (selected === filter ? null : filter));
    // Reports the tapped lifestyle even if the tap has just deselected it.
    this.track(TrackingEventType.SelectMenuFilter, filter);
  }

  protected applyFilter(): void {
    this.track(TrackingEventType.ApplyMenuFilter, this.selectedFilter());
    // The first call reads the input signal, the second closes the modal. With nothing selected it
    // passes null, which clears an earlier filter.
    this.close()(this.selectedFilter());
  }

  private track(
    type: 'SELECT_MENU_FILTER' | 'APPLY_MENU_FILTER',
    filter_type: string | null,
  ): void {
    this.localAppStateActions.setTrackingEvent({ type, details: { filter_type } });
  }
}
