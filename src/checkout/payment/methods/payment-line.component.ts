import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { PaymentType } from '../../../core/payment/payment-type';
import { translate } from '../../../core/texts/translate';
import { SvgIconComponent } from '../../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';
import { UsdDirective } from '../../../shared/texts/usd.directive';
import type { PaymentMethod } from '../offered-methods';
import type { Share } from '../payment-rules';

/** One way to pay: what it is, whether it pays, and how much. */
@Component({
  selector: 'app-payment-line',
  templateUrl: './payment-line.component.html',
  styleUrl: './payment-line.component.scss',
  imports: [SvgIconComponent, TranslatePipe, UsdDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentMethodComponent {
  readonly method = input.required<PaymentMethod & Share>();
  /** It pays beside others. */
  readonly showsAmount = input(false);
  readonly choose = output();
  readonly deselect = output();

  protected readonly isGiftCard = computed(() => this.method().kind === PaymentType.GiftCard);
  /** One card at most pays beside the gift cards. */
  protected readonly control = computed(() => (this.isGiftCard() ? 'checkbox' : 'radio'));
  protected readonly exp = `${translate('Common.Labels.Exp')}.`;
  protected readonly expired = translate('Common.Labels.Expired');
}
