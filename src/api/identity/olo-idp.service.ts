import { Injectable } from '@angular/core';
import { UserContactDetails } from '../../core/user/contact-details';
import { ContactOptions, ContactOptionsForm } from '../../core/user/contact-options';
import { SocialAuthRequest } from '../../core/user/sign-in-requests';
import { User } from '../../core/user/user';

/**
 * Users at the ordering platform itself. Builds with version 5 of the platform's API do without,
 * and there is no client for others yet: every call fails.
 */
@Injectable({ providedIn: 'root' })
export class OloIDPService {
  getUser(_user: User): Promise<User> {
    return missing();
  }

  getOrCreateFromSocial(_request: SocialAuthRequest): Promise<User> {
    return missing();
  }

  logout(_user: User): Promise<unknown> {
    return missing();
  }

  contactOptions(_user: User): Promise<ContactOptions> {
    return missing();
  }

  updateContactOptions(_user: User, _options: ContactOptionsForm): Promise<unknown> {
    return missing();
  }

  contactDetails(_user: User): Promise<UserContactDetails> {
    return missing();
  }

  updateContactDetails(_user: User, _details: UserContactDetails): Promise<UserContactDetails> {
    return missing();
  }
}

function missing(): Promise<never> {
  return Promise.reject(new Error('This build does not reach the ordering platform’s users.'));
}
