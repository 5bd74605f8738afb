import { inject, Injectable } from '@angular/core';
import { BranchDeepLinks, BranchReferringParams } from 'capacitor-branch-deep-links';
import { loadLocationActions } from '../../api/store-actions/doors';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { isInLine } from '../../core/waitlist/waitlist-party';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { loadChosenLine, loadWaitlist } from '../../waitlist/doors';
import { AppLinks } from './app-links';

const logger = new LoggerService('BranchService');

/** Follows Branch links, which lead guests into the app by way of the store if need be. */
@Injectable({ providedIn: 'root' })
export class BranchService {
  private readonly store = inject(StoreHandle);
  private readonly appLinks = inject(AppLinks);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly busyScreen = inject(BusyScreen);
  private readonly overlays = inject(OverlayService);
  private readonly waitlistService = lazy(loadWaitlist);
  private readonly line = lazy(loadChosenLine);
  private readonly locationActions = lazy(loadLocationActions);

  /** For the start of the app, once. */
  async start(): Promise<void> {
    await BranchDeepLinks.addListener('initError', (failure) =>
      logger.error('Branch init error', failure),
    );
    // Also tells of the link that has started the app.
    await BranchDeepLinks.addListener('init', ({ referringParams }) => {
      if (referringParams['+clicked_branch_link']) void this.follow(referringParams);
    });
  }

  private async follow(link: BranchReferringParams): Promise<void> {
    const open = this.wayOf(link);
    if (!open) {
      logger.warn('this link leads nowhere');
      return;
    }
    try {
      await this.appLinks.open(await this.busyScreen.covered(open));
    } catch (failure) {
      await this.overlays.alertFailure(failure);
    }
  }

  private wayOf(link: BranchReferringParams): (() => Promise<string>) | undefined {
    const { $deeplink_path: path, party_id, store_id, order_id } = link;
    if (path === 'waitlist' && party_id && store_id) return () => this.routeToWaitlist(link);
    if (path === 'grouporder' && order_id) return () => this.routeToGroupOrder(link);
    return undefined;
  }

  /**
   * A party that was made in a browser goes on in the app. Who waits there in the line of another
   * restaurant chooses between the two. A second place in the same line is of no use, and the first one
   * could be given up nowhere else.
   */
  private async routeToWaitlist(link: BranchReferringParams): Promise<string> {
    const { party_id: id, store_id, first_name, last_name, email } = link;
    const { waitlistDetails: held } = this.store.getValue().localAppState;
    const waitsAlready = isInLine(held) && held.id !== id;
    if (waitsAlready && `${held.location?.id}` === `${store_id}`) return '/waitlist';
    const locationActions = await this.locationActions();
    const location = await locationActions.find(Number(store_id));
    if (waitsAlready && !(await (await this.line()).choose(location))) return '/waitlist';
    await locationActions.setLocation(location);
    const known = { id: `${id}`, party_size: 0, location };
    const party = await (await this.waitlistService()).getWaitlist(known);
    this.localAppStateActions.setWaitlistDetails({
      ...party,
      firstName: first_name,
      lastName: last_name,
      email,
      location,
    });
    return '/waitlist';
  }

  private async routeToGroupOrder({ order_id }: BranchReferringParams): Promise<string> {
    return `/order/group-order/${encodeURIComponent(`${order_id}`)}`;
  }
}
