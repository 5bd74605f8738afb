import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SavedAddressesComponent {
  private readonly userData = inject(UserDataActions);
  private readonly overlays = inject(OverlayService);
  private readonly change = inject(SectionChange);

  private readonly stored = inject(StoreHandle).appState.addresses;
  protected readonly addresses = computed(() => this.stored()?.filter(isFirstOfItsKind));
  /** IDs of duplicates that we have tried to delete. Each is tried only once. */
  private readonly tidied = new Set<number>();

  constructor() {
    if (!inject(ENVIRONMENT).autoDeleteDuplicateAddresses) return;
    effect(() => void this.tidyUp(this.stored() ?? []));
  }

  protected async remove(address: UserDeliveryAddress): Promise<void> {
    const confirmed = await this.overlays.ask({
      title: 'Common.Labels.Remove_Address',
      description: 'Common.Labels.Remove_Address_Question',
      okButtonText: 'Alert_Action.remove_product.buttonLabel',
      cancelButtonText: 'Alert_Action.remove_product.closeButton',
    });
    if (!confirmed) return;
    await this.change.make(
      () => this.userData.deleteUserDeliveryAddress(address),
      'Success.addresses_updated',
    );
  }

  private async tidyUp(addresses: UserDeliveryAddress[]): Promise<void> {
    const duplicates = addresses.filter(
      (address, index) =>
        !isFirstOfItsKind(address, index, addresses) && !this.tidied.has(address.id),
    );
    for (const duplicate of duplicates) {
      this.tidied.add(duplicate.id);
      await this.userData.deleteUserDeliveryAddress(duplicate).catch(() => undefined);
    }
  }
}

/**
 * Returns false for duplicates. Addresses with different towns or delivery instructions aren't
 * duplicates.
 */
function isFirstOfItsKind(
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
