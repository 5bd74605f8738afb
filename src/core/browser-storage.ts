type Area = 'localStorage' | 'sessionStorage';

/** The storage key of the saved state. */
export const stateKey = 'reduxStore';

// Storage can be disabled or full. These functions then do nothing, so the app keeps working.

export function readStored(area: Area, key: string): string | null {
  try {
    return window[area].getItem(key);
  } catch {
    return null;
  }
}

export function writeStored(area: Area, key: string, value: string): void {
  try {
    window[area].setItem(key, value);
  } catch {
    // The value isn't saved; callers must be able to create it again.
  }
}

export function removeStored(area: Area, key: string): void {
  try {
    window[area].removeItem(key);
  } catch {
    // Without storage, there is nothing to remove.
  }
}

export function clearStored(area: Area): void {
  try {
    window[area].clear();
  } catch {
    // Without storage, there is nothing to remove.
  }
}
