import { decrypt, encrypt } from './encryption';

describe('encryption under a pass phrase', () => {
  it('gives back what it was given, however long and in whatever script', () => {
    const text = 'Crêpes & 日本 🥞'.repeat(10_000);
    const encrypted = encrypt(text, 'mornvale');

    expect(encrypted).not.toContain('pes &');
    expect(decrypt(encrypted, 'mornvale')).toBe(text);
  });

  it('refuses another pass phrase and damaged text', () => {
    const encrypted = encrypt('a secret', 'mornvale');

    expect(() => decrypt(encrypted, 'other')).toThrow();
    expect(() => decrypt(`AAAA${encrypted.slice(4)}`, 'mornvale')).toThrow();
    expect(() => decrypt('not Base64!', 'mornvale')).toThrow();
  });
});
