import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { DescribedItem, detailsOf } from '../../core/menu/item-details';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { ItemSignsComponent } from './item-signs.component';

/** What is in an option, in a window. */
@Component({
  selector: 'product-details',
  templateUrl: './product-details.component.html',
  styleUrl: './product-details.component.scss',
  imports: [GenericModalComponent, ItemSignsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductDetailsComponent {
  readonly item = input.required<DescribedItem>();
  readonly picture = input<string>();
  readonly close = input.required<() => void>();

  protected readonly details = computed(() => detailsOf(this.item()));
}
