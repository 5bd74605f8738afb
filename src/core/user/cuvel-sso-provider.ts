import { CognitoCodeDelivery } from '../loyalty/cognito-user';
import { AuthProviderType } from './auth-provider-type';
import { ContactDetails } from './contact-details';
import { Profile } from './profile';
import { PasswordChange, SignUp } from './sign-up-requests';
import { User } from './user';

export interface ProfileCall {
  /** Whether to include the marketing opt-ins. */
  withOptIns?: boolean;
}

/** The service that signs guests in. The configuration selects the implementation. */
export abstract class CuvelSSOProvider {
  abstract getProvider(): AuthProviderType;
  /** Whether a value is this provider's user record. */
  abstract checkProfileInstance(value: unknown): boolean;

  abstract login(credentials: object, challengeResponse?: string): Promise<User>;
  abstract createUser(
    profile: SignUp | Profile | ContactDetails,
    challengeResponse?: string,
  ): Promise<User | CognitoCodeDelivery>;
  abstract verifyUser(data: object): Promise<User | void>;
  abstract getUser(user?: User | null, refresh?: boolean, call?: ProfileCall): Promise<User>;
  abstract updateUser(
    profile: Profile | ContactDetails,
    user?: User | null,
    call?: ProfileCall,
  ): Promise<User>;
  /**
   * Returns the current user. Refreshes the token first if it expires soon or is the rejected one.
   */
  abstract refreshAuthentication(refused?: string): Promise<User>;
  abstract logout(user?: User | null): Promise<unknown>;
  abstract deleteUser(): Promise<unknown>;
  abstract syncProfileToOlo(user?: unknown): Promise<User | void>;

  abstract updatePassword(form: PasswordChange, user?: User | null): Promise<unknown>;
  abstract forgotPassword(email: string): Promise<unknown>;
  abstract confirmForgotPassword(form: object): Promise<unknown>;
  abstract resendConfirmationCode(email: string): Promise<unknown>;

  /** Returns the user, or the URL of the provider's page if the guest must go there first. */
  abstract getOrCreateFromSocial(
    source: object,
    phone?: string,
  ): Promise<User & { redirectUri?: string }>;
  abstract connectWithFacebook(source: object): Promise<User>;
  abstract connectWithApple(source: object): Promise<User>;
  abstract connectWithGoogle(source: object): Promise<User>;
  abstract authWithAccessCode(code: string, redirectUri: string): Promise<User>;
}
