import { Injectable } from '@angular/core';

/**
 * Draws the Google Pay button of a prepaid provider. This default draws nothing; a brand can provide
 * its own provider instead.
 */
@Injectable({ providedIn: 'root' })
export class GooglePayProvider {
  /** Draws the button into these elements. It must call `onClick`. */
  setUpGooglePay(_holders: HTMLElement[], _onClick: () => void): void {}
}
