import { Component, inject, input } from '@angular/core';
import type { KnownDetails } from '../../shared/area-services';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { SignInProgress } from './sign-in-progress.service';
import { SignInStepsComponent } from './steps/sign-in-steps.component';

/** The sign-in as a modal. */
@Component({
  selector: 'app-sign-in-modal',
  template: `
    <button
      type="button"
      class="btn--floating"
      [attr.aria-label]="'Common.Labels.close_modal' | translate"
      (click)="close()()"
    >
      <svg type="32-close" class="icon-size--lg"></svg>
    </button>
    <app-sign-in-steps
      [userDetails]="known()"
      [canCancel]="asksForPhone"
      (next)="closeIfSignedIn()"
      (cancelled)="cancel()"
    />
  `,
  styleUrl: './sign-in-modal.component.scss',
  imports: [SignInStepsComponent, SvgIconComponent, TranslatePipe],
})
export class SignInModalComponent {
  private readonly progress = inject(SignInProgress);

  readonly known = input<KnownDetails>({});
  readonly close = input.required<() => void>();

  /**
   * False if the modal opened with a known phone number. Then there is no first step to return to,
   * and after an order, "Cancel" could seem to cancel the order.
   */
  protected readonly asksForPhone = this.progress.state() === 'nothing';

  protected closeIfSignedIn(): void {
    if (this.progress.state() === 'signed-in') this.close()();
  }

  /**
   * Returns to the first step, where the guest can correct their phone number. There, it closes
   * the modal.
   */
  protected cancel(): void {
    if (this.progress.state() === 'nothing') this.close()();
    else this.progress.reset();
  }
}
