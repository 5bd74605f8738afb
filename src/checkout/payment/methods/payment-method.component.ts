import { Component, computed, input, output } from '@angular/core';
import { PaymentType } from '../../../core/payment/payment-type';
import { translate } from '../../../core/texts/translate';
import { SvgIconComponent } from '../../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../../shared/texts/translate.pipe';
import { UsdDirective } from '../../../shared/texts/usd.directive';
import type { PaymentMethod } from '../offered-methods';
import type { Share } from '../payment-rules';

/** One payment method, with a control to choose it. */
@Component({
  selector: 'app-payment-method',
  templateUrl: './payment-method.component.html',
  styleUrl: './payment-method.component.scss',
  imports: [SvgIconComponent, TranslatePipe, UsdDirective],
})
export class PaymentMethodComponent {
  readonly method = input.required<PaymentMethod & Share>();
  /** True if several methods share the bill. */
  readonly showsAmount = input(false);
  readonly choose = output();
  readonly deselect = output();

  protected readonly isGiftCard = computed(() => this.method().kind === PaymentType.GiftCard);
  /** Several gift cards can pay, but only one other method. */
  protected readonly control = computed(() => (this.isGiftCard() ? 'checkbox' : 'radio'));
  protected readonly exp = `${translate('Common.Labels.Exp')}.`;
  protected readonly expired = translate('Common.Labels.Expired');
}
