import type { FormGroup } from '@angular/forms';
import type { Order } from '../../core/order/order';
import type { PaymentBillingAccount, PaymentData } from '../../core/payment/payment-data';
import type { DataOf } from '../../core/record/base-model';
import { showErrors } from '../../shared/forms/show-errors';

/** Payment data from a form. Contains card data: pass it on, never store or log it. */
export interface CollectedPayment {
  account: DataOf<PaymentBillingAccount>;
  /** Submits the payment if it doesn't use the standard request. */
  submit?: (payment: PaymentData) => Promise<Order>;
  /** For analytics: the provider of the card fields, if a new card pays. */
  cardEntry?: CardEntry;
}

export type CardEntry = 'OloPay' | 'Payment-OLO' | 'Payment-PCI';

/** The first element with missing or wrong input. The page shows the error next to it. */
export interface MissingInput {
  missing: HTMLElement;
}

/** A form on the page in which the guest enters a way to pay. */
export interface PaymentForm {
  /** Shows all errors and returns the first element that has one. */
  check(): HTMLElement | undefined;
  /** Whether the guest has entered something. */
  hasInput?(): boolean;
  collectPayment?(): Promise<CollectedPayment | MissingInput>;
  /** Shows a rejection message at the field that it is about, and returns that field. */
  showRejection?(message: string): HTMLElement | undefined;
}

/** Revalidates all fields: a rejected value may be right now that another field has changed. */
export function checkAgain(form: FormGroup): void {
  showErrors(form);
  for (const control of Object.values(form.controls)) control.updateValueAndValidity();
}
