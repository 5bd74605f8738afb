import { Component, input } from '@angular/core';
import {
  FormControl,
  FormGroup,
  ReactiveFormsModule,
  ValidatorFn,
  Validators,
} from '@angular/forms';
import { FieldErrorsComponent } from '../../shared/forms/field-errors.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { MarketingSiteLinkDirective } from '../../shared/shell/marketing-site-link.directive';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

const choice = (...validators: ValidatorFn[]) =>
  new FormControl(false, { nonNullable: true, validators });

export const agreementControls = () => ({
  termsAndConditions: choice(Validators.requiredTrue),
  emailOptIn: choice(),
});

/**
 * Checkboxes for new users: the terms, e-mails and, if the form has a control for it, text
 * messages.
 */
@Component({
  selector: 'app-agreements',
  templateUrl: './agreements.component.html',
  styles: `
    :host {
      display: grid;
      font-size: var(--text-body-sm);
      gap: var(--space-sm);
      line-height: var(--line-height-lg);
    }
  `,
  imports: [
    FieldErrorsComponent,
    MarketingSiteLinkDirective,
    ReactiveFormsModule,
    SvgIconComponent,
    TranslatePipe,
  ],
})
export class AgreementsComponent {
  /** The form may have other controls too. */
  readonly form = input.required<
    FormGroup & {
      controls: ReturnType<typeof agreementControls> & { smsOptIn?: FormControl<boolean> };
    }
  >();
}
