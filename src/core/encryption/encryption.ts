import { gcm } from '@noble/ciphers/aes.js';
import { managedNonce } from '@noble/ciphers/utils.js';
import { sha256 } from '@noble/hashes/sha2.js';

/**
 * Encrypts with AES and returns Base64. Passphrases are stored next to the data, so a slow key
 * derivation wouldn't add security.
 */
export function encrypt(text: string, passPhrase: string): string {
  return toBase64(cipherFor(passPhrase).encrypt(new TextEncoder().encode(text)));
}

/** Throws if the passphrase is wrong or the text is damaged. */
export function decrypt(encrypted: string, passPhrase: string): string {
  return new TextDecoder().decode(cipherFor(passPhrase).decrypt(fromBase64(encrypted)));
}

function cipherFor(passPhrase: string) {
  return managedNonce(gcm)(sha256(new TextEncoder().encode(passPhrase)));
}

// The saved state can be 300 kB. Loops and chunks convert it in 1 ms; `Uint8Array.from` and a
// spread need 20 ms.
const chunk = 0x2000;

function toBase64(bytes: Uint8Array): string {
  let characters = '';
  for (let start = 0; start < bytes.length; start += chunk) {
    characters += Reflect.apply(String.fromCharCode, null, bytes.subarray(start, start + chunk));
  }
  return btoa(characters);
}

function fromBase64(text: string): Uint8Array {
  const characters = atob(text);
  const bytes = new Uint8Array(characters.length);
  for (let index = 0; index < bytes.length; index++) bytes[index] = characters.charCodeAt(index);
  return bytes;
}
