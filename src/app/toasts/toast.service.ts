import { inject, Injectable, SecurityContext } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { ToastController } from '@ionic/angular';
import { filter } from 'rxjs';

const icon = 'assets/svgs/icons/32x32/32-circle-checkmark-filled.svg';

/** Short confirmations at the top of the screen. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  private readonly toastController = inject(ToastController);
  private readonly sanitizer = inject(DomSanitizer);
  /** The persistent toast that was shown last. */
  activeToast: HTMLIonToastElement | null = null;

  constructor() {
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.dismissToast());
  }

  /** The message may hold markup; a persistent toast stays until the next page or toast. */
  async presentToast(message: string, persistent = false, duration = 4000): Promise<void> {
    void this.dismissToast();
    const toast = await this.toastController.create({
      message: this.sanitizer.sanitize(SecurityContext.HTML, message) ?? '',
      position: 'top',
      cssClass: 'toast',
      icon,
      duration: persistent ? 0 : duration,
    });
    await toast.present();
    if (persistent) this.activeToast = toast;
  }

  async dismissToast(): Promise<void> {
    const toast = this.activeToast;
    this.activeToast = null;
    await toast?.dismiss();
  }
}
