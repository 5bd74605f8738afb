import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import { ENVIRONMENT } from '../../core/config/environment';
import type { GroupOrder } from '../../core/group-order/group-order';
import { LoggerService } from '../../core/logger/logger.service';
import { translate } from '../../core/texts/translate';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ToastService } from '../../shared/toasts/toast.service';

interface SharePlugin {
  share(message: { title: string; text: string }): Promise<unknown>;
}

const Share = registerPlugin<SharePlugin>('Share', {
  web: { share: (message: ShareData) => navigator.share(message) },
});

const logger = new LoggerService('GroupOrderShare');

/** Explains group orders to the host and shares the invitation link. */
@Component({
  selector: 'app-group-order-share',
  templateUrl: './group-order-share.component.html',
  styleUrl: './group-order-modal.scss',
  imports: [GenericModalComponent, SvgIconComponent, TranslatePipe],
})
export class GroupOrderShareComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly toasts = inject(ToastService);

  readonly close = input.required<(isShared?: true) => void>();
  readonly groupOrder = input.required<GroupOrder>();

  /** Opens the app if it is installed, otherwise the web page. */
  protected readonly groupOrderUrl = computed(() => {
    const { branch, frontendBaseUrl } = this.environment;
    const { id } = this.groupOrder();
    const page = `${frontendBaseUrl}/order/group-order/${id}`;
    return `${branch.branchUrl}/grouporder?order_id=${id}&$fallback_url=${page}`;
  });
  protected readonly recentlyCopied = signal(false);
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  protected async copyLink(): Promise<void> {
    try {
      await navigator.clipboard.writeText(this.groupOrderUrl());
    } catch (failure) {
      logger.error('the link was not copied: ', failure);
      this.toasts.presentFailure(translate('Grouporder.link.not_copied'));
      return;
    }
    this.recentlyCopied.set(true);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.recentlyCopied.set(false), 3000);
  }

  protected async shareInvite(): Promise<void> {
    const { hostfullname: name } = this.groupOrder();
    try {
      await Share.share({
        title: translate('Grouporder.link.title'),
        text: translate('Grouporder.link.message', { name, link: this.groupOrderUrl() }),
      });
      this.close()(true);
    } catch (failure) {
      if (isShareCanceled(failure)) return;
      logger.error('the link was not shared: ', failure);
      // Some browsers can't share, so copy the link.
      await this.copyLink();
    }
  }
}

/** Whether the guest closed the share sheet. In that case, don't copy the link. */
function isShareCanceled(failure: unknown): boolean {
  if (!(failure instanceof Error)) return false;
  return failure.name === 'AbortError' || failure.message === 'Share canceled';
}
