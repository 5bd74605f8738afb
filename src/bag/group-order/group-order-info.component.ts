import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { GenericModalComponent } from '../../app/overlays/generic-modal.component';

/** Tells who has been invited how it works, before they join. */
@Component({
  selector: 'app-group-order-info',
  template: `
    <app-generic-modal title="Group Order" [contentTemplate]="content" (onXCloseBtn)="close()()" />

    <ng-template #content>
      <div class="content">
        <svg type="24-user-group" class="sign"></svg>
        <h3 class="h5">Hooray for joining a group order! Here's how it works:</h3>
        <ul>
          <li>
            <svg type="24-circle-checkmark-filled" class="icon-size--md"></svg>
            Add items to your bag (yum!)
          </li>
          <li>
            <svg type="24-circle-checkmark-filled" class="icon-size--md"></svg>
            Wait for your host to place your order
          </li>
          <li>
            <svg type="24-circle-checkmark-filled" class="icon-size--md"></svg>
            Sit back and await deliciousness
          </li>
        </ul>
        <button type="button" class="btn--primary" (click)="close()(true)">
          GOT IT, LET'S GO!
        </button>
        <p class="p2">
          FYI: if you already had items in your bag, they'll be cleared out when you join the group
          order.
        </p>
      </div>
    </ng-template>
  `,
  styleUrl: './group-order-window.scss',
  imports: [GenericModalComponent, SvgIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupOrderInfoComponent {
  readonly close = input.required<(isJoining?: true) => void>();
}
