import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { filter, fromEvent, tap, throttleTime } from 'rxjs';
import { translate } from '../../core/texts/translate';
import { UtilitiesService } from '../platform/utilities.service';
import { ToastService } from '../toasts/toast.service';

/** The error messages of Chromium, Firefox and Safari. */
const importErrors = /import\w* (a )?module/i;

/**
 * Handles lazy imports that fail. On a weak connection, the guest sees an error message. If the
 * server has a new release, the old files are gone, so the app reloads.
 */
@Injectable({ providedIn: 'root' })
export class ChunkLoadErrors {
  private readonly toasts = inject(ToastService);
  private readonly router = inject(Router);
  private readonly utilities = inject(UtilitiesService);

  /** Handles failed imports that nothing else catches, for as long as this is subscribed to. */
  readonly watch = fromEvent<PromiseRejectionEvent>(window, 'unhandledrejection').pipe(
    // Before the first tap, the app only prefetches, and the guest doesn't miss anything. Older phones
    // can't tell whether the guest has tapped, so they always show the message.
    filter(
      ({ reason }) =>
        importErrors.test(String(reason)) && navigator.userActivation?.hasBeenActive !== false,
    ),
    // One tap can import several files.
    throttleTime(4000),
    tap(() => this.handleFailure()),
  );

  /** Tells the guest that something didn't open after a tap. */
  handleFailure(): void {
    if (this.isNoticeShown) return;
    this.toasts.presentFailure(translate('Error.not_loaded'));
    void this.loadNewRelease(() => location.reload());
  }

  /** Tells the guest that a page didn't open. */
  handlePageFailure(pageUrl: string): void {
    if (this.isNoticeShown) return;
    const look = { icon: '24-info' };
    this.toasts.presentToast(translate('Error.page_not_loaded'), true, 0, look);
    const { url } = this.router;
    const hasMovedOn = () => this.router.url !== url;
    void this.loadNewRelease(() => (hasMovedOn() ? location.reload() : location.assign(pageUrl)));
  }

  private async loadNewRelease(load: () => void): Promise<void> {
    if (!(await hasOtherRelease())) return;
    // The bag survives a reload, except at a kiosk. There, the guest decides during a visit.
    const isStartPage = this.router.url === '/home';
    if (this.utilities.isPersonalDevice() || isStartPage) return load();
    if (this.isNoticeShown) return;
    const link = { text: translate('Kiosk.start_over'), opens: '/home' };
    this.toasts.presentToast(translate('Kiosk.updated'), true, 0, { icon: '24-info', link });
  }

  /** Several files can be missing, but the notice should stay in place. */
  private get isNoticeShown(): boolean {
    return this.toasts.activeToast?.message === translate('Kiosk.updated');
  }
}

/** Each release has another name for its main script. */
async function hasOtherRelease(): Promise<boolean> {
  const options = { cache: 'no-store', signal: AbortSignal.timeout?.(5000) } as const;
  const page = await fetch('/', options).then(
    (response) => response.text(),
    () => '',
  );
  const current = firstScriptIn([...document.scripts].map(({ src }) => src).join(' '));
  const next = firstScriptIn(page);
  return !!current && !!next && current !== next;
}

function firstScriptIn(text: string): string | undefined {
  return /\bmain-[\w-]+\.js/.exec(text)?.[0];
}
