/** Wallets, by the names of their billing schemes. */
export const DigitalWallet = {
  GooglePay: 'Google Pay',
  ApplePay: 'Apple Pay',
} as const;

export type DigitalWallet = (typeof DigitalWallet)[keyof typeof DigitalWallet];
