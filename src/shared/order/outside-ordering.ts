import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';

/** Opens the external ordering pages that some restaurants use. */
@Injectable({ providedIn: 'root' })
export class OutsideOrdering {
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly isMobileApp = inject(ENVIRONMENT).isMobileApp;

  /**
   * The phone app opens the browser. Otherwise, `leave` can remove the current page from the
   * history.
   */
  open(address: string, leave: 'assign' | 'replace' = 'assign'): void {
    if (!/^https?:\/\//i.test(address)) throw new Error(`Not a web URL: "${address}"`);
    if (this.isMobileApp) this.window?.open(address, '_self');
    else this.window?.location[leave](address);
  }
}
