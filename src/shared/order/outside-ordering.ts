import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';

/** Some restaurants take their orders at an address outside of this app. */
@Injectable({ providedIn: 'root' })
export class OutsideOrdering {
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly isMobileApp = inject(ENVIRONMENT).isMobileApp;

  /** A phone opens its browser for it, and the app stays; elsewhere the way back can lead past the page that is left. */
  open(address: string, leave: 'assign' | 'replace' = 'assign'): void {
    if (!/^https?:\/\//i.test(address)) throw new Error(`"${address}" is no web address.`);
    if (this.isMobileApp) this.window?.open(address, '_self');
    else this.window?.location[leave](address);
  }
}
