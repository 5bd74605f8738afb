import { Component, ElementRef, inject, input, OnInit } from '@angular/core';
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
import { Contact, createContactForm, trimContact } from './contact-form';

/** What the guest saved. `birthday` is only set if the guest entered a new one, as "MM/DD". */
export interface EditedContact extends Contact {
  birthday?: string;
}

/**
 * Edits the contact of an order or, in the account settings, the user's name and birthday. Works on
 * a copy, which is returned when the guest saves.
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
})
export class CustomContactInfoModalComponent implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly localAppStateActions = inject(LocalAppStateActions);

  readonly formData = input.required<Contact>();
  readonly layout = input<'checkout' | 'settings'>('checkout');
  /** The user's birthday as "MM/DD". Once set, it can't be changed here. */
  readonly userBday = input<string | null>();
  readonly close = input.required<(edited?: EditedContact) => void>();

  protected readonly contactForm = createContactForm();
  protected readonly birthday = new FormControl('', {
    nonNullable: true,
    validators: birthdayValidator(),
  });

  ngOnInit(): void {
    this.contactForm.setValue(this.formData());
    if (this.layout() !== 'checkout') {
      // These fields are hidden, so the guest couldn't fix their errors.
      this.contactForm.controls.email.disable();
      this.contactForm.controls.phone.disable();
      this.acceptCurrentNames();
    }
    // A name from an account, such as "Reyes, Jr.", can be invalid for orders.
    if (this.contactForm.invalid) showErrors(this.contactForm);
  }

  /** Accepts the names that the account already has, so that the guest can add a birthday. */
  private acceptCurrentNames(): void {
    const { firstName, lastName } = this.contactForm.controls;
    for (const field of [firstName, lastName]) {
      const { value: current, validator } = field;
      field.setValidators((name) => (name.value === current ? null : validator!(name)));
      field.updateValueAndValidity();
    }
  }

  protected onSave(event: Event): void {
    event.preventDefault();
    this.birthday.markAsTouched();
    if (this.contactForm.invalid) scrollToFirstInvalidControl(this.contactForm, this.element);
    if (this.contactForm.invalid || this.birthday.invalid) return;
    if (this.layout() === 'settings') this.report();
    const birthday = this.birthday.value;
    this.close()({ ...trimContact(this.contactForm.getRawValue()), ...(birthday && { birthday }) });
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
