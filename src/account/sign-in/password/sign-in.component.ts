import { Component, ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { readFailure } from '../../../api/failure';
import { AuthenticationActions } from '../../../api/store-actions/authentication-actions';
import { ENVIRONMENT } from '../../../core/config/environment';
import { Login } from '../../../core/user/sign-in-requests';
import { CaptchaComponent } from '../../../shared/forms/captcha.component';
import { emailPatternValidator } from '../../../shared/forms/email-pattern-validator';
import { FieldComponent } from '../../../shared/forms/field.component';
import { scrollToFirstInvalidControl } from '../../../shared/forms/first-invalid-control';
import { SvgIconComponent } from '../../../shared/icon/svg-icon.component';
import { OverlayService } from '../../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';
import { PasswordFieldComponent } from '../../password/password-field.component';
import { SignInEvents } from '../sign-in-events.service';
import { SignInProgress } from '../sign-in-progress.service';
import { HandleRememberMeService } from './handle-remember-me.service';
import { ProviderButtonsComponent } from './provider-buttons.component';

@Component({
  selector: 'app-sign-in',
  templateUrl: './sign-in.component.html',
  styleUrl: '../steps/sign-in-form.scss',
  styles: `
    .memory {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }
  `,
  imports: [
    CaptchaComponent,
    FieldComponent,
    PasswordFieldComponent,
    ProviderButtonsComponent,
    ReactiveFormsModule,
    SvgIconComponent,
    TranslatePipe,
  ],
})
export class SignInComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly router = inject(Router);
  private readonly authentication = inject(AuthenticationActions);
  private readonly progress = inject(SignInProgress);
  private readonly events = inject(SignInEvents);
  private readonly overlays = inject(OverlayService);
  private readonly handleRememberMeService = inject(HandleRememberMeService);

  readonly next = output();

  protected readonly signInForm = new FormGroup({
    email: new FormControl(this.handleRememberMeService.getRememberMeEmailDecrypted() ?? '', {
      nonNullable: true,
      validators: [Validators.required, emailPatternValidator()],
    }),
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
    rememberMe: new FormControl(false, { nonNullable: true }),
  });
  protected readonly busy = this.progress.busy;
  protected readonly error = signal('');
  /** Testers can turn off the captcha with a query parameter. */
  protected readonly hasCaptcha =
    !!inject(ENVIRONMENT).recaptchaKey &&
    !this.router.routerState.snapshot.root.queryParamMap.has('suppresscaptcha');
  private readonly captcha = viewChild(CaptchaComponent);

  /** If there's a captcha, the first call opens it. The captcha then calls this with its token. */
  protected async submitLogin(captchaValue?: string): Promise<void> {
    if (this.busy()) return;
    if (this.signInForm.invalid) return scrollToFirstInvalidControl(this.signInForm, this.host);
    if (!captchaValue && this.hasCaptcha) return this.captcha()?.execute();
    const { email, password, rememberMe } = this.signInForm.getRawValue();
    const login = new Login({ login: email.trim(), password });
    this.error.set('');
    try {
      const user = await this.progress.runExclusive(
        (isCurrent) => this.authentication.authenticate(login, captchaValue, isCurrent),
        () => this.progress.reset(),
      );
      if (!user) return;
      this.handleRememberMeService.rememberAndEncryptEmail({ email: email.trim(), rememberMe });
      this.next.emit();
    } catch (failure) {
      const { message } = readFailure(failure);
      this.error.set(message);
      this.events.loginFailed(message);
    }
  }

  protected async handleForgottenPassword(): Promise<void> {
    await this.overlays.closeAll();
    await this.router.navigateByUrl('/account/forgot-password');
  }
}
