/*
 * Creates an account, either from a form or from a guest's order, and signs the new user in
 * through `AuthenticationActions`. Both ways follow the same order: create the account, hand the
 * user to `authSuccess`, then report the creation to analytics. The form's way can end early, when
 * the account still needs a confirmation or the caller has lost interest in the result.
 */
import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { CognitoCodeDelivery } from '../../core/loyalty/cognito-user';
import { Order } from '../../core/order/order';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { ContactDetails } from '../../core/user/contact-details';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import { SignUp } from '../../core/user/sign-up-requests';
import { User } from '../../core/user/user';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { Authentication, AuthenticationActions } from './authentication-actions';
import { CampaignEvents } from './campaign-events';
import { FailureActions } from './failure-actions';

/** Creates accounts and signs their users in. */
@Injectable({ providedIn: 'root' })
export class SignUpActions {
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly campaignEvents = inject(CampaignEvents);
  private readonly authentication = inject(AuthenticationActions);
  private readonly failures = inject(FailureActions);

  /** Creates an account. If the guest has to confirm it first, returns how the code was sent. */
  async createUser(
    signUp: SignUp | Profile | ContactDetails,
    challengeResponse?: string,
    isStillWanted = () => true,
  ): Promise<Authentication | CognitoCodeDelivery | undefined> {
    const response = await this.cuvelSSOProvider.createUser(signUp, challengeResponse);
    // Anything but a `User` means that nobody can be signed in yet. The caller gets the response
    // as it is, and no event is sent.
    if (!(response instanceof User)) return response;
    // Asked only after the response, since the guest may have moved on while waiting. The account
    // exists by then, but the guest isn't signed in and nothing is reported.
    if (!isStillWanted()) return undefined;
    const authentication = await this.authentication.authSuccess(response);
    // With older API versions, the event carries no profile.
    const profile = this.environment.supportsAPIv5 ? response : undefined;
    this.eventStateActions.accountCreated({ type: 'email', success: true, profile });
    this.campaignEvents.report('deeplink_sign_up');
    return authentication;
  }

  /** Creates an account from the contact details of a guest's order. */
  async createUserFromOrder(
    order: Order | string,
    password: string,
    optIn = false,
  ): Promise<Authentication | undefined> {
    // Covers just the creation of the account. A failure in `authSuccess` below isn't recorded
    // here.
    const user = await this.failures.recordIfFails(
      this.oloOrderingService.createUserFromOrder(order, password, optIn),
    );
    const authentication = await this.authentication.authSuccess(user);
    // Comes after the sign-in, so a sign-in that rejects leaves no success event behind.
    this.eventStateActions.accountCreated({ type: 'from_order', success: true });
    return authentication;
  }
}
