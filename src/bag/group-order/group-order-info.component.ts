/*
 * Lists what a guest can expect from a group order and reports the decision through `close`. The
 * join button passes `true`, while the modal's X passes nothing, so the invitation page can take a
 * missing result as a no. Nothing is joined or cleared here: the page that opened the modal does
 * that after the answer.
 */
import { Component, inject, input } from '@angular/core';
import { isHosting } from '../../core/group-order/group-order';
import { StoreHandle } from '../../core/state/root-state';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Explains group orders to invited guests before they join. */
@Component({
  selector: 'app-group-order-info',
  template: `
    <app-generic-modal
      title="Grouporder.title"
      [contentTemplate]="content"
      (onXCloseBtn)="close()()"
    />

    <ng-template #content>
      <div class="content">
        <svg type="24-user-group" class="sign"></svg>
        <h3 class="h5">{{ 'Grouporder.guest.heading' | translate }}</h3>
        <ul>
          <li>
            <svg type="24-circle-checkmark-filled" class="icon-size--md"></svg>
            {{ 'Grouporder.guest.add' | translate }}
          </li>
          <li>
            <svg type="24-circle-checkmark-filled" class="icon-size--md"></svg>
            {{ 'Grouporder.guest.wait' | translate }}
          </li>
          <li>
            <svg type="24-circle-checkmark-filled" class="icon-size--md"></svg>
            {{ 'Grouporder.guest.enjoy' | translate }}
          </li>
        </ul>
        <button type="button" class="btn--primary" (click)="close()(true)">
          {{ 'Grouporder.guest.join' | translate }}
        </button>
        <p class="p2">{{ 'Grouporder.guest.bag_is_cleared' | translate }}</p>
        @if (isHosting) {
          <p class="p2">{{ 'Grouporder.friends_depend_on_you' | translate }}</p>
        }
      </div>
    </ng-template>
  `,
  styleUrl: './group-order-modal.scss',
  imports: [GenericModalComponent, SvgIconComponent, TranslatePipe],
})
export class GroupOrderInfoComponent {
  /**
   * The input holds a function, so the template calls it twice: `close()` reads the input and the
   * second pair of brackets runs it.
   */
  readonly close = input.required<(isJoining?: true) => void>();

  /**
   * Read once when the modal opens. A guest who is hosting a group order themselves gets an extra
   * paragraph about the friends who depend on them.
   */
  protected readonly isHosting = isHosting(inject(StoreHandle).getValue());
}
