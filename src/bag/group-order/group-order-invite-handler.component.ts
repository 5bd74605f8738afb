import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { readFailure } from '../../api/failure';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { BusyScreen } from '../../app/busy/busy-screen';
import { OverlayService } from '../../app/overlays/overlay.service';
import { whileOnTop } from '../../app/shell/page-stack';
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

interface Invitation {
  groupOrder: GroupOrder;
  basket: Basket;
}

/**
 * Where an invitation leads: it asks whether to join. Until the guest has answered, no restaurant is
 * theirs to see, and the outline behind all pages shows.
 */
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
  private readonly busyScreen = inject(BusyScreen);

  private readonly id = String(inject(ActivatedRoute).snapshot.params['groupOrderId']);
  private readonly isOnTop = whileOnTop(() => void this.setUpGroupOrder());

  private async setUpGroupOrder(): Promise<void> {
    const invitation = await this.busyScreen.covered(() => this.open());
    if (!invitation || !this.isOnTop()) return;
    const { id, restaurant } = invitation.groupOrder;
    // Who steps back from the menu, or opens the link again, is in already.
    const isIn = this.groupOrdering.groupOrder()?.id === id || (await this.invite(invitation));
    if (!this.isOnTop()) return;
    const { selectedLocation } = this.store.getValue().appState;
    const own = selectedLocation ? '/menu' : '/location/change';
    const page = isIn ? `/location/${restaurant.slug}/menu` : own;
    await this.router.navigateByUrl(page, { replaceUrl: true });
  }

  /** Answers whether the guest has joined. */
  private async invite({ groupOrder, basket }: Invitation): Promise<boolean> {
    const isJoining = await this.overlays.show(
      GroupOrderInfoComponent,
      {},
      { backdropDismiss: false },
    );
    if (isJoining) await this.groupOrdering.join(groupOrder, basket);
    return !!isJoining;
  }

  /** The order that the guest is in stays theirs until they join this one. */
  private async open(): Promise<Invitation | undefined> {
    try {
      const groupOrder = await this.groupOrdersService.fetchGroupOrder(this.id);
      if (groupOrder.status.trim().toLowerCase() === 'confirmed') {
        await this.leaveWith({
          title: 'Ordering is closed',
          description: 'Sorry, this group order has already been placed',
          okButtonText: 'OKAY',
        });
        return undefined;
      }
      const basket = await this.oloOrderingService.getBasket(new Basket(groupOrder.basket), true);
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
    if (!this.isOnTop()) return;
    await this.router.navigateByUrl('/', { replaceUrl: true });
    await this.busyScreen.uncovered(this.overlays.ask(news));
  }
}
