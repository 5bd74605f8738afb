type Area = 'localStorage' | 'sessionStorage';

/** The key of the part of the state that outlives a visit. */
export const stateKey = 'reduxStore';

// Some browsers refuse storage altogether, and a full one refuses to write. Requests go out all the same.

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
    // The next request makes a new value.
  }
}

export function removeStored(area: Area, key: string): void {
  try {
    window[area].removeItem(key);
  } catch {
    // Then nothing has been stored either.
  }
}

export function clearStored(area: Area): void {
  try {
    window[area].clear();
  } catch {
    // Then nothing has been stored either.
  }
}
