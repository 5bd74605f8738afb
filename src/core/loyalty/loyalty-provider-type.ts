/** The loyalty programs that the platform supports. */
export const LoyaltyProviderType = {
  NONE: 'NONE',
  SESSIONM: 'SESSIONM',
  PUNCHH: 'PUNCHH',
  PAYTRONIX: 'PAYTRONIX',
} as const;

export type LoyaltyProviderType = keyof typeof LoyaltyProviderType;
