import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { KioskVisit } from '../../shared/kiosk/kiosk-visit';

const logger = new LoggerService('HimService');

const loadHub = () => import('./hardware-hub');

/** Uses the kiosk's printer through a hub that runs on the same machine. */
@Injectable({ providedIn: 'root' })
export class HimService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly kioskVisit = inject(KioskVisit);
  private readonly hasHub = this.environment.isKiosk && this.environment.supportsHIM;

  constructor() {
    // Load it early: a new release could remove the code before the guest has paid.
    if (this.hasHub) void loadHub().catch(() => undefined);
  }

  /** Prints a receipt in the background. If that fails, the order is still valid. */
  executePrint(html: string): void {
    if (!this.hasHub) return;
    const printed = loadHub()
      .then(({ printHtml }) => printHtml(html))
      .catch((failure) => logger.error('The receipt was not printed: ', failure));
    this.kioskVisit.delayEndUntil(printed);
  }
}
