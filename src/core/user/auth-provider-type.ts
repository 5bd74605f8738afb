/** The services with which guests can sign in. */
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

/** Whether guests sign in with e-mail and password; else their phone number says who they are. */
export function hasPasswords({ ssoProvider }: { ssoProvider: AuthProviderType }): boolean {
  return ['OLO', 'PUNCHH', 'SESSIONM'].includes(ssoProvider);
}
