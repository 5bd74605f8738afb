import { Component, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { ENVIRONMENT } from '../../core/config/environment';
import { kountSession } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';

/** Identifies the guest's device to the fraud protection service. */
@Component({
  selector: 'app-device-frame',
  template: `<iframe hidden title="Fraud protection" [src]="page"></iframe>`,
})
export class DeviceFrameComponent {
  private readonly sessionId = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
    byte.toString(16).padStart(2, '0'),
  ).join('');
  protected readonly page = inject(DomSanitizer).bypassSecurityTrustResourceUrl(
    inject(ENVIRONMENT).kountDeviceIdUrl + this.sessionId,
  );

  constructor() {
    inject(StoreHandle).dispatch(kountSession(this.sessionId));
  }
}
