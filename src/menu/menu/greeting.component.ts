import { Component, computed, inject } from '@angular/core';
import { StoreHandle } from '../../core/state/root-state';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { greeting } from '../../shared/texts/greeting';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

const loadOrderDetails = () =>
  import('../order-details/edit-order-details.component').then(
    (file) => file.EditOrderDetailsComponent,
  );

/** The greeting at the top of the menu, with a button for the order details. */
@Component({
  selector: 'app-greeting',
  template: `
    <div>
      <h1>{{ greeting() }}</h1>
      @if (basket()) {
        <button type="button" class="linkbtn--sm" (click)="openEditOrderDetailsModal()">
          {{ 'Order.order_details' | translate }}
        </button>
      }
    </div>
    <svg type="menu-stamp"></svg>
  `,
  styleUrl: './greeting.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
})
export class GreetingComponent {
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  protected readonly basket = this.store.appState.basket;
  private readonly authentication = this.store.appState.authentication;
  private readonly words = greeting();
  protected readonly greeting = computed(
    () => `${[this.words(), this.authentication()?.firstname].filter(Boolean).join(', ')}!`,
  );

  protected openEditOrderDetailsModal(): void {
    void this.overlays.show(loadOrderDetails());
  }
}
