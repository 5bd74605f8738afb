import { inject, Injectable } from '@angular/core';
import { Action } from '@ngrx/store';
import { StoreHandle } from '../../core/state/root-state';
import { User } from '../../core/user/user';
import { FailureActions } from './failure-actions';

/** Whoever is signed in. What the server answers for one person never reaches the next. */
@Injectable({ providedIn: 'root' })
export class CurrentUser {
  private readonly store = inject(StoreHandle);
  private readonly failures = inject(FailureActions);

  get(): User | undefined {
    return this.store.getValue().appState.authentication;
  }

  /** Whether this user has not left meanwhile. */
  isStill({ userguid }: User): boolean {
    return this.get()?.userguid === userguid;
  }

  /** Asks the server something for the user, and tells the state what it answers. */
  learn<Answer, Fact extends Action>(
    ask: (user: User) => Promise<Answer>,
    toFact: (answer: Answer) => Fact,
  ): Promise<Fact> {
    return this.ask(async (user) => {
      const fact = toFact(await ask(user));
      return this.isStill(user) ? this.store.dispatch(fact) : fact;
    });
  }

  /** Without a user it fails, as when the server refuses; a failure is recorded. */
  ask<Answer>(ask: (user: User) => Promise<Answer>): Promise<Answer> {
    const user = this.get();
    const answer = user ? ask(user) : Promise.reject(new Error('Nobody is signed in.'));
    return this.failures.recorded(answer);
  }
}
