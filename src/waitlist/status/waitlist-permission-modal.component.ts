/*
 * Explains automatic check-in and lets the guest accept or decline it. Both inputs are signals
 * that hold functions, which is why they are called twice: the first call reads the input, the
 * second runs the function. Accepting runs the permission request of the page that opened the
 * modal, and its result decides whether the modal closes. Declining and the X button close it
 * without asking for anything.
 */
import { Component, input } from '@angular/core';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Offers automatic check-in, which needs access to the location. */
@Component({
  selector: 'app-waitlist-permission-modal',
  template: `
    <app-generic-modal
      title="Waitlist.auto_check_in.title"
      [contentTemplate]="content"
      (onXCloseBtn)="close()()"
    />
    <ng-template #content>
      <div class="body">
        <img
          src="/assets/images/woodcut_illustrations/avocado_pin.webp"
          alt=""
          width="240"
          height="160"
        />
        <h3 class="h5">{{ 'Waitlist.auto_check_in.reasons' | translate }}</h3>
        <ul>
          <li>
            <svg type="24-circle-checkmark-filled" class="icon-size--md"></svg>
            {{ 'Waitlist.auto_check_in.by_itself' | translate }}
          </li>
          <li>
            <svg type="24-circle-checkmark-filled" class="icon-size--md"></svg>
            {{ 'Waitlist.auto_check_in.no_host' | translate }}
          </li>
        </ul>
        <button type="button" class="btn--primary" (click)="agree()">
          {{ 'Common.Labels.Continue' | translate }}
        </button>
        <button type="button" class="linkbtn--sm" (click)="close()()">
          {{ 'Common.Labels.no_thanks' | translate }}
        </button>
      </div>
    </ng-template>
  `,
  styles: `
    @use 'modals' as *;

    .body {
      @include modal-body;
      display: grid;
      gap: var(--space-standard);
      justify-items: center;
      text-align: center;
    }

    ul {
      display: grid;
      padding: 0;
      margin: 0;
      gap: var(--space-xs);
      list-style: none;
      text-align: start;
    }

    li {
      display: flex;
      align-items: center;
      gap: var(--space-xs);
    }

    .btn--primary {
      width: 100%;
    }

    .linkbtn--sm {
      min-height: var(--touch-size);
    }
  `,
  imports: [GenericModalComponent, SvgIconComponent, TranslatePipe],
})
export class WaitlistPermissionModalComponent {
  /** Asks for location access. Resolves to whether the guest allowed it. */
  readonly requestPermission = input.required<() => Promise<boolean>>();
  /**
   * Required like the request above: Angular throws if either is read before it has been set, so
   * whoever opens the modal must supply both.
   */
  readonly close = input.required<() => void>();

  /** Stays open if the guest refuses, so they can try again. */
  protected async agree(): Promise<void> {
    // The modal stays open while the phone asks for permission. The status page's request resolves
    // to false on errors too, so a failure leaves the modal open just like a refusal.
    if (await this.requestPermission()()) this.close()();
  }
}
