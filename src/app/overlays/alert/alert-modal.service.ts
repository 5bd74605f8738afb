import { inject, Injectable, Type } from '@angular/core';
import type { AlertContent } from '../../../core/content/alert-content';
import { ModalWithResult, OverlayService } from '../../../shared/overlays/overlay.service';

/**
 * Shows alerts that need more than a title, a text and buttons. A brand can provide its own
 * service.
 */
@Injectable({ providedIn: 'root' })
export class AlertModalService {
  private readonly overlays = inject(OverlayService);

  /** Returns whether the guest confirmed. The modal reads its content from the state. */
  async constructIonModal(
    { cssClass, backdropDismiss, canDismiss }: AlertContent,
    component?: Type<ModalWithResult>,
  ): Promise<boolean> {
    const modal = component ?? import('./alert.component').then((file) => file.AlertComponent);
    const confirmed = await this.overlays.show<ModalWithResult>(modal, undefined, {
      cssClass: cssClass || 'global-alert',
      backdropDismiss,
      dismissible: canDismiss,
    });
    return confirmed === true;
  }
}
