import { inject, Injectable } from '@angular/core';
import { Action } from '@ngrx/store';
import { forgetUser } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { User } from '../../core/user/user';
import { FailureActions } from './failure-actions';

/** Whoever is signed in. What the server answers for one person never reaches the next. */
@Injectable({ providedIn: 'root' })
export class CurrentUser {
  private readonly store = inject(StoreHandle);
  private readonly failures = inject(FailureActions);
  /** Counts the changes to what a user has saved: an answer from before the last one is out of date. */
  savedDataVersion = 0;

  get(): User | undefined {
    return this.store.getValue().appState.authentication;
  }

  /** Whether this user has not left meanwhile. */
  isStillSignedIn(asker: User): boolean {
    const user = this.get();
    return user !== undefined && idOf(user) === idOf(asker);
  }

  /** Leaves nothing of the user in the state; a guest who signs in keeps what is theirs. */
  forget(): void {
    this.store.dispatch(forgetUser());
  }

  /** Asks the server something for the user, and tells the state what it answers. */
  fetchToStore<Answer, Fact extends Action>(
    request: (user: User) => Promise<Answer>,
    toFact: (answer: Answer) => Fact,
  ): Promise<Fact> {
    return this.ask(async (user) => {
      const fact = toFact(await request(user));
      return this.isStillSignedIn(user) ? this.store.dispatch(fact) : fact;
    });
  }

  /** Without a user it fails, as when the server refuses; a failure is recorded. */
  ask<Answer>(ask: (user: User) => Promise<Answer>): Promise<Answer> {
    const user = this.get();
    const answer = user ? ask(user) : Promise.reject(new Error('Nobody is signed in.'));
    return this.failures.recordIfFails(answer);
  }
}

/** Before version 5 of the platform's API, users have no id but their token. */
function idOf({ userguid, authtoken }: User): string | null {
  return userguid ?? authtoken;
}
