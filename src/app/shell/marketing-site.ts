import { inject, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ENVIRONMENT } from '../../core/config/environment';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';

/** Addresses of the brand's marketing site, which learns there which restaurant the guest has chosen. */
@Injectable({ providedIn: 'root' })
export class MarketingSite {
  private readonly baseUrl = inject(ENVIRONMENT).marketingSiteBaseUrl;
  private readonly selectedLocation = toSignal(inject(AppStateSelectors).selectedLocation);

  linkTo(path: string): string {
    const slug = this.selectedLocation()?.slug;
    return `${this.baseUrl}/${path}${slug ? `?loc=${encodeURIComponent(slug)}` : ''}`;
  }
}
