import { Component, computed, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BagService } from '../../bag/bag.service';
import type { Basket } from '../../core/basket/basket';
import { curbsideFieldsOf } from '../../core/basket/curbside-fields';
import { Ga4EventDirective } from '../../shared/events/ga4-event.directive';
import { ContactFieldsComponent } from '../../shared/forms/contact/contact-fields.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { CheckoutGuest } from './checkout-guest';
import { DeliveryInstructionsComponent } from './delivery-instructions.component';

/** Shows contact details, vehicle and delivery instructions. */
@Component({
  selector: 'app-checkout-guest',
  templateUrl: './checkout-guest.component.html',
  styleUrls: ['./checkout-sections.scss', './checkout-guest.component.scss'],
  imports: [
    ContactFieldsComponent,
    DeliveryInstructionsComponent,
    Ga4EventDirective,
    ReactiveFormsModule,
    SvgIconComponent,
    TranslatePipe,
  ],
})
export class CheckoutGuestComponent {
  protected readonly guest = inject(CheckoutGuest);
  protected readonly bagService = inject(BagService);

  readonly basket = input.required<Basket>();

  protected readonly vehicleFields = computed(() => curbsideFieldsOf(this.basket()));
  protected readonly vehicle = computed(() =>
    this.vehicleFields()
      .flatMap(({ value }) => value || [])
      .join(' '),
  );
}
