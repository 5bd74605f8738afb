import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { UserDataActions } from '../../api/store-actions/user-data-actions';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { OverlayService } from '../../app/overlays/overlay.service';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { UsdPipe } from '../../app/texts/usd.pipe';
import { cardIcon } from '../../checkout/payment/card/card-icon';
import { hasExpired } from '../../checkout/payment/card/expiry';
import type { BillingAccount } from '../../core/payment/billing-account';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { translate } from '../../core/texts/translate';
import { SectionChange, SectionOutcomeComponent } from '../outcome/section-change';

const cardTypes: Partial<Record<string, string>> = {
  creditcard: 'Common.Labels.Payment.credit',
  debitcard: 'Common.Labels.Payment.debit',
};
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

/** What the user has saved to pay with: cards, or gift cards. */
@Component({
  selector: 'app-saved-cards',
  templateUrl: './saved-cards.component.html',
  styleUrl: './settings-section.scss',
  imports: [SectionOutcomeComponent, SvgIconComponent, TranslatePipe, UsdPipe],
  providers: [SectionChange],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SavedCardsComponent {
  private readonly userData = inject(UserDataActions);
  private readonly overlays = inject(OverlayService);
  private readonly change = inject(SectionChange);

  readonly kind = input.required<'cards' | 'giftCards'>();
  protected readonly texts = computed(() => texts[this.kind()]);

  private readonly accounts = toSignal(inject(AppStateSelectors).billingAccounts);
  protected readonly lines = computed(() =>
    this.accounts()
      ?.filter((account) => isCard(account) === (this.kind() === 'cards'))
      .map(lineOf),
  );

  protected async remove(account: BillingAccount): Promise<void> {
    const confirmed = await this.overlays.ask({
      title: 'Common.Labels.Remove_Payment_Method',
      description: 'Common.Labels.Remove_Payment_Method_Question',
      okButtonText: 'Alert_Action.remove_product.buttonLabel',
      cancelButtonText: 'Alert_Action.remove_product.closeButton',
    });
    if (!confirmed) return;
    await this.change.make(
      () => this.userData.deleteUserBillingAccount(account),
      'Success.payment_methods_updated',
    );
  }
}

function isCard({ accounttype }: BillingAccount): boolean {
  return accounttype.toLowerCase() in cardTypes;
}

function lineOf(account: BillingAccount) {
  const { accounttype, cardtype, cardsuffix, expiration, balance } = account;
  const type = cardTypes[accounttype.toLowerCase()];
  // "2027-04" stands on the card as "04/27".
  const expiry = type && expiration?.replace(/^\d\d(\d\d)-(\d\d)$/, '$2/$1');
  const ending = cardsuffix && ` (${translate('Common.Labels.ending_in')} ${cardsuffix.trim()})`;
  return {
    account,
    icon: type ? cardIcon(cardtype ?? undefined) : '32-giftcard',
    name: translate(type ?? 'Common.Labels.Payment.gift_card') + (ending ?? ''),
    expiry,
    isExpired: !!expiry && hasExpired(expiry),
    balance: type ? undefined : balance?.balance,
  };
}
