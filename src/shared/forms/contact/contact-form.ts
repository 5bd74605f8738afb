import { FormControl, FormGroup, Validators } from '@angular/forms';
import { emailPatternValidator } from '../email-pattern-validator';
import { nameValidators } from '../name-field.directive';

/** The person whose name is called at pickup and who gets questions about the order. */
export interface Contact {
  firstName: string;
  lastName: string;
  email: string;
  /** "(555) 234-5678" */
  phone: string;
}

/** The contact that a guest enters at checkout. The confirmation page reads it, too. */
export interface CheckoutContact extends Contact {
  /** Whether the guest wants an account. */
  guestoptin: boolean;
  /**
   * The basket for which the guest entered it. The next basket may be another person's. Undefined
   * if the contact comes from an account.
   */
  basketId?: string;
  /** The fields that a signed-in user changed. */
  editedFields?: (keyof Contact)[];
  /** The user who entered it. Undefined if the guest was signed out. */
  userId?: string;
}

const { required, maxLength, minLength } = Validators;

/** Creates a form for a contact. Call this in an injection context. */
export function createContactForm() {
  const text = (...validators: (typeof required)[]) =>
    new FormControl('', { nonNullable: true, validators: [required, ...validators] });
  return new FormGroup({
    firstName: text(...nameValidators()),
    lastName: text(...nameValidators()),
    email: text(maxLength(60), emailPatternValidator()),
    phone: text(minLength(14)),
  });
}

export type ContactForm = ReturnType<typeof createContactForm>;

/** Removes the spaces that phone keyboards add after a word. */
export function trimContact<Form extends Contact>(form: Form): Form {
  const { firstName, lastName, email } = form;
  return {
    ...form,
    firstName: firstName.trim(),
    lastName: lastName.trim(),
    email: email.trim(),
  };
}
