import { Component, computed, input } from '@angular/core';
import { DescribedItem, detailsOf } from '../../core/menu/item-details';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ItemSignsComponent } from './item-signs.component';

/** A modal with the description, nutrition and allergens of an option. */
@Component({
  selector: 'product-details',
  templateUrl: './product-details.component.html',
  styleUrl: './product-details.component.scss',
  imports: [GenericModalComponent, ItemSignsComponent, TranslatePipe],
})
export class ProductDetailsComponent {
  readonly item = input.required<DescribedItem>();
  readonly picture = input<string>();
  readonly close = input.required<() => void>();

  protected readonly details = computed(() => detailsOf(this.item()));
}
