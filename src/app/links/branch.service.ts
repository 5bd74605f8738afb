import { inject, Injectable } from '@angular/core';
import { BranchDeepLinks, BranchReferringParams } from 'capacitor-branch-deep-links';
import { RejectedError } from '../../api/failure';
import { loadLocationActions } from '../../api/store-actions/lazy-loaders';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { isOnWaitlist, isPartyOver } from '../../core/waitlist/waitlist-party';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { loadSelectedWaitlist, loadWaitlist } from '../../waitlist/lazy-loaders';
import { AppLinks } from './app-links';

const logger = new LoggerService('BranchService');

/** Handles Branch links, which open the app or first lead to the app store. */
@Injectable({ providedIn: 'root' })
export class BranchService {
  private readonly store = inject(StoreHandle);
  private readonly appLinks = inject(AppLinks);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly busyScreen = inject(BusyScreen);
  private readonly overlays = inject(OverlayService);
  private readonly waitlistService = lazy(loadWaitlist);
  private readonly selectedWaitlist = lazy(loadSelectedWaitlist);
  private readonly locationActions = lazy(loadLocationActions);

  /** Call this once, when the app starts. */
  async start(): Promise<void> {
    await BranchDeepLinks.addListener('initError', (failure) =>
      logger.error('Branch init error', failure),
    );
    // This event also reports the link that started the app.
    await BranchDeepLinks.addListener('init', ({ referringParams }) => {
      if (referringParams['+clicked_branch_link']) void this.openLink(referringParams);
    });
  }

  private async openLink(link: BranchReferringParams): Promise<void> {
    const { $deeplink_path: path, party_id, store_id, order_id } = link;
    try {
      if (path === 'waitlist' && party_id && store_id) await this.routeToWaitlist(link);
      else if (path === 'grouporder' && order_id) await this.routeToGroupOrder(link);
      else logger.warn('this link leads nowhere');
    } catch (failure) {
      await this.overlays.alertFailure(failure);
    }
  }

  private async routeToWaitlist(link: BranchReferringParams): Promise<void> {
    await this.busyScreen.showDuring(() => this.adoptParty(link));
    await this.appLinks.open('/waitlist');
  }

  private async routeToGroupOrder({ order_id }: BranchReferringParams): Promise<void> {
    await this.appLinks.open(`/order/group-order/${encodeURIComponent(`${order_id}`)}`);
  }

  /**
   * Continues a party from a browser in the app. A guest who already waits at another restaurant
   * chooses between the two. A second place on the same waitlist is ignored, because nothing could
   * cancel the first.
   */
  private async adoptParty(link: BranchReferringParams): Promise<void> {
    const { party_id: id, store_id, first_name, last_name, email } = link;
    const { waitlistDetails: held } = this.store.getValue().localAppState;
    const waitsAlready = isOnWaitlist(held) && held.id !== id;
    if (waitsAlready && `${held.location?.id}` === `${store_id}`) return;
    const locationActions = await this.locationActions();
    const location = await locationActions.find(Number(store_id));
    const known = { id: `${id}`, party_size: 0, location };
    const party = await (await this.waitlistService()).getWaitlist(known);
    if (waitsAlready) {
      if (isPartyOver(party)) throw new RejectedError(translate('Waitlist.other_line.over'));
      if (!(await (await this.selectedWaitlist()).choose(location))) return;
    }
    await locationActions.setLocation(location);
    this.localAppStateActions.setWaitlistDetails({
      ...party,
      firstName: first_name,
      lastName: last_name,
      email,
      location,
    });
  }
}
