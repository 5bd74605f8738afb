import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { SvgIconComponent } from '../icon/svg-icon.component';
import { CmsHtmlDirective } from '../texts/cms-html.directive';

// Pixels, the width as in the style sheet.
const width = 288;
const edge = 16;
const gap = 8;

let count = 0;

/** An information icon, and the note that it opens. */
@Component({
  selector: 'app-custom-tooltip',
  templateUrl: './custom-tooltip.component.html',
  styleUrl: './custom-tooltip.component.scss',
  imports: [CmsHtmlDirective, SvgIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomTooltipComponent {
  readonly textMessage = input('');
  /** Markup; it is sanitised, and shown in place of the plain text. */
  readonly htmlMessage = input('');
  /** What the icon explains, for those who do not see it. */
  readonly label = input('More information');

  protected readonly id = `tooltip-${count++}`;

  /** Below the icon, or above it in the lower half of the window. */
  protected place({ style }: HTMLElement, icon: HTMLElement): void {
    const { left, top, bottom } = icon.getBoundingClientRect();
    const isLow = top > innerHeight / 2;
    style.left = `${Math.max(edge, Math.min(left, innerWidth - width - edge))}px`;
    style.top = isLow ? 'auto' : `${bottom + gap}px`;
    style.bottom = isLow ? `${innerHeight - top + gap}px` : 'auto';
  }
}
