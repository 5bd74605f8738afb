import { clearStored } from '../../core/browser-storage';

/** Whatever page a kiosk is loaded with, after a power cut too, the next guest begins at the start. */
export function beginAtStart(): void {
  clearStored('localStorage');
  clearStored('sessionStorage');
  history.replaceState(null, '', '/');
  document.documentElement.classList.add('kiosk');
}
