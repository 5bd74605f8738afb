import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { Category } from '../../core/menu/category';

/** The tile of a category. */
@Component({
  selector: 'app-custom-category-card',
  templateUrl: './custom-category-card.component.html',
  styleUrl: './custom-category-card.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomCategoryCardComponent {
  readonly category = input.required<Category>();
  /** What stands before the name of its picture. */
  readonly imagePath = input('');
}
