import { Component, input, output } from '@angular/core';
import type { UserDeliveryAddress } from '../../core/order/delivery-address';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';

/** A selectable saved address, with a button that starts a delivery there. */
@Component({
  selector: 'app-custom-delivery-address-card',
  templateUrl: './custom-delivery-address-card.component.html',
  styleUrl: './custom-delivery-address-card.component.scss',
  imports: [SvgIconComponent],
  host: { class: 'card selectable', '[class.selected]': 'active()' },
})
export class CustomDeliveryAddressCardComponent {
  readonly address = input.required<UserDeliveryAddress>();
  readonly active = input(false);
  /** Without this text, there is no button. */
  readonly selectButtonText = input<string>();
  /** Emits undefined when the address is deselected. */
  readonly activeAddressChange = output<UserDeliveryAddress | undefined>();
  readonly activeAddressConfirmed = output<UserDeliveryAddress>();

  protected toggleActive(): void {
    this.activeAddressChange.emit(this.active() ? undefined : this.address());
  }

  protected useAddress(): void {
    this.activeAddressChange.emit(this.address());
    this.activeAddressConfirmed.emit(this.address());
  }
}
