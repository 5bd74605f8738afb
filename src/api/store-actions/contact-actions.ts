/*
 * Contact data comes from one of two sources with the same four methods: an older identity
 * service, or the user's profile if the environment supports version 5. `ContactActions` runs each
 * request for the current user and doesn't need to know which source answers. Reads and changes of
 * the phone number put their result into the store, while a change of the message options reports
 * an event instead.
 */
import { inject, Injectable } from '@angular/core';
import { Action } from '@ngrx/store';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import {
  userContactDetails,
  userContactOptions,
} from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { UserContactDetails } from '../../core/user/contact-details';
import { ContactOptions, ContactOptionsForm } from '../../core/user/contact-options';
import { Profile } from '../../core/user/profile';
import { User } from '../../core/user/user';
import { isRejection } from '../failure';
import { loadOloIDP } from '../identity/older-clients';
import type { OloIDPService } from '../identity/olo-idp.service';
import { CurrentUser } from './current-user';
import { ProfileActions } from './profile-actions';
import { SessionActions } from './session-actions';

/**
 * Both sources must fit this type. It is picked from `OloIDPService`, so a changed signature there
 * stops `ProfileContacts` from compiling until it is adapted.
 */
type Contacts = Pick<
  OloIDPService,
  'contactOptions' | 'contactDetails' | 'updateContactOptions' | 'updateContactDetails'
>;

/** Reads and changes a user's phone number, and which messages they want. */
@Injectable({ providedIn: 'root' })
export class ContactActions {
  /**
   * The environment is asked once, when the service is created. The source itself is obtained by
   * the first request that calls `contacts()`.
   */
  private readonly contacts = lazy<Contacts>(
    inject(ENVIRONMENT).supportsAPIv5 ? async () => ProfileContacts : loadOloIDP,
  );
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentUser = inject(CurrentUser);
  private readonly session = inject(SessionActions);

  getContactOptions(): Promise<ReturnType<typeof userContactOptions>> {
    return this.read(
      async (user) => (await this.contacts()).contactOptions(user),
      userContactOptions,
    );
  }

  getContactDetails(): Promise<ReturnType<typeof userContactDetails>> {
    return this.read(
      async (user) => (await this.contacts()).contactDetails(user),
      userContactDetails,
    );
  }

  /** Reads contact data into the store. Signs the user out if the server rejects the request. */
  private read<Result, StoreAction extends Action>(
    send: (user: User) => Promise<Result>,
    toAction: (response: Result) => StoreAction,
  ): Promise<StoreAction> {
    return this.currentUser.fetchToStore(
      (user) =>
        send(user).catch((failure) => {
          // The answer can arrive after somebody else has signed in, and a late rejection must not
          // sign that person out.
          const isUserRejected = isRejection(failure) && this.currentUser.isStillSignedIn(user);
          // Signing out isn't awaited, and the failure is thrown on, so the caller learns of it at
          // once.
          if (isUserRejected) void this.session.clearAuthentication();
          throw failure;
        }),
      toAction,
    );
  }

  updateContactDetails(
    details: UserContactDetails,
  ): Promise<ReturnType<typeof userContactDetails>> {
    // Doesn't go through `read`, so a refused phone number doesn't sign the user out here.
    return this.currentUser.fetchToStore(
      async (user) => (await this.contacts()).updateContactDetails(user, details),
      userContactDetails,
    );
  }

  async updateContactOptions(options: ContactOptionsForm): Promise<void> {
    // Stays false unless the request succeeds. The `finally` reports either result, and a failure
    // still reaches the caller afterwards.
    let success = false;
    try {
      await this.currentUser.request(async (user) =>
        (await this.contacts()).updateContactOptions(user, options),
      );
      success = true;
    } finally {
      this.eventStateActions.accountUpdated({ type: 'profile', success });
    }
  }
}

/** Reads and writes contact data in the user's profile, for version 5 of the platform's API. */
@Injectable({ providedIn: 'root' })
class ProfileContacts implements Contacts {
  private readonly profiles = inject(ProfileActions);

  async contactOptions({ emailOptIn, smsOptIn }: User): Promise<ContactOptions> {
    // Sends no request, because the user already holds both values. The email choice becomes text:
    // true turns into 'true'.
    return new ContactOptions({ emailreceipts: String(emailOptIn), sms_opt_in: smsOptIn });
  }

  async contactDetails({ phone }: User): Promise<UserContactDetails> {
    return new UserContactDetails({ contactdetails: phone });
  }

  async updateContactDetails(
    _user: User,
    { contactdetails }: UserContactDetails,
  ): Promise<UserContactDetails> {
    // The profile names just the phone number. `updateUser` returns no data, so the result is
    // built from the number that was passed in.
    await this.profiles.updateUser(new Profile({ phone: contactdetails }));
    return new UserContactDetails({ contactdetails });
  }

  updateContactOptions({ email, phone }: User, options: ContactOptionsForm): Promise<void> {
    const { sms_opt_in, marketing_email_subscription, marketing_pn_subscription } = options;
    // Sends the user's present email and phone number along with the three choices, translated
    // from the form's names to those of the profile.
    return this.profiles.updateUser(
      new Profile({
        email,
        phone,
        smsOptIn: sms_opt_in,
        emailOptIn: marketing_email_subscription,
        pushOptIn: marketing_pn_subscription,
      }),
    );
  }
}
