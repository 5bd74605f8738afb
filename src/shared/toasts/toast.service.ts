import { inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import { escapeHtml } from '../../core/texts/escape-html';

export interface Toast {
  /** May hold markup; it is sanitised where it is shown. */
  message: string;
  icon: string;
  /** Where the guest may want to go next. */
  link?: { text: string; opens: string };
}

/** Short confirmations at the top of the screen. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  readonly toasts = signal<Toast[]>([]);
  /** The persistent toast on the screen. */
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
        // Whoever goes where a toast leads, or comes from there, has seen what it tells.
        this.toasts.update((toasts) =>
          toasts.filter(({ link }) => link?.opens !== url && link?.opens !== router.url),
        );
      });
  }

  /** A persistent toast stays until the next page or the next toast. */
  presentToast(
    message: string,
    persistent = false,
    duration = 4000,
    look: Partial<Toast> = {},
  ): void {
    this.dismissToast();
    const toast = { message, icon: '32-circle-checkmark-filled', ...look };
    // What several taps have come to is told once.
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
