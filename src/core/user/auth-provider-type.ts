/** The services that guests can use to sign in. */
export const AuthProviderType = {
  PAYTRONIX: 'PAYTRONIX',
  SESSIONM: 'SESSIONM',
  PUNCHH: 'PUNCHH',
  PING: 'PING',
  THANX: 'THANX',
  AZURE: 'AZURE',
  COGNITO: 'COGNITO',
  OLO: 'OLO',
  NONE: 'NONE',
  CUVEL: 'CUVEL',
} as const;

export type AuthProviderType = keyof typeof AuthProviderType;

/** Whether guests sign in with email and password. Otherwise, they use their phone number. */
export function hasPasswords({ ssoProvider }: { ssoProvider: AuthProviderType }): boolean {
  return ['OLO', 'PUNCHH', 'SESSIONM'].includes(ssoProvider);
}
