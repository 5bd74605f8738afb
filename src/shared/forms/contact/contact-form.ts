import { FormControl, FormGroup, Validators } from '@angular/forms';
import { emailPatternValidator } from '../email-pattern-validator';
import { nameValidators } from '../name-field.directive';

/** Whose name is called, and who is reached when there is a question. */
export interface Contact {
  firstName: string;
  lastName: string;
  email: string;
  /** "(555) 234-5678" */
  phone: string;
}

const { required, maxLength, minLength } = Validators;

/** Asks for a contact; call it where services can be injected. */
export function contactForm() {
  const text = (...validators: (typeof required)[]) =>
    new FormControl('', { nonNullable: true, validators: [required, ...validators] });
  return new FormGroup({
    firstName: text(...nameValidators()),
    lastName: text(...nameValidators()),
    email: text(maxLength(60), emailPatternValidator()),
    phone: text(minLength(14)),
  });
}

export type ContactForm = ReturnType<typeof contactForm>;

/** What such a form holds, without the blanks that keyboards leave behind a word. */
export function trimmed<Form extends Contact>(form: Form): Form {
  const { firstName, lastName, email } = form;
  return {
    ...form,
    firstName: firstName.trim(),
    lastName: lastName.trim(),
    email: email.trim(),
  };
}
