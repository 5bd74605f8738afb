import type { FormGroup } from '@angular/forms';
import type { Order } from '../../core/order/order';
import type { PaymentBillingAccount, PaymentData } from '../../core/payment/payment-data';
import type { DataOf } from '../../core/record/base-model';
import { showErrors } from '../../shared/forms/show-errors';

/** What an entered way to pay gives to the submission. It is secret: hand it on, and keep none of it. */
export interface TakenPayment {
  account: DataOf<PaymentBillingAccount>;
  /** Sends the record in a way of its own; without it the ordering client does. */
  submit?: (payment: PaymentData) => Promise<Order>;
  /** For analytics, when a new card pays: whose fields have taken it. */
  cardEntry?: CardEntry;
}

export type CardEntry = 'OloPay' | 'Payment-OLO' | 'Payment-PCI';

/** The place that the guest has to mend first, with a word about the fault beside it. */
export interface Unready {
  missing: HTMLElement;
}

/** A form on the page in which the guest enters a way to pay. */
export interface PaymentForm {
  /** Shows what is missing, and answers the first place of it. */
  check(): HTMLElement | undefined;
  /** Whether the guest has entered something. */
  isBegun?(): boolean;
  take?(): Promise<TakenPayment | Unready>;
  /** Shows a refusal that speaks of one of its fields, and answers the field. */
  showRefusal?(message: string): HTMLElement | undefined;
}

/** Checks every field again: what was refused may be right together with what has changed since. */
export function checkAgain(form: FormGroup): void {
  showErrors(form);
  for (const control of Object.values(form.controls)) control.updateValueAndValidity();
}
