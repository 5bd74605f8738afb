import { readStored, writeStored } from '../../core/browser-storage';

/** What the bot protection wants to see again from a guest who has passed its challenge. */
export interface Clearance {
  userAgent: string;
  headers: Record<string, string>;
}

const key = 'http_native_clearance';

/** Lasts until the app is closed. */
export function keepClearance(clearance: Clearance): void {
  writeStored('sessionStorage', key, JSON.stringify(clearance));
}

export function readClearance(): Clearance | undefined {
  const stored = readStored('sessionStorage', key);
  return stored ? (JSON.parse(stored) as Clearance) : undefined;
}
