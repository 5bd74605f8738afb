import { inject, Injectable } from '@angular/core';
import { escapeHtml } from '../../core/texts/escape-html';
import { ToastService } from './toast.service';

/** Short news with a title of its own, shown among the toasts. */
@Injectable({ providedIn: 'root' })
export class PopoverService {
  private readonly toasts = inject(ToastService);

  presentPopover(title: string, message: string, icon = 'gift'): void {
    const news = `<strong>${escapeHtml(title)}</strong><br>${escapeHtml(message)}`;
    this.toasts.presentToast(news, false, 3000, icon);
  }
}
