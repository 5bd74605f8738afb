import { Component, computed, inject, output, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { map } from 'rxjs';
import { formatPhone } from '../../../shared/forms/phone';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';
import { SignInEvents } from '../sign-in-events.service';
import { SignInProgress } from '../sign-in-progress.service';
import { SignInService } from '../sign-in.service';
import { VerifyCodeComponent } from './verify-code.component';

/** The last step of both login and sign-up: enter the texted code. */
@Component({
  selector: 'app-custom-sign-in',
  templateUrl: './custom-sign-in.component.html',
  styleUrl: './sign-in-form.scss',
  imports: [ReactiveFormsModule, TranslatePipe, VerifyCodeComponent],
})
export class CustomSignInComponent {
  private readonly signIn = inject(SignInService);
  private readonly progress = inject(SignInProgress);
  private readonly events = inject(SignInEvents);

  readonly next = output();
  private readonly codeField = viewChild.required(VerifyCodeComponent);

  protected readonly signInForm = new FormGroup({
    code: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.pattern(/^\d{6}$/)],
    }),
  });
  /** The same code can be submitted again if the request failed. */
  private readonly isReady = toSignal(
    this.signInForm.statusChanges.pipe(
      map((status) => status === 'VALID' || this.signInForm.hasError('unknown', 'code')),
    ),
  );
  protected readonly busy = this.progress.busy;
  protected readonly canSubmit = computed(() => this.isReady() && !this.busy());
  protected readonly formattedPhone = computed(() => formatPhone(this.progress.phone()));
  protected readonly isSignUp = computed(() => !!this.progress.details());

  protected async handleSubmit(): Promise<void> {
    const { code } = this.signInForm.controls;
    if (code.hasError('unknown')) code.updateValueAndValidity();
    if (code.invalid) return;
    const isSignUp = this.isSignUp();
    const result = await this.signIn.submitCode(code.value);
    if (!result) return;
    if (result.outcome === 'signed-in') {
      this.next.emit();
      return;
    }
    const message = this.codeField().handleResult(result);
    if (!message) return;
    if (isSignUp) this.events.signUpFailed('code', message);
    else this.events.loginFailed(message);
  }
}
