import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { SignalsService } from '../core/signals/signals.service';
import { setRedirect } from '../core/state/app-state/app-state.actions';
import { GenericEvent } from '../core/state/event-state/event-payloads';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';

/** Prepares the sign-in page: it should offer login or sign-up, and return to the current page. */
@Injectable({ providedIn: 'root' })
export class StartSignIn {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly signalsService = inject(SignalsService);
  private readonly eventStateActions = inject(EventStateActions);

  /** Call this when the guest taps a link to the sign-in page. `place` is for the analytics. */
  begin(mode: 'login' | 'signup', place: 'dashboard' | 'onboarding'): void {
    this.localAppStateActions.setAuthenticationMode(mode);
    this.store.dispatch(setRedirect(this.router.url));
    this.signalsService.setAuthStartedAt(place);
    const event = mode === 'login' ? 'login_start' : 'sign_up_start';
    this.eventStateActions.genericEvent(new GenericEvent({ event, params: {} }));
  }
}
