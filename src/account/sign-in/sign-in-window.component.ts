import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { KnownDetails } from '../../app/account/account.service';
import { SignInProgress } from './sign-in-progress.service';
import { SignInStepsComponent } from './steps/sign-in-steps.component';

/** The way into an account over another page. */
@Component({
  selector: 'app-sign-in-window',
  template: `
    <app-sign-in-steps [userDetails]="known()" (next)="goOn()" (cancelled)="cancel()" />
  `,
  styleUrl: './sign-in-window.component.scss',
  imports: [SignInStepsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignInWindowComponent {
  private readonly progress = inject(SignInProgress);

  readonly known = input<KnownDetails>({});
  readonly close = input.required<() => void>();

  protected goOn(): void {
    if (this.progress.state() === 'signed-in') this.close()();
  }

  /** Whoever has mistyped their number gets another try. */
  protected cancel(): void {
    if (this.progress.state() === 'nothing') this.close()();
    else this.progress.startAnew();
  }
}
