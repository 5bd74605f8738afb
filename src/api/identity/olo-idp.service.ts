import { inject, Injectable } from '@angular/core';
import { StoreHandle } from '../../core/state/root-state';
import { AuthProviderType } from '../../core/user/auth-provider-type';
import { ContactDetails, UserContactDetails } from '../../core/user/contact-details';
import { ContactOptions, ContactOptionsForm } from '../../core/user/contact-options';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import { Login, SocialAuthRequest } from '../../core/user/sign-in-requests';
import { PasswordChange, SignUp } from '../../core/user/sign-up-requests';
import { User } from '../../core/user/user';
import { recordOf, OloUsersClient } from './olo-users-client';

/**
 * Manages users at the ordering platform itself, for builds before version 5 of the platform's API.
 */
@Injectable({ providedIn: 'root' })
export class OloIDPService extends OloUsersClient implements CuvelSSOProvider {
  private readonly store = inject(StoreHandle);

  getProvider(): AuthProviderType {
    return AuthProviderType.OLO;
  }

  checkProfileInstance(value: unknown): boolean {
    return value instanceof User;
  }

  async login(login: object, challengeResponse?: string): Promise<User> {
    if (!(login instanceof Login)) throw new Error('login must be instanceof Login');
    return this.signInAtOlo(login, challengeResponse);
  }

  async createUser(signUp: object): Promise<User> {
    if (!(signUp instanceof SignUp)) throw new Error('create must be instanceof SignUp');
    return this.signUpAtOlo(signUp);
  }

  async updateUser(changes: Profile | ContactDetails, user?: User | null): Promise<User> {
    return this.updateUserInOlo(user ?? this.requireUser(), changes);
  }

  /** Returns the user unchanged, because these tokens are never refreshed. */
  async refreshAuthentication(): Promise<User> {
    return new User({ ...this.requireUser() });
  }

  async syncProfileToOlo(): Promise<User | void> {
    return this.store.getValue().appState.authentication;
  }

  async deleteUser(): Promise<unknown> {
    return this.direct('delete', `${this.userUrl(this.requireUser())}/account`);
  }

  private requireUser(): User {
    const { authentication } = this.store.getValue().appState;
    if (!authentication?.authtoken) throw new Error('No auth token found!');
    return authentication;
  }

  updatePassword(form: PasswordChange, user?: User | null): Promise<unknown> {
    return this.direct('post', `${this.userUrl(user)}/password`, { body: form });
  }

  // The ordering platform's accounts don't need to be confirmed.
  async verifyUser(): Promise<void> {}
  async confirmForgotPassword(): Promise<void> {}
  async resendConfirmationCode(): Promise<void> {}

  getOrCreateFromSocial(request: SocialAuthRequest): Promise<User> {
    return this.authenticateWithSocial(request);
  }

  connectWithFacebook(request: SocialAuthRequest): Promise<User> {
    return this.authenticateWithSocial(request);
  }

  connectWithGoogle(request: SocialAuthRequest): Promise<User> {
    return this.authenticateWithSocial(request);
  }

  async connectWithApple(): Promise<never> {
    throw new Error('connectWithApple Not Supported for OLO IDP');
  }

  async authWithAccessCode(): Promise<never> {
    throw new Error('authWithAccessCode Not Supported for OLO IDP');
  }

  contactOptions(user: User): Promise<ContactOptions> {
    return recordOf(ContactOptions, this.direct('get', `${this.userUrl(user)}/contactoptions`));
  }

  updateContactOptions(user: User, options: ContactOptionsForm): Promise<unknown> {
    return this.direct('put', `${this.userUrl(user)}/contactoptions`, { body: options });
  }

  updateContactDetails(user: User, details: UserContactDetails): Promise<UserContactDetails> {
    const url = `${this.userUrl(user)}/contactdetails`;
    return recordOf(UserContactDetails, this.direct('put', url, { body: details }));
  }
}
