import { Component, input } from '@angular/core';
import { SvgIconComponent } from '../icon/svg-icon.component';
import { CmsHtmlDirective } from '../texts/cms-html.directive';
import { TranslatePipe } from '../texts/translate.pipe';

let count = 0;

/** An information icon that opens a note. */
@Component({
  selector: 'app-custom-tooltip',
  templateUrl: './custom-tooltip.component.html',
  styleUrl: './custom-tooltip.component.scss',
  imports: [CmsHtmlDirective, SvgIconComponent, TranslatePipe],
})
export class CustomTooltipComponent {
  readonly textMessage = input('');
  /** HTML, which is sanitized and shown instead of `textMessage`. */
  readonly htmlMessage = input('');
  /** Describes what the icon explains, for screen readers. */
  readonly label = input('Common.Labels.more_information');

  protected readonly id = `tooltip-${count++}`;

  /**
   * Places the note below the icon, or above it if the icon is in the lower half of the window.
   * Uses percentages, which also work on zoomed pages.
   */
  protected place({ style }: HTMLElement, icon: HTMLElement): void {
    const { left, top, bottom } = icon.getBoundingClientRect();
    const isLow = top > innerHeight / 2;
    const past = (pixels: number) => `calc(${(100 * pixels) / innerHeight}% + 8px)`;
    style.left = `clamp(16px, ${(100 * left) / innerWidth}%, 100% - 288px - 16px)`;
    style.top = isLow ? 'auto' : past(bottom);
    style.bottom = isLow ? past(innerHeight - top) : 'auto';
  }
}
