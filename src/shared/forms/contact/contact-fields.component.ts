import { booleanAttribute, Component, computed, input } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { translate } from '../../../core/texts/translate';
import { FieldComponent } from '../field.component';
import { NameFieldDirective } from '../name-field.directive';
import { PhoneFieldDirective } from '../phone';
import type { Contact, ContactForm } from './contact-form';

type Field = keyof Contact;
const all: Field[] = ['firstName', 'lastName', 'email', 'phone'];

const labels: Record<Field, string> = {
  firstName: 'Placeholders.first_name',
  lastName: 'Placeholders.last_name',
  email: 'Common.Labels.Email',
  phone: 'Common.Labels.Phone',
};
const nameErrorTexts = {
  maxlength: 'Error.other_forms.first_name_max',
  pattern: 'Error.please_dont_use_symbols',
  isprofane: translate('Error.profane', { prefix: translate('Error.profane_prefix') }),
};
const errorTexts: Record<Field, Record<string, string>> = {
  firstName: { ...nameErrorTexts, required: 'Error.required_input.please_enter_first_name' },
  lastName: {
    ...nameErrorTexts,
    required: 'Error.required_input.please_enter_last_name',
    maxlength: 'Error.other_forms.last_name_max',
  },
  email: {
    required: 'Error.email_errors.please_enter_email',
    pattern: 'Error.email_errors.enter_valid_email',
    maxlength: 'Error.email_errors.email_not_be_more_than',
  },
  phone: {
    required: 'Error.required_input.please_enter_phone',
    minlength: 'Error.required_input.please_enter_phone',
  },
};

/** Checkout uses other texts for these errors. */
const orderErrorTexts = {
  ...errorTexts,
  email: { ...errorTexts.email, required: 'Error.email_errors.email_required' },
  phone: { ...errorTexts.phone, required: 'Error.required_input.phone_required' },
};

/** Fields for name, email and phone, or for some of them. */
@Component({
  selector: 'app-contact-fields',
  templateUrl: './contact-fields.component.html',
  styleUrl: './contact-fields.component.scss',
  imports: [FieldComponent, NameFieldDirective, PhoneFieldDirective, ReactiveFormsModule],
})
export class ContactFieldsComponent {
  /** The form may have other controls, too. */
  readonly form = input.required<FormGroup & Pick<ContactForm, 'controls'>>();
  readonly fields = input(all, { transform: (fields?: Field[]) => fields ?? all });
  /**
   * The prefix of the field IDs, which must be unique: a form below this modal may have the same
   * fields.
   */
  readonly prefix = input.required<string>();
  /** Explains what the phone number is for. */
  readonly phoneReason = input('');

  readonly forOrder = input(false, { transform: booleanAttribute });

  protected readonly labels = labels;
  protected readonly errorTexts = computed(() => (this.forOrder() ? orderErrorTexts : errorTexts));
}
