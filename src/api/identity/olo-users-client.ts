import { DataOf } from '../../core/record/base-model';
import { ContactDetails, UserContactDetails } from '../../core/user/contact-details';
import { Profile } from '../../core/user/profile';
import { SocialAuthRequest } from '../../core/user/sign-in-requests';
import { User, UserData } from '../../core/user/user';
import { ApiClient } from '../api-client';

/** The requests for the ordering platform's own users, which both older identity clients need. */
export abstract class OloUsersClient extends ApiClient {
  getUser(user?: UserData | null): Promise<User> {
    return recordOf(User, this.direct('get', this.userUrl(user)));
  }

  /** Signs in a guest with a token from another service. */
  async authenticateWithSocial(request: SocialAuthRequest): Promise<User> {
    const url = this.platform`/users/getorcreate`;
    return this.getUser(await this.direct<UserData>('post', url, { body: request }));
  }

  userExists(email: string): Promise<unknown> {
    return this.direct('post', this.platform`/users/exists`, { body: { email } });
  }

  logout(user?: UserData | null): Promise<unknown> {
    return this.direct('delete', this.userUrl(user), { headers: { 'ui-cache-clear': '1' } });
  }

  contactDetails(user: User): Promise<UserContactDetails> {
    const url = `${this.userUrl(user)}/contactdetails`;
    return recordOf(UserContactDetails, this.direct<DataOf<UserContactDetails>>('get', url));
  }

  forgotPassword(email: string): Promise<unknown> {
    const url = this.platform`/users/forgotpassword`;
    return this.direct('post', url, { body: { emailaddress: email } });
  }

  /**
   * Updates a user. Fills in what didn't change, because the ordering platform needs the full name
   * and email address.
   */
  updateUserInOlo(user: UserData, changes: Profile | ContactDetails): Promise<User> {
    const details =
      changes instanceof ContactDetails
        ? changes
        : {
            firstname: changes.firstName,
            lastname: changes.lastName,
            emailaddress: changes.email,
            contactnumber: changes.phone,
          };
    const body = {
      firstname: details.firstname ?? user.firstname,
      lastname: details.lastname ?? user.lastname,
      emailaddress: details.emailaddress ?? user.emailaddress,
      contactnumber: details.contactnumber || undefined,
    };
    return recordOf(User, this.direct('put', this.userUrl(user), { body }));
  }

  protected async signInAtOlo(credentials: object, challengeResponse?: string): Promise<User> {
    const { user } = await this.direct<{ user: UserData }>(
      'post',
      this.platform`/users/authenticate`,
      { params: { challenge_response: challengeResponse || undefined }, body: credentials },
    );
    return new User(user);
  }

  protected signUpAtOlo(signUp: object): Promise<User> {
    return recordOf(User, this.direct('post', this.platform`/users/create`, { body: signUp }));
  }

  protected userUrl(user?: UserData | null): string {
    return this.platform`/users/${user?.authtoken ?? null}`;
  }
}

/** Waits for a response and creates a record from it. */
export async function recordOf<Data, Model>(
  type: new (data: Data) => Model,
  response: Promise<Data>,
): Promise<Model> {
  return new type(await response);
}
