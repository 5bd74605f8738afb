/*
 * Shows a finished wait text and colors it through a class on the host element, which is derived
 * from the upper end of the wait.
 */
import { Component, computed, input } from '@angular/core';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** A badge with the wait time for a table, or "Closed". */
@Component({
  selector: 'app-wait-time',
  template: `
    @if (isClosed()) {
      <span>{{ 'Location.closed' | translate }}</span>
    } @else {
      <svg type="16-time" class="icon-size--base"></svg>
      <span>{{ text() }}</span>
    }
  `,
  styleUrl: './wait-time.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
  host: { '[class]': 'band()' },
})
export class WaitTimeComponent {
  readonly text = input<string>();
  readonly maxWait = input<number>();
  readonly isClosed = input(false);

  /**
   * Closed wins over any wait time. Upper limits are inclusive: 15 gives "under15", 30 gives
   * "btw15-30" and 31 gives "over30". Without a number there is no class.
   */
  protected readonly band = computed(() => {
    const maxWait = this.maxWait();
    if (this.isClosed()) return 'closed';
    if (maxWait === undefined) return '';
    if (maxWait > 30) return 'over30';
    return maxWait > 15 ? 'btw15-30' : 'under15';
  });
}
