import {
  afterNextRender,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from './translate.pipe';

/** Shows the first lines of a text and, if there are more, a button to expand it. */
@Component({
  selector: 'app-folded-text',
  template: `
    <p #paragraph [class.folded]="!isOpen()">{{ text() }}</p>
    @if (isTooLong()) {
      <button type="button" (click)="isOpen.set(!isOpen())">
        {{ (isOpen() ? 'Common.Labels.show_less' : 'Common.Labels.show_more') | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    // Pages can set the number of lines and the color of the button.
    .folded {
      display: -webkit-box;
      overflow: hidden;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: var(--lines, 3);
    }

    button {
      min-height: var(--touch-size);
      color: var(--more-color, var(--color-nautical));
      font-weight: var(--font-weight-bold);
      text-decoration: underline;
    }
  `,
  imports: [TranslatePipe],
})
export class FoldedTextComponent {
  private readonly paragraph = viewChild.required<ElementRef<HTMLElement>>('paragraph');
  readonly text = input.required<string | null>();

  protected readonly isOpen = signal(false);
  protected readonly isTooLong = signal(false);

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const { nativeElement: text } = this.paragraph();
      const sizes = new ResizeObserver(() => {
        if (!this.isOpen()) this.isTooLong.set(text.scrollHeight > text.clientHeight + 7);
      });
      sizes.observe(text);
      destroyRef.onDestroy(() => sizes.disconnect());
    });
  }
}
