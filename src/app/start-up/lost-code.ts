import { inject, Injectable } from '@angular/core';
import { filter, fromEvent, tap, throttleTime } from 'rxjs';
import { translate } from '../../core/texts/translate';
import { ToastService } from '../../shared/toasts/toast.service';

/** As Chromium, Firefox and Safari say it. */
const lost = /import\w* (a )?module/i;

/** Much code comes with the first tap that needs it. Where a weak connection loses it, the guest hears of it. */
@Injectable({ providedIn: 'root' })
export class LostCode {
  private readonly toasts = inject(ToastService);

  /** Watches for as long as it is subscribed to. */
  readonly watch = fromEvent<PromiseRejectionEvent>(window, 'unhandledrejection').pipe(
    // Until the first tap the app loads only what nobody has asked for.
    filter(({ reason }) => lost.test(String(reason)) && navigator.userActivation?.hasBeenActive),
    // What one tap asks for can be in several files.
    throttleTime(4000),
    tap(() => this.toasts.presentFailure(translate('Error.not_loaded'))),
  );
}
