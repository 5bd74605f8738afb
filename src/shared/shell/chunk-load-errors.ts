import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { filter, fromEvent, tap, throttleTime } from 'rxjs';
import { translate } from '../../core/texts/translate';
import { UtilitiesService } from '../platform/utilities.service';
import { ToastService } from '../toasts/toast.service';

/** As Chromium, Firefox and Safari say it. */
const lost = /import\w* (a )?module/i;

/**
 * Much code comes with the first tap that needs it. Where a weak connection loses it, the guest hears of
 * it. Where the host has another release by now, it is gone for good, and the app is loaded anew.
 */
@Injectable({ providedIn: 'root' })
export class ChunkLoadErrors {
  private readonly toasts = inject(ToastService);
  private readonly router = inject(Router);
  private readonly utilities = inject(UtilitiesService);

  /** Watches for as long as it is subscribed to. */
  readonly watch = fromEvent<PromiseRejectionEvent>(window, 'unhandledrejection').pipe(
    // Until the first tap the app loads only what nobody has asked for.
    filter(({ reason }) => lost.test(String(reason)) && navigator.userActivation?.hasBeenActive),
    // What one tap asks for can be in several files.
    throttleTime(4000),
    tap(() => this.tell()),
  );

  /** For what a tap opens. */
  tell(): void {
    this.toasts.presentFailure(translate('Error.not_loaded'));
    void this.takeUpRelease(() => location.reload());
  }

  /** For a page. */
  tellOfPage(address: string): void {
    const look = { icon: '24-info' };
    this.toasts.presentToast(translate('Error.page_not_loaded'), true, 0, look);
    const { url } = this.router;
    const hasGoneOn = () => this.router.url !== url;
    void this.takeUpRelease(() => (hasGoneOn() ? location.reload() : location.assign(address)));
  }

  private async takeUpRelease(load: () => void): Promise<void> {
    if (!(await hasOtherRelease())) return;
    // The bag survives it, but a kiosk keeps nothing: in the middle of a visit, the guest decides.
    const isBetweenGuests = this.router.url === '/home';
    if (this.utilities.isPersonalDevice() || isBetweenGuests) return load();
    const link = { text: translate('Kiosk.start_over'), opens: '/home' };
    this.toasts.presentToast(translate('Kiosk.updated'), true, 0, { icon: '24-info', link });
  }
}

/** Each release begins with a script of another name. */
async function hasOtherRelease(): Promise<boolean> {
  const options = { cache: 'no-store', signal: AbortSignal.timeout(5000) } as const;
  const page = await fetch('/', options).then(
    (answer) => answer.text(),
    () => '',
  );
  const current = firstScriptIn([...document.scripts].map(({ src }) => src).join(' '));
  const next = firstScriptIn(page);
  return !!current && !!next && current !== next;
}

function firstScriptIn(text: string): string | undefined {
  return /\bmain-[\w-]+\.js/.exec(text)?.[0];
}
