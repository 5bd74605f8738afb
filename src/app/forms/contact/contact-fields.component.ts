import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { FieldErrorsComponent } from '../field-errors.component';
import { NameFieldDirective } from '../name-field.directive';
import { PhoneFieldDirective } from '../phone';
import { TranslatePipe } from '../../texts/translate.pipe';
import { translate } from '../../../core/texts/translate';
import type { ContactForm } from './contact-form';

/** Name, e-mail and phone, each with what is wrong with it once the guest has left it. */
@Component({
  selector: 'app-contact-fields',
  templateUrl: './contact-fields.component.html',
  styleUrl: './contact-fields.component.scss',
  imports: [
    FieldErrorsComponent,
    NameFieldDirective,
    PhoneFieldDirective,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactFieldsComponent {
  readonly form = input.required<ContactForm>();
  readonly only = input<'names' | 'phone'>();
  /** What the phone number is for. */
  readonly phoneReason = input('Order.Checkout.phone_reason');

  protected readonly profane = translate('Error.profane', { prefix: 'Oops: ' });
}
