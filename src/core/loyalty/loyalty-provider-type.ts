/** The loyalty programmes that the platform can run. */
export const LoyaltyProviderType = {
  NONE: 'NONE',
  SESSIONM: 'SESSIONM',
  PUNCHH: 'PUNCHH',
  PAYTRONIX: 'PAYTRONIX',
} as const;

export type LoyaltyProviderType = keyof typeof LoyaltyProviderType;
