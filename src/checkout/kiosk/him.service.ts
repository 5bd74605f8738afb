import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { KioskVisit } from '../../shared/kiosk/kiosk-visit';

const logger = new LoggerService('HimService');

/** The hardware of a kiosk, behind a hub that runs on the same machine. */
@Injectable({ providedIn: 'root' })
export class HimService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly kioskVisit = inject(KioskVisit);

  /** Prints a receipt. Nobody waits for it: an order stands without one. */
  executePrint(html: string): void {
    const { isKiosk, supportsHIM } = this.environment;
    if (!isKiosk || !supportsHIM) return;
    const printed = import('./hardware-hub')
      .then(({ printHtml }) => printHtml(html))
      .catch((failure) => logger.error('The receipt was not printed: ', failure));
    this.kioskVisit.waitFor(printed);
  }
}
