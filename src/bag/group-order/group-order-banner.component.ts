/*
 * Shows one of three messages, chosen by two flags of the shared group-ordering service. A host is
 * told to go ahead and check out, and can invite others. A host who is away gets a paragraph with
 * a login button, followed by a second one that says the group order isn't theirs and offers to
 * leave. Other guests see just that second paragraph, with a text about being done adding items.
 * The banner keeps no state of its own: its buttons call the service, whose flags then decide what
 * is shown.
 */
import { Component, inject } from '@angular/core';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { GroupOrdering } from '../group-ordering.service';

/** Explains in the bag that this is a group order, and what to do next. */
@Component({
  selector: 'app-group-order-banner',
  template: `
    <svg type="24-user-group" class="icon-size--lg"></svg>
    <div>
      <h2 class="h5">{{ 'Grouporder.in_progress' | translate }}</h2>
      @if (groupOrdering.isHost()) {
        <p class="p2">
          {{ 'Grouporder.feel_free_checkout' | translate }}
          <button type="button" class="link" (click)="groupOrdering.share()">
            {{ 'Grouporder.invite_folks' | translate }}
          </button>
        </p>
      } @else {
        @if (groupOrdering.isHostAway()) {
          <p class="p2">
            {{ 'Grouporder.logged_out' | translate }}
            <button type="button" class="link" (click)="groupOrdering.logIn()">
              {{ 'Grouporder.log_in_again' | translate }}
            </button>
          </p>
        }
        <p class="p2">
          {{
            (groupOrdering.isHostAway() ? 'Grouporder.not_yours' : 'Grouporder.done_adding_items')
              | translate
          }}
          <button type="button" class="link" (click)="groupOrdering.leave()">
            {{ 'Grouporder.leave_group' | translate }}
          </button>
        </p>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      padding-bottom: var(--space-standard);
      border-bottom: 1px solid var(--color-ice);
      margin-bottom: var(--space-standard);
      gap: var(--space-sm);
    }
    svg {
      flex: none;
    }
    // Keep the links far enough apart to tap.
    p + p {
      margin-top: var(--space-md);
    }
  `,
  imports: [SvgIconComponent, TranslatePipe],
})
export class GroupOrderBannerComponent {
  /**
   * Protected rather than private, because the template reads the flags and calls the actions
   * directly.
   */
  protected readonly groupOrdering = inject(GroupOrdering);
}
