import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { KioskVisit } from '../../shared/kiosk/kiosk-visit';

const logger = new LoggerService('HimService');

const loadHub = () => import('./hardware-hub');

/** The hardware of a kiosk, behind a hub that runs on the same machine. */
@Injectable({ providedIn: 'root' })
export class HimService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly kioskVisit = inject(KioskVisit);
  private readonly hasHub = this.environment.isKiosk && this.environment.supportsHIM;

  constructor() {
    // Once the guest has paid, a new release of the app may have replaced the code.
    if (this.hasHub) void loadHub().catch(() => undefined);
  }

  /** Prints a receipt. Nobody waits for it: an order stands without one. */
  executePrint(html: string): void {
    if (!this.hasHub) return;
    const printed = loadHub()
      .then(({ printHtml }) => printHtml(html))
      .catch((failure) => logger.error('The receipt was not printed: ', failure));
    this.kioskVisit.waitFor(printed);
  }
}
