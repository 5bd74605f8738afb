/*
 * Lets the guest open the lifestyle filter and shows the active one as a button that clears it.
 * The bar doesn't keep the filter: the parent passes it in and gets each change through
 * `filterChange`, whether it comes from the modal or from the clear button.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/**
 * Loads the modal's code only when the guest first opens the filter.
 */
const loadFilterModal = () =>
  import('./menu-filter-modal.component').then((file) => file.MenuFilterModalComponent);

/** Buttons that open and clear the lifestyle filter. */
@Component({
  selector: 'app-menu-filter-bar',
  template: `
    <button type="button" class="btn--secondary--sm" (click)="openMenuFilterModal()">
      <svg type="16-filter"></svg>
      {{ 'Common.Labels.filter_by_lifestyle' | translate }}
    </button>
    @if (selectedFilter()) {
      <button
        type="button"
        class="btn--primary--sm"
        [attr.aria-label]="'Menu.clear_filter' | translate: { filter: label() ?? '' }"
        (click)="filterChange.emit(null)"
      >
        <svg type="16-close"></svg>
        {{ label() }}
      </button>
    }
  `,
  styleUrl: './menu-filter-bar.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
})
export class MenuFilterBarComponent {
  private readonly overlays = inject(OverlayService);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  /**
   * Its label capitalizes the first letter and those after a space, but not after a hyphen: "dairy
   * free" becomes "Dairy Free", "gluten-friendly" becomes "Gluten-friendly".
   */
  readonly selectedFilter = input<string>();
  /** The bar's position, for the analytics. */
  readonly location = input.required<'menu page' | 'category page'>();
  /**
   * Null asks the parent to clear the filter.
   */
  readonly filterChange = output<string | null>();

  /** For example "Gluten-friendly". */
  protected readonly label = computed(() =>
    this.selectedFilter()
      ?.toLowerCase()
      .replace(/(^| )./g, (start) => start.toUpperCase()),
  );

  protected async openMenuFilterModal(): Promise<void> {
    // Tracked before the modal loads, so the event counts even if the guest then cancels.
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.OpenMenuFilterModal,
      details: { location: this.location() },
    });
    // A tap beside the modal doesn't close it.
    const filter = await this.overlays.show(loadFilterModal(), {}, { backdropDismiss: false });
    // Compares with undefined because null is a real answer, which clears the filter. A check for
    // truthiness would swallow it.
    if (filter !== undefined) this.filterChange.emit(filter);
  }
}
