import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { GenericModalComponent } from '../../app/overlays/generic-modal.component';

/** The window that asks how and when the guest wants the food. */
@Component({
  selector: 'app-custom-mode-selection',
  template: `<app-generic-modal
    [title]="currentMode() === 'time' ? 'Order.order_time' : 'Order.select_order_type'"
    [showBack]="false"
    [showXCloseBtn]="showCloseBtn()"
    (onXCloseBtn)="close()(false)"
  />`,
  imports: [GenericModalComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomModeSelectionComponent {
  readonly currentMode = input<'handoff' | 'time'>('time');
  readonly errMessage = input<string | null>(null);
  readonly hideHandOffSelection = input(false);
  readonly showCloseBtn = input(true);
  readonly showBackBtn = input(true);
  readonly showChangeLink = input(false);
  readonly close = input.required<(saved: boolean) => void>();
}
