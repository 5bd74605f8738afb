/*
 * Turns an invitation link into a joined group order, or explains why that isn't possible.
 * `setUpGroupOrder` leads through it: `open` loads the group order and its basket, `invite` asks
 * the guest and joins, and then the page is replaced by the menu or the choice of a location.
 * `open` has three kinds of result: an invitation to go on with, a question that explains a final
 * refusal, and undefined, which shows "Try again". As the guest can leave during any of the waits,
 * the page checks that it is still on top before it navigates.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { isRejection, readFailure } from '../../api/failure';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { Basket } from '../../core/basket/basket';
import type { GroupOrder } from '../../core/group-order/group-order';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { TryAgainComponent } from '../../shared/busy/try-again.component';
import { describePage } from '../../shared/document/describe-page';
import { OverlayService, Question } from '../../shared/overlays/overlay.service';
import { whileOnTop } from '../../shared/shell/page-stack';
import { GroupOrdering } from '../group-ordering.service';
import { GroupOrderInfoComponent } from './group-order-info.component';
import { GroupOrdersService } from './group-orders.service';

const logger = new LoggerService('GroupOrderInvite');

/**
 * What `invite` needs to join. It has no `title`, which is how `setUpGroupOrder` tells it from a
 * Question.
 */
interface Invitation {
  groupOrder: GroupOrder;
  basket: Basket;
}

/**
 * The page of an invitation link. Asks whether to join, in front of an empty page: no restaurant is
 * selected before the guest decides.
 */
@Component({
  selector: 'app-group-order-invite-handler',
  template: `
    @if (hasFailed()) {
      <ion-content>
        <app-try-again
          message="Error.page_not_loaded"
          [busy]="isLoading()"
          (again)="setUpGroupOrder()"
        />
      </ion-content>
    }
  `,
  styles: `
    app-try-again {
      padding: var(--space-2xl) var(--space-standard);
    }
  `,
  imports: [IonContent, TryAgainComponent],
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
  protected readonly isLoading = signal(false);
  protected readonly hasFailed = signal(false);
  /**
   * Holds the callback that starts the page's work, and is called later to ask whether the page is
   * still the one in front.
   */
  private readonly isOnTop = whileOnTop(() => void this.setUpGroupOrder());

  constructor() {
    describePage();
  }

  protected async setUpGroupOrder(): Promise<void> {
    // A quick second tap on "Try again" must not ask the guest twice.
    if (this.isLoading()) return;
    // Set before the first `await`, so that a second call finds it. It is cleared before the guest
    // is asked anything.
    this.isLoading.set(true);
    const found = await this.busyScreen.showDuring(() => this.open());
    this.isLoading.set(false);
    // Also hides "Try again" after a later attempt that succeeds.
    this.hasFailed.set(!found);
    if (!found || !this.isOnTop()) return;
    if ('title' in found) {
      // The home page comes first, so the message stands in front of it and not of an empty page.
      // `replaceUrl` keeps the invitation out of the history, so going back doesn't open it again.
      await this.router.navigateByUrl('/', { replaceUrl: true });
      await this.overlays.confirm(found);
      return;
    }
    const { id } = found.groupOrder;
    // A guest who goes back or reopens the link has joined already.
    const hasJoined = this.groupOrdering.groupOrder()?.id === id || (await this.invite(found));
    // The guest may have left while the modal was open or the joining was under way; navigating
    // now would pull them away from where they went.
    if (!this.isOnTop()) return;
    const { selectedLocation } = this.store.getValue().appState;
    // A guest who declines without a selected location has no menu to see, so they choose a
    // location first.
    const page = hasJoined || selectedLocation ? '/menu' : '/location/change';
    await this.router.navigateByUrl(page, { replaceUrl: true });
  }

  /**
   * Loads the group order, or returns why the guest can't join it. They stay in their current group
   * order until they join this one. Returns nothing if it's worth trying again.
   */
  private async open(): Promise<Invitation | Question | undefined> {
    try {
      const groupOrder = await this.groupOrdersService.fetchGroupOrder(this.id);
      // Case and outer spaces don't matter: " Confirmed " counts as closed too.
      if (groupOrder.status.trim().toLowerCase() === 'confirmed') {
        return {
          title: 'Grouporder.closed.title',
          description: 'Grouporder.closed.description',
          okButtonText: 'Grouporder.closed.buttonLabel',
        };
      }
      const basket = await this.oloOrderingService.getBasket(new Basket(groupOrder.basket), true);
      return { groupOrder, basket };
    } catch (failure) {
      logger.error('Group-order join request failed:', failure);
      // Failures that aren't a rejection return undefined and lead to "Try again". A rejection
      // would be repeated, so its reason is shown instead.
      if (!isRejection(failure)) return undefined;
      const withoutText = translate('Error.unable_to_start_group_order');
      // The message may come from outside the app's own texts, so its HTML characters are escaped
      // before it becomes a description.
      return {
        title: 'Error.title',
        description: escapeHtml(readFailure(failure, withoutText).message),
        okButtonText: 'Common.Labels.Got_It',
      };
    }
  }

  /** Returns whether the guest has joined. */
  private async invite({ groupOrder, basket }: Invitation): Promise<boolean> {
    // A tap beside the modal doesn't close it, so a stray tap isn't taken for a refusal.
    const options = { backdropDismiss: false };
    if (!(await this.overlays.show(GroupOrderInfoComponent, {}, options))) return false;
    // A failed attempt counts as not joined: after the alert, the guest is sent on like one who
    // declined.
    try {
      await this.groupOrdering.join(groupOrder, basket);
      return true;
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return false;
    }
  }
}
