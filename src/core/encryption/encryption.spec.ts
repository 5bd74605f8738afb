/*
 * Checks the round trip of encryption and that decryption fails loudly.
 */
import { decrypt, encrypt } from './encryption';

describe('encryption with a passphrase', () => {
  it('decrypting returns the original text, even if it is long or not Latin', () => {
    // One repetition takes 21 bytes in UTF-8, so 210,000 bytes pass through the Base64 conversion
    // in many chunks.
    const text = 'Crêpes & 日本 🥞'.repeat(10_000);
    const encrypted = encrypt(text, 'mornvale');

    expect(encrypted).not.toContain('pes &');
    expect(decrypt(encrypted, 'mornvale')).toBe(text);
  });

  it('a wrong passphrase or damaged text throws', () => {
    const encrypted = encrypt('a secret', 'mornvale');

    expect(() => decrypt(encrypted, 'other')).toThrow();
    // Four Base64 characters are the first three bytes.
    expect(() => decrypt(`AAAA${encrypted.slice(4)}`, 'mornvale')).toThrow();
    expect(() => decrypt('not Base64!', 'mornvale')).toThrow();
  });
});
