import { Component, DestroyRef, inject, signal } from '@angular/core';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { translate } from '../../core/texts/translate';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ToastService } from '../../shared/toasts/toast.service';

const restMs = 10_000;

/** Loads what participants have added. Disabled for a while after each use. */
@Component({
  selector: 'app-refresh-button',
  template: `
    <button type="button" class="link" [disabled]="refreshing() || resting()" (click)="refresh()">
      <svg type="24-refresh" class="icon-size--md" [class.turning]="refreshing()"></svg>
      {{ 'Common.Labels.Refresh' | translate }}
    </button>
  `,
  styles: `
    button {
      display: inline-flex;
      min-height: 40px;
      align-items: center;
      gap: var(--space-3xs);
    }
    :disabled {
      opacity: 0.5;
    }
    .turning {
      animation: turn 1s linear infinite;
    }
    @keyframes turn {
      to {
        transform: rotate(1turn);
      }
    }
  `,
  imports: [SvgIconComponent, TranslatePipe],
})
export class RefreshButtonComponent {
  private readonly basketActions = inject(BasketActions);
  private readonly toasts = inject(ToastService);

  protected readonly refreshing = signal(false);
  protected readonly resting = signal(false);
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  protected async refresh(): Promise<void> {
    this.refreshing.set(true);
    const update = await this.basketActions.getBasket(true);
    this.refreshing.set(false);
    if (!update) {
      this.toasts.presentFailure(translate('Error.not_connected'));
      return;
    }
    this.resting.set(true);
    this.timer = setTimeout(() => this.resting.set(false), restMs);
  }
}
