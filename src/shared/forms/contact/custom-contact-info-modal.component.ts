import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  OnInit,
} from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { BirthdayFieldDirective, birthdayValidator } from '../birthday';
import { FieldComponent } from '../field.component';
import { scrollToFirstInvalidControl } from '../first-invalid-control';
import { showErrors } from '../show-errors';
import { SvgIconComponent } from '../../icon/svg-icon.component';
import { GenericModalComponent } from '../../overlays/generic-modal.component';
import { MarketingSiteLinkDirective } from '../../shell/marketing-site-link.directive';
import { LocalAppStateActions } from '../../state/local-app-state-actions';
import { TranslatePipe } from '../../texts/translate.pipe';
import { TrackingEventType } from '../../../core/state/local-app-state/tracking-event-type';
import { ContactFieldsComponent } from './contact-fields.component';
import { Contact, contactForm, trimmed } from './contact-form';

/** What the guest has saved; a birthday only where a new one was given, as "MM/DD". */
export interface EditedContact extends Contact {
  birthday?: string;
}

/**
 * Edits who gets an order or, for the account's settings, names and birthday. It works on a copy,
 * which it answers when the guest saves.
 */
@Component({
  selector: 'app-custom-contact-info-modal',
  templateUrl: './custom-contact-info-modal.component.html',
  styleUrl: './custom-contact-info-modal.component.scss',
  imports: [
    BirthdayFieldDirective,
    ContactFieldsComponent,
    FieldComponent,
    GenericModalComponent,
    MarketingSiteLinkDirective,
    ReactiveFormsModule,
    SvgIconComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomContactInfoModalComponent implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly localAppStateActions = inject(LocalAppStateActions);

  readonly formData = input.required<Contact>();
  readonly layout = input<'checkout' | 'settings'>('checkout');
  /** "MM/DD". Who has told it once can't change it here. */
  readonly userBday = input<string | null>();
  readonly close = input.required<(edited?: EditedContact) => void>();

  protected readonly contactForm = contactForm();
  protected readonly birthday = new FormControl('', {
    nonNullable: true,
    validators: birthdayValidator(),
  });

  ngOnInit(): void {
    this.contactForm.setValue(this.formData());
    if (this.layout() !== 'checkout') {
      // They are not shown, so they can't be mended.
      this.contactForm.controls.email.disable();
      this.contactForm.controls.phone.disable();
    }
    // An account can have what no order takes: "Reyes, Jr."
    if (this.contactForm.invalid) showErrors(this.contactForm);
  }

  protected onSave(event: Event): void {
    event.preventDefault();
    this.birthday.markAsTouched();
    if (this.contactForm.invalid) scrollToFirstInvalidControl(this.contactForm, this.element);
    if (this.contactForm.invalid || this.birthday.invalid) return;
    if (this.layout() === 'settings') this.report();
    const birthday = this.birthday.value;
    this.close()({ ...trimmed(this.contactForm.getRawValue()), ...(birthday && { birthday }) });
  }

  private report(): void {
    const { firstName, lastName } = this.contactForm.controls;
    const details = {
      ...(firstName.dirty && { first_name: firstName.value }),
      ...(lastName.dirty && { last_name: lastName.value }),
      ...(this.birthday.dirty && { birthday: this.birthday.value }),
    };
    if (!Object.keys(details).length) return;
    const type = TrackingEventType.AccountSettingsUpdate;
    this.localAppStateActions.setTrackingEvent({ type, details });
  }
}
