import { inject, Injectable } from '@angular/core';
import { SignalsService } from '../core/signals/signals.service';
import { GenericEvent } from '../core/state/event-state/event-payloads';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';

/** Notes what the guest is about to do on the sign-in page, and where they have decided it. */
@Injectable({ providedIn: 'root' })
export class StartSignIn {
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly signalsService = inject(SignalsService);
  private readonly eventStateActions = inject(EventStateActions);

  begin(mode: 'login' | 'signup', place: 'dashboard' | 'onboarding'): void {
    this.localAppStateActions.setAuthenticationMode(mode);
    this.signalsService.setAuthStartedAt(place);
    const event = mode === 'login' ? 'login_start' : 'sign_up_start';
    this.eventStateActions.genericEvent(new GenericEvent({ event, params: {} }));
  }
}
