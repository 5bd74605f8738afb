import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { authenticate } from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { ContactDetails } from '../../core/user/contact-details';
import { CuvelSSOProvider, ProfileCall } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import { ProfileExtras } from '../../core/user/sign-up-requests';
import { User } from '../../core/user/user';
import { isRejection } from '../failure';
import { CurrentUser } from './current-user';
import { loadOlderAccounts } from './lazy-loaders';
import { FailureActions } from './failure-actions';
import { createQueue } from './create-queue';

/** Saves changes to the user's profile. */
@Injectable({ providedIn: 'root' })
export class ProfileActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentUser = inject(CurrentUser);
  private readonly olderAccounts = lazy(loadOlderAccounts);
  private readonly failures = inject(FailureActions);

  /**
   * Runs updates one after the other: each response holds the whole profile, so the last response
   * must be the newest.
   */
  private readonly enqueue = createQueue();

  updateUser(changes: Profile | ContactDetails, call?: ProfileCall): Promise<void> {
    const asker = this.currentUser.get();
    return this.enqueue(() => this.update(changes, asker, call));
  }

  private async update(
    changes: Profile | ContactDetails,
    asker?: User,
    call?: ProfileCall,
  ): Promise<void> {
    const before = this.currentUser.get();
    if (before?.userguid !== asker?.userguid)
      throw new Error('The user signed out before the update started.');
    const response = await this.save(changes, before, call);
    const user = /OLO|CUVEL/.test(this.cuvelSSOProvider.getProvider())
      ? response
      : await this.syncWithOlo(response);
    const profile = this.environment.supportsAPIv5
      ? changesBetween(before, user, changes)
      : undefined;
    this.eventStateActions.accountUpdated({ type: 'profile', success: true, profile });
    this.currentUser.savedDataVersion++;
    if (this.currentUser.isStillSignedIn(user)) this.store.dispatch(authenticate(user));
  }

  /** Saves changes. If the response is lost, reads the profile to see whether they were made. */
  private async save(
    changes: Profile | ContactDetails,
    before?: User,
    call?: ProfileCall,
  ): Promise<User> {
    const wanted = Object.entries(changes instanceof Profile ? changes : new Profile(changes));
    try {
      return await this.cuvelSSOProvider.updateUser(this.withExtras(changes, before), before, call);
    } catch (failure) {
      if (isRejection(failure)) throw failure;
      const user = await this.cuvelSSOProvider.getUser(before, true).catch(() => undefined);
      const isSaved = wanted.every(
        ([field, value]) => value == null || user?.[field as keyof User] === value,
      );
      if (!user || !isSaved) throw failure;
      return user;
    }
  }

  /** Adds the fields that the brand's CRM needs with every change, if it has one. */
  private withExtras(changes: Profile | ContactDetails, user?: User): Profile | ContactDetails {
    if (!this.environment.salesForceProfile) return changes;
    const profile = new Profile(changes);
    const { emailOptIn, smsOptIn, birthday, zipCode } = { ...user, ...user?.cuvel, ...profile };
    const cuvel = new ProfileExtras({ emailOptIn, smsOptIn, dob: birthday, zipcode: zipCode });
    return Object.assign(profile, { cuvel });
  }

  private async syncWithOlo(response: User): Promise<User> {
    try {
      return await (await this.olderAccounts()).syncProfile(response);
    } catch (failure) {
      this.failures.handleActionError(failure);
      throw failure;
    }
  }
}

/**
 * Returns the simple values that have changed. Leaves out objects such as tokens, because analytics
 * reads the result.
 */
function changesBetween(before: Partial<User> = {}, after: User, requested: object): Partial<User> {
  // A field that was null is missing in `before`.
  const known = { ...requested, ...before };
  const changes = Object.entries(after).filter(
    ([field, value]) =>
      field in known && value !== before[field as keyof User] && !(value instanceof Object),
  );
  return Object.fromEntries(changes);
}
