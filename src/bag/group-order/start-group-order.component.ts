import { Component, computed, inject, input } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import { StoreHandle } from '../../core/state/root-state';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { GroupOrdering } from '../group-ordering.service';

/** Starts a group order, if the restaurant and the brand support it. */
@Component({
  selector: 'app-start-group-order',
  template: `
    @if (isOffered()) {
      <button
        type="button"
        class="link"
        [attr.aria-label]="'Grouporder.create' | translate"
        (click)="groupOrdering.start()"
      >
        <svg type="16-add" class="icon-size--base"></svg>
        {{ 'Grouporder.title' | translate }}
      </button>
    }
  `,
  styles: `
    button {
      display: flex;
      min-height: var(--touch-size);
      align-items: center;
      gap: var(--space-3xs);
    }
  `,
  imports: [SvgIconComponent, TranslatePipe],
})
export class StartGroupOrderComponent {
  protected readonly groupOrdering = inject(GroupOrdering);
  private readonly isOwnDevice = inject(UtilitiesService).isPersonalDevice();
  private readonly isAllowed = inject(StoreHandle).localAppState.cmsGroupOrdering;

  readonly basket = input.required<Basket>();

  protected readonly isOffered = computed(
    () =>
      this.isOwnDevice &&
      !this.groupOrdering.groupOrder() &&
      !!this.basket().restaurant?.supportsgrouporders &&
      this.isAllowed(),
  );
}
