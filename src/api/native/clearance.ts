import { readStored, writeStored } from '../../core/browser-storage';

const key = 'http_native_clearance';

/**
 * Saves the headers that the bot protection expects from a guest who has passed its challenge. They
 * last until the app is closed.
 */
export function saveClearance(headers: Record<string, string>): void {
  writeStored('sessionStorage', key, JSON.stringify(headers));
}

export function readClearance(): Record<string, string> {
  return JSON.parse(readStored('sessionStorage', key) ?? '{}') as Record<string, string>;
}
