import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Action } from '@ngrx/store';
import { forgetUser } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { User } from '../../core/user/user';
import { FailureActions } from './failure-actions';

/** The signed-in user. A response for one user is never stored for the next. */
@Injectable({ providedIn: 'root' })
export class CurrentUser {
  private readonly store = inject(StoreHandle);
  private readonly failures = inject(FailureActions);
  /**
   * Counts the changes to the user's profile. A response requested before the last one is out of
   * date.
   */
  savedDataVersion = 0;

  get(): User | undefined {
    return this.store.getValue().appState.authentication;
  }

  isStillSignedIn(asker: User): boolean {
    const user = this.get();
    return user !== undefined && idOf(user) === idOf(asker);
  }

  /** Removes the user's data from the store. Guests who sign in keep what they entered before. */
  forget(): void {
    this.store.dispatch(forgetUser());
  }

  /** Requests data for the signed-in user and stores it, unless the user has changed by then. */
  fetchToStore<Result, StoreAction extends Action>(
    request: (user: User) => Promise<Result>,
    toAction: (response: Result) => StoreAction,
  ): Promise<StoreAction> {
    return this.request(async (user) => {
      const action = toAction(await request(user));
      return this.isStillSignedIn(user) ? this.store.dispatch(action) : action;
    });
  }

  /**
   * Deletes one of the user's records and updates the store. A record that doesn't exist counts as
   * deleted, because the response to an earlier attempt may have been lost.
   */
  deleteFromStore<StoreAction extends Action>(
    request: (user: User) => Promise<unknown>,
    toAction: () => StoreAction,
  ): Promise<StoreAction> {
    const send = (user: User) =>
      request(user).catch((failure: HttpErrorResponse) => {
        if (failure.status !== 404) throw failure;
      });
    return this.fetchToStore(send, toAction);
  }

  /** Sends a request for the signed-in user and records an error. Fails if nobody is signed in. */
  request<Result>(send: (user: User) => Promise<Result>): Promise<Result> {
    const user = this.get();
    const response = user ? send(user) : Promise.reject(new Error('No user is signed in.'));
    return this.failures.recordIfFails(response);
  }
}

/** Before version 5 of the platform's API, the token is the only id of a user. */
function idOf({ userguid, authtoken }: User): string | null {
  return userguid ?? authtoken;
}
