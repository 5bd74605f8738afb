import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { KnownDetails } from '../../shared/area-windows';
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

  /** Where a screen has given the number, there is no first step to go back to. */
  private readonly asksForNumber = this.progress.state() === 'nothing';

  protected goOn(): void {
    if (this.progress.state() === 'signed-in') this.close()();
  }

  /** Whoever has mistyped their number gets another try. */
  protected cancel(): void {
    if (!this.asksForNumber || this.progress.state() === 'nothing') this.close()();
    else this.progress.startAnew();
  }
}
