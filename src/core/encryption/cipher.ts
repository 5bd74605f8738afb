type Cipher = typeof import('./encryption');

let loaded: Cipher | undefined;

/** Weighs as much as a page, so a first visit, which has nothing to read, does not wait for it. */
export async function loadCipher(): Promise<Cipher> {
  loaded ??= await import('./encryption');
  return loaded;
}

/** Undefined while it is on its way. */
export function cipher(): Cipher | undefined {
  return loaded;
}
