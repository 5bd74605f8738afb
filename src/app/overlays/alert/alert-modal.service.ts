import { inject, Injectable, Type } from '@angular/core';
import type { AlertContent } from '../../../core/content/alert-content';
import { AnsweringWindow, OverlayService } from '../../../shared/overlays/overlay.service';

/** Shows alerts that are more than a question; a brand can provide its own in place of this one. */
@Injectable({ providedIn: 'root' })
export class AlertModalService {
  private readonly overlays = inject(OverlayService);

  /** Answers whether the guest has confirmed. The window reads the content from the state. */
  async constructIonModal(
    { cssClass, backdropDismiss, canDismiss }: AlertContent,
    component?: Type<AnsweringWindow>,
  ): Promise<boolean> {
    const window = component ?? import('./alert.component').then((file) => file.AlertComponent);
    const confirmed = await this.overlays.show<AnsweringWindow>(window, undefined, {
      cssClass: cssClass || 'global-alert',
      backdropDismiss,
      dismissible: canDismiss,
    });
    return confirmed === true;
  }
}
