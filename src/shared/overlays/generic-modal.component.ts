import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  ElementRef,
  EventEmitter,
  input,
  Output,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { SvgIconComponent } from '../icon/svg-icon.component';
import { TranslatePipe } from '../texts/translate.pipe';

/** The frame of most modals. It reports clicks on its buttons, but never closes the modal itself. */
@Component({
  selector: 'app-generic-modal',
  templateUrl: './generic-modal.component.html',
  styleUrl: './generic-modal.component.scss',
  imports: [NgTemplateOutlet, SvgIconComponent, TranslatePipe],
})
export class GenericModalComponent {
  readonly title = input('');
  readonly showTitleBar = input(true);
  readonly showBack = input(true);
  readonly showXCloseBtn = input(true);
  readonly contentTemplate = input<TemplateRef<unknown>>();

  // The template only shows buttons that have a listener. Only an `EventEmitter` can tell.
  @Output() readonly onBack = new EventEmitter<void>();
  @Output() readonly onKeyDown = new EventEmitter<KeyboardEvent>();
  @Output() readonly onXCloseBtn = new EventEmitter<void>();

  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');

  constructor() {
    let last = '';
    // In a modal with several steps, the button that was pressed disappears with its step. So move
    // the focus to the new title.
    afterRenderEffect(() => {
      const title = this.title();
      if (last && title !== last) this.heading()?.nativeElement.focus({ preventScroll: true });
      last = title;
    });
  }
}
