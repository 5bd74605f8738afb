import { Injectable } from '@angular/core';
import { DataOf } from '../../core/record/base-model';
import { UserContactDetails } from '../../core/user/contact-details';
import { ContactOptions, ContactOptionsForm } from '../../core/user/contact-options';
import { SocialAuthRequest } from '../../core/user/sign-in-requests';
import { User, UserData } from '../../core/user/user';
import { ApiClient } from '../api-client';

/** Users at the ordering platform itself, for builds without version 5 of the platform's API. */
@Injectable({ providedIn: 'root' })
export class OloIDPService extends ApiClient {
  async getUser(user: UserData): Promise<User> {
    return new User(await this.direct<UserData>('get', this.addressOf(user)));
  }

  getOrCreateFromSocial(request: SocialAuthRequest): Promise<User> {
    return this.apiHelper.authenticateWithSocial(request);
  }

  logout(user: User): Promise<unknown> {
    return this.apiHelper.logout(user);
  }

  async contactOptions(user: User): Promise<ContactOptions> {
    return new ContactOptions(await this.direct('get', `${this.addressOf(user)}/contactoptions`));
  }

  updateContactOptions(user: User, options: ContactOptionsForm): Promise<unknown> {
    return this.direct('put', `${this.addressOf(user)}/contactoptions`, { body: options });
  }

  async contactDetails(user: User): Promise<UserContactDetails> {
    const url = `${this.addressOf(user)}/contactdetails`;
    return new UserContactDetails(await this.direct<DataOf<UserContactDetails>>('get', url));
  }

  async updateContactDetails(user: User, details: UserContactDetails): Promise<UserContactDetails> {
    const url = `${this.addressOf(user)}/contactdetails`;
    return new UserContactDetails(await this.direct('put', url, { body: details }));
  }

  private addressOf({ authtoken }: UserData): string {
    return this.platform`/users/${authtoken ?? null}`;
  }
}
