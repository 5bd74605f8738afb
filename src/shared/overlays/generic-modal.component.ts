import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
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

/** The frame of the app's modal screens. It reports its buttons and never closes anything. */
@Component({
  selector: 'app-generic-modal',
  templateUrl: './generic-modal.component.html',
  styleUrl: './generic-modal.component.scss',
  imports: [NgTemplateOutlet, SvgIconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GenericModalComponent {
  readonly title = input('');
  readonly showTitleBar = input(true);
  readonly showBack = input(true);
  readonly showXCloseBtn = input(true);
  readonly contentTemplate = input<TemplateRef<unknown>>();

  // A button is drawn only when somebody listens to it, and only an emitter can tell.
  @Output() readonly onBack = new EventEmitter<void>();
  @Output() readonly onKeyDown = new EventEmitter<KeyboardEvent>();
  @Output() readonly onXCloseBtn = new EventEmitter<void>();

  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');

  constructor() {
    let last = '';
    // The button that has led to the next step goes with the one before, and the focus with it.
    afterRenderEffect(() => {
      const title = this.title();
      if (last && title !== last) this.heading()?.nativeElement.focus({ preventScroll: true });
      last = title;
    });
  }
}
