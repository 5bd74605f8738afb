/*
 * Reads the rewards a user can redeem, joins them with the pictures of the loyalty provider, and
 * dispatches the scheme and the list to the store. The ordering platform decides which rewards
 * there are; the provider adds just the images, matched by reference. Wallet rewards skip this and
 * come straight from the provider.
 */
import { inject, Injectable } from '@angular/core';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import {
  listRewards,
  loyaltyScheme,
  walletRewards,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { CurrentUser } from './current-user';
import { FailureActions } from './failure-actions';

/** Loads the loyalty rewards of the signed-in user. */
@Injectable({ providedIn: 'root' })
export class LoyaltyActions {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly cuvelLoyaltyProvider = inject(CuvelLoyaltyProvider);
  private readonly currentUser = inject(CurrentUser);
  private readonly failures = inject(FailureActions);

  /** Loads the rewards that the basket's restaurant accepts. */
  async getRewards(): Promise<void> {
    const { basket, authentication: user } = this.store.getValue().appState;
    if (!basket || !user) return;
    // The two halves fail differently. A failure of the qualifying rewards is recorded and rejects
    // the call, while a failure of the scheme or the provider becomes `undefined` and ends the
    // call quietly below.
    const [rewards, program] = await Promise.all([
      this.failures.recordIfFails(this.oloOrderingService.qualifyingRewards(user, basket.vendorid)),
      Promise.all([
        this.oloOrderingService.loyaltySchemes(user, basket),
        this.cuvelLoyaltyProvider.getLoyaltyRewards(),
      ]).catch(() => undefined),
    ]);
    // The user may have changed during the requests, and the rewards must not reach somebody
    // else's state.
    if (!program || !this.currentUser.isStillSignedIn(user)) return;

    const [scheme, views] = program;
    const images = new Map(views?.map((view) => [view.getReference(), view.getImageUri()]));
    // Keeps the first reward of each reference. For juice, toast, juice, `indexOf` gives 0, 1, 0
    // against the indexes 0, 1, 2, so the third is dropped.
    const references = rewards.map(({ reference }) => reference);
    const unique = rewards.filter(
      ({ reference }, index) => references.indexOf(reference) === index,
    );
    for (const reward of unique) reward.loyaltyProviderImageUrl = images.get(reward.reference);
    this.store.dispatch(loyaltyScheme(scheme));
    this.store.dispatch(listRewards(unique));
  }

  async getWalletRewards(): Promise<ReturnType<typeof walletRewards>> {
    return this.store.dispatch(walletRewards(await this.cuvelLoyaltyProvider.getLoyaltyRewards()));
  }
}
