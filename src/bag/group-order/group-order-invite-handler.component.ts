import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { readFailure } from '../../api/failure';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { OverlayService } from '../../app/overlays/overlay.service';
import { whileOnTop } from '../../app/shell/page-stack';
import { LocalAppStateActions } from '../../app/state/local-app-state-actions';
import { Basket } from '../../core/basket/basket';
import type { GroupOrder } from '../../core/group-order/group-order';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { GroupOrderInfoComponent } from './group-order-info.component';
import { GroupOrdering } from './group-ordering.service';
import { GroupOrdersService } from './group-orders.service';

const logger = new LoggerService('GroupOrderInvite');

/** Where an invitation leads: it asks whether to join, over the menu, and shows nothing itself. */
@Component({
  selector: 'app-group-order-invite-handler',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupOrderInviteHandlerComponent {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly groupOrdersService = inject(GroupOrdersService);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly groupOrdering = inject(GroupOrdering);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  constructor() {
    const { params } = inject(ActivatedRoute).snapshot;
    whileOnTop(() => void this.setUpGroupOrder(String(params['groupOrderId'])));
  }

  private async setUpGroupOrder(id: string): Promise<void> {
    const invitation = await this.localAppStateActions.covered(() => this.open(id));
    if (!invitation) return;
    const isJoining = await this.overlays.show(
      GroupOrderInfoComponent,
      {},
      { backdropDismiss: false },
    );
    if (!isJoining) return;
    await this.groupOrdering.join(invitation.groupOrder, invitation.basket);
    const { restaurant } = invitation.groupOrder;
    await this.router.navigate(['/location', restaurant.slug, 'menu']);
  }

  /** The order that the guest is in stays theirs until they join this one. */
  private async open(id: string): Promise<{ groupOrder: GroupOrder; basket: Basket } | undefined> {
    try {
      const groupOrder = await this.groupOrdersService.fetchGroupOrder(id);
      if (groupOrder.status.trim().toLowerCase() === 'confirmed') {
        await this.leaveWith({
          title: 'Ordering is closed',
          description: 'Sorry, this group order has already been placed',
          okButtonText: 'OKAY',
        });
        return undefined;
      }
      const basket = await this.oloOrderingService.getBasket(new Basket(groupOrder.basket), true);
      const { selectedLocation } = this.store.getValue().appState;
      // The finder at this address does not ask for a favourite restaurant: the order has its own.
      const page = selectedLocation ? '/menu' : '/location/change';
      await this.router.navigateByUrl(page, { replaceUrl: true });
      return { groupOrder, basket };
    } catch (failure) {
      logger.error('Group-order join request failed:', failure);
      const withoutText = translate('Error.unable_to_start_group_order');
      await this.leaveWith({
        title: 'Error.title',
        description: escapeHtml(readFailure(failure, withoutText).message),
        okButtonText: 'Common.Labels.Got_It',
      });
      return undefined;
    }
  }

  private async leaveWith(news: Parameters<OverlayService['ask']>[0]): Promise<void> {
    await this.router.navigateByUrl('/', { replaceUrl: true });
    await this.localAppStateActions.uncovered(this.overlays.ask(news));
  }
}
