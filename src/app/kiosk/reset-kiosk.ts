import { clearStored } from '../../core/browser-storage';

/** Clears the data of the last guest and opens the start page, also after a power cut. */
export function resetKiosk(): void {
  clearStored('localStorage');
  clearStored('sessionStorage');
  history.replaceState(null, '', '/');
  document.documentElement.classList.add('kiosk');
}
