import { Component, computed, effect, inject } from '@angular/core';
import { UserDataActions } from '../../api/store-actions/user-data-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import type { UserDeliveryAddress } from '../../core/order/delivery-address';
import { StoreHandle } from '../../core/state/root-state';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { SectionChange, SectionOutcomeComponent } from '../section-change';

/** The settings section for saved delivery addresses. */
@Component({
  selector: 'app-saved-addresses',
  templateUrl: './saved-addresses.component.html',
  styleUrl: './settings-section.scss',
  imports: [SectionOutcomeComponent, SvgIconComponent, TranslatePipe],
  providers: [SectionChange],
})
export class SavedAddressesComponent {
  private readonly userData = inject(UserDataActions);
  private readonly overlays = inject(OverlayService);
  private readonly change = inject(SectionChange);

  private readonly stored = inject(StoreHandle).appState.addresses;
  protected readonly addresses = computed(() => this.stored()?.filter(isFirstCopy));
  /** IDs of duplicates that we have tried to delete. Each is tried only once. */
  private readonly attempted = new Set<number>();

  constructor() {
    if (!inject(ENVIRONMENT).autoDeleteDuplicateAddresses) return;
    effect(() => void this.deleteDuplicates(this.stored() ?? []));
  }

  protected async remove(address: UserDeliveryAddress): Promise<void> {
    const confirmed = await this.overlays.confirm({
      title: 'Common.Labels.Remove_Address',
      description: 'Common.Labels.Remove_Address_Question',
      okButtonText: 'Alert_Action.remove_product.buttonLabel',
      cancelButtonText: 'Alert_Action.remove_product.closeButton',
    });
    if (!confirmed) return;
    await this.change.save(
      () => this.userData.deleteUserDeliveryAddress(address),
      'Success.addresses_updated',
    );
  }

  private async deleteDuplicates(addresses: UserDeliveryAddress[]): Promise<void> {
    const duplicates = addresses.filter(
      (address, index) =>
        !isFirstCopy(address, index, addresses) && !this.attempted.has(address.id),
    );
    for (const duplicate of duplicates) {
      this.attempted.add(duplicate.id);
      await this.userData.deleteUserDeliveryAddress(duplicate).catch(() => undefined);
    }
  }
}

/**
 * Returns false for duplicates of an earlier address. Addresses with different towns or delivery
 * instructions aren't duplicates.
 */
function isFirstCopy(
  address: UserDeliveryAddress,
  index: number,
  all: UserDeliveryAddress[],
): boolean {
  const first = all.findIndex(
    (other) =>
      other.equals(address) &&
      (other.specialinstructions ?? '') === (address.specialinstructions ?? ''),
  );
  return first === index;
}
