import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { UsdPipe } from '../../app/texts/usd.pipe';
import { ENVIRONMENT } from '../../core/config/environment';
import type { CategoryProduct } from '../../core/menu/category-product';

/** The tile of a product on the menu. */
@Component({
  selector: 'app-custom-default-product-card',
  templateUrl: './custom-default-product-card.component.html',
  styleUrl: './custom-default-product-card.component.scss',
  imports: [UsdPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomDefaultProductCardComponent {
  private readonly environment = inject(ENVIRONMENT);

  readonly product = input.required<CategoryProduct>();
  /** What stands before the name of its picture. */
  readonly imagePath = input('');
  readonly productClick = output();

  protected readonly calories = computed(() => this.product().cuvel?.nutrition?.calories);
  protected readonly image = computed(() => {
    const { categorymobileimagefilename, imagefilename } = this.product();
    const filename = categorymobileimagefilename || imagefilename;
    return filename ? this.imagePath() + filename : this.environment.emptyProductImage;
  });
}
