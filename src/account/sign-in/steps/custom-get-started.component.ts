import { Component, computed, inject, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { readFailure } from '../../../api/failure';
import { NativeDevice } from '../../../core/device/native-device';
import { FieldComponent } from '../../../shared/forms/field.component';
import { phoneDigits, PhoneFieldDirective } from '../../../shared/forms/phone';
import { SvgIconComponent } from '../../../shared/icon/svg-icon.component';
import { OverlayService } from '../../../shared/overlays/overlay.service';
import { UtilitiesService } from '../../../shared/platform/utilities.service';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';
import { ProviderSignIn, SignInProvider } from '../provider-sign-in.service';
import { SignInProgress } from '../sign-in-progress.service';
import { SignInService } from '../sign-in.service';

/** The first step: enter a phone number, or continue with Apple or Google. */
@Component({
  selector: 'app-custom-get-started',
  templateUrl: './custom-get-started.component.html',
  styleUrl: './sign-in-form.scss',
  imports: [
    FieldComponent,
    PhoneFieldDirective,
    ReactiveFormsModule,
    SvgIconComponent,
    TranslatePipe,
  ],
})
export class CustomGetStartedComponent {
  private readonly signIn = inject(SignInService);
  private readonly providerSignIn = inject(ProviderSignIn);
  private readonly progress = inject(SignInProgress);
  private readonly overlays = inject(OverlayService);

  readonly next = output();

  protected readonly getStartedForm = new FormGroup({
    phone: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.minLength(14)],
    }),
  });
  private readonly status = toSignal(this.getStartedForm.statusChanges);
  protected readonly busy = this.progress.busy;
  protected readonly canContinue = computed(() => this.status() === 'VALID' && !this.busy());
  /** Never at kiosks, because Apple and Google would remember the guest's account there. */
  protected readonly offersProviders = inject(UtilitiesService).isPersonalDevice();
  /** Apple requires its button only in apps on its own phones. */
  protected readonly offersApple = inject(NativeDevice).platformName !== 'android';
  protected readonly purpose = computed(() => {
    const mode = this.progress.mode();
    if (!mode) return 'Account.purpose.both';
    return mode === 'login' ? 'Account.purpose.login' : 'Account.purpose.signup';
  });

  protected async submitPhoneNumber(): Promise<void> {
    if (this.getStartedForm.invalid) return;
    const phone = phoneDigits(this.getStartedForm.controls.phone.value);
    const result = await this.signIn.submitPhone(phone);
    if (result?.outcome === 'failed') void this.overlays.alertFailure({ message: result.message });
    else if (result) this.next.emit();
  }

  protected async handleSSO(provider: SignInProvider): Promise<void> {
    try {
      if (await this.providerSignIn.start(provider)) this.next.emit();
    } catch (failure) {
      void this.overlays.alertFailure({ message: readFailure(failure).message });
    }
  }
}
