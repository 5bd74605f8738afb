type Cipher = typeof import('./encryption');

let loaded: Cipher | undefined;

/** Loads the encryption code. It's large, so a first visit doesn't wait for it. */
export async function loadCipher(): Promise<Cipher> {
  loaded ??= await import('./encryption');
  return loaded;
}

/** Returns the encryption code, or undefined until it's loaded. */
export function cipher(): Cipher | undefined {
  return loaded;
}
