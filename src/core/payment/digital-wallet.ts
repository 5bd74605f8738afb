/** Digital wallets and the names of their billing schemes. */
export const DigitalWallet = {
  GooglePay: 'Google Pay',
  ApplePay: 'Apple Pay',
} as const;

export type DigitalWallet = (typeof DigitalWallet)[keyof typeof DigitalWallet];

/** Returns the wallet whose brand is in the scheme's name, such as "Google Pay (Olo)". */
export function walletOf({ name }: { name: string }): DigitalWallet | undefined {
  const brandOf = (wallet: DigitalWallet) => wallet.toLowerCase().replace(' pay', '');
  return Object.values(DigitalWallet).find((wallet) =>
    name.toLowerCase().includes(brandOf(wallet)),
  );
}
