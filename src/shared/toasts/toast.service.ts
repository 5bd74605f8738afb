import { inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import { escapeHtml } from '../../core/texts/escape-html';

export interface Toast {
  /** May contain HTML, which is sanitized. */
  message: string;
  icon: string;
  /** A link to a page of the app. */
  link?: { text: string; opens: string };
}

/** Shows short messages at the top of the screen. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  readonly toasts = signal<Toast[]>([]);
  /** The visible toast that stays until the next page. */
  activeToast: Toast | null = null;

  constructor() {
    const router = inject(Router);
    router.events
      .pipe(
        filter((event) => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(({ url }) => {
        this.dismissToast();
        // Remove a toast with a link when the guest opens or leaves the page that it links to.
        this.toasts.update((toasts) =>
          toasts.filter(({ link }) => link?.opens !== url && link?.opens !== router.url),
        );
      });
  }

  /** Shows a toast. A persistent one stays until the next page or the next toast. */
  presentToast(
    message: string,
    persistent = false,
    duration = 4000,
    look: Partial<Toast> = {},
  ): void {
    this.dismissToast();
    const toast = { message, icon: '32-circle-checkmark-filled', ...look };
    // Replace a toast with the same message, so that several taps show only one.
    this.toasts.update((toasts) => [...toasts.filter((other) => other.message !== message), toast]);
    if (persistent) this.activeToast = toast;
    else setTimeout(() => this.remove(toast), duration);
  }

  presentFailure(message: string): void {
    this.presentToast(escapeHtml(message), false, 4000, { icon: '32-warning-red' });
  }

  dismissToast(): void {
    if (this.activeToast) this.remove(this.activeToast);
    this.activeToast = null;
  }

  private remove(toast: Toast): void {
    this.toasts.update((toasts) => toasts.filter((other) => other !== toast));
  }
}
