import { Component, computed, inject, input } from '@angular/core';
import { UserDataActions } from '../../api/store-actions/user-data-actions';
import { hasExpired } from '../../checkout/expiry';
import { knownBalance, describeSavedCard } from '../../checkout/saved-card';
import { ENVIRONMENT } from '../../core/config/environment';
import type { BillingAccount } from '../../core/payment/billing-account';
import { PaymentType } from '../../core/payment/payment-type';
import { StoreHandle } from '../../core/state/root-state';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { OverlayService } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdPipe } from '../../shared/texts/usd.pipe';
import { SectionChange, SectionOutcomeComponent } from '../section-change';

const texts = {
  cards: {
    title: 'Common.Labels.Payment.payment_methods',
    purpose: 'Common.Labels.view_your_saved_payment_methods',
    none: 'Common.Labels.Payment.not_saved',
    hint: 'Common.Labels.Payment.not_saved_desc',
  },
  giftCards: {
    title: 'Common.Labels.Payment.saved_gift_cards',
    purpose: 'Common.Labels.view_your_saved_balance',
    none: 'Common.Labels.Payment.not_saved_gc',
    hint: 'Common.Labels.Payment.not_saved_gc_desc',
  },
};

/** The settings section for saved credit cards, or for gift cards. */
@Component({
  selector: 'app-saved-cards',
  templateUrl: './saved-cards.component.html',
  styleUrl: './settings-section.scss',
  imports: [SectionOutcomeComponent, SvgIconComponent, TranslatePipe, UsdPipe],
  providers: [SectionChange],
})
export class SavedCardsComponent {
  private readonly userData = inject(UserDataActions);
  private readonly overlays = inject(OverlayService);
  private readonly change = inject(SectionChange);

  readonly kind = input.required<'cards' | 'giftCards'>();
  protected readonly texts = computed(() => texts[this.kind()]);

  private readonly giftCardTypes = inject(ENVIRONMENT).giftCardTypes;
  private readonly accounts = inject(StoreHandle).appState.billingAccounts;
  protected readonly rows = computed(() =>
    this.accounts()
      ?.map((account) => toRow(account, this.giftCardTypes))
      .filter(({ kind }) => (kind === PaymentType.CreditCard) === (this.kind() === 'cards')),
  );

  protected async remove(account: BillingAccount): Promise<void> {
    const confirmed = await this.overlays.confirm({
      title: 'Common.Labels.Remove_Payment_Method',
      description: 'Common.Labels.Remove_Payment_Method_Question',
      okButtonText: 'Alert_Action.remove_product.buttonLabel',
      cancelButtonText: 'Alert_Action.remove_product.closeButton',
    });
    if (!confirmed) return;
    await this.change.save(
      () => this.userData.deleteUserBillingAccount(account),
      'Success.payment_methods_updated',
    );
  }
}

function toRow(account: BillingAccount, giftCardTypes: string[]) {
  const card = describeSavedCard(account, giftCardTypes);
  const isGiftCard = card.kind === PaymentType.GiftCard;
  return {
    ...card,
    account,
    expiry: isGiftCard ? undefined : account.expiration,
    isExpired: !isGiftCard && hasExpired(account.expiration ?? ''),
    isGiftCard,
    balance: knownBalance(account.balance),
  };
}
