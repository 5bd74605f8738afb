import { Component, input } from '@angular/core';
import { SvgIconComponent } from '../icon/svg-icon.component';
import { TranslatePipe } from '../texts/translate.pipe';
import { GenericModalComponent } from './generic-modal.component';

/** A small modal with a message or a question. The caller closes it. */
@Component({
  selector: 'app-generic-popup',
  templateUrl: './generic-popup.component.html',
  styleUrl: './generic-popup.component.scss',
  imports: [GenericModalComponent, SvgIconComponent, TranslatePipe],
})
export class GenericPopupComponent {
  readonly title = input('');
  /** May contain HTML, which is sanitized. */
  readonly description = input('');
  readonly okButtonText = input('Common.Labels.Ok');
  readonly cancelButtonText = input<string | null>('Common.Labels.Cancel');
  readonly iconType = input('');
  readonly showXCloseBtn = input(true);
  readonly onOk = input<() => void>();
  readonly onCancel = input<() => void>();
  readonly onClose = input<() => void>();
}
