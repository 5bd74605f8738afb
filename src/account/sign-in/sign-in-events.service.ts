import { inject, Injectable } from '@angular/core';
import { SignalsService } from '../../core/signals/signals.service';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { TrackingEventType } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import type { User } from '../../core/user/user';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';

/** Sends analytics events about sign-ins, sign-ups and their errors. */
@Injectable({ providedIn: 'root' })
export class SignInEvents {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly signalsService = inject(SignalsService);

  loggedInEvent(method: string): void {
    this.reportUser(method);
    this.eventStateActions.accountLogin({ type: method, success: true });
  }

  /** Like `loggedInEvent()`, for flows that report the login itself. */
  reportUser(method: string): void {
    this.localAppStateActions.setTrackingEvent({
      type: TrackingEventType.LoggedIn,
      details: {
        method,
        source: this.signalsService.authStartedAt(),
        authData: this.profileWithoutTokens(),
      },
    });
  }

  accountCreated(method: string, { emailOptIn }: { emailOptIn: boolean }): void {
    this.eventStateActions.accountCreated({ event: 'sign_up', success: true, type: method });
    if (!emailOptIn) return;
    const today = new Date(clock.now()).toISOString().slice(0, 10);
    this.send({ event: 'optin_email', params: { optin_date: today, optin_location: 'signup' } });
  }

  loginFailed(message: string): void {
    this.send({ event_name: 'login_error', params: { error_message: message } });
  }

  signUpFailed(field: 'phone' | 'email' | 'code', message: string): void {
    const params = { form_field_name: field, error_message: message };
    this.send({ event_name: 'sign_up_error', params });
  }

  /** For the password form, whose errors don't name a field. */
  signUpRefused(message: string): void {
    const params = { step_name: 'main', error_message: message };
    this.send({ event_name: 'sign_up_error', params });
  }

  signUpStarted(): void {
    this.send({ event: 'sign_up_start', params: {} });
  }

  private send(event: Partial<GenericEvent>): void {
    this.eventStateActions.genericEvent(new GenericEvent(event));
  }

  private profileWithoutTokens(): Partial<User> {
    const { firstname, lastname, emailaddress, phone, favouriteLocationExtrefs, birthday } =
      this.store.getValue().appState.authentication ?? {};
    return { firstname, lastname, emailaddress, phone, favouriteLocationExtrefs, birthday };
  }
}
