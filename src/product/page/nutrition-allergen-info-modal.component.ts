import { Component, computed, input } from '@angular/core';
import type { AllergenFlag, NutritionAmounts, NutritionRecord } from '../../core/menu/nutrition';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { MarketingSiteLinkDirective } from '../../shared/shell/marketing-site-link.directive';
import { restaurantDisclaimer } from '../../shared/texts/restaurant-disclaimer';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

const amounts: { field: keyof NutritionAmounts; unit?: string; label: string }[] = [
  { field: 'calories', label: 'calories' },
  { field: 'protein', unit: 'g', label: 'protein' },
  { field: 'fat', unit: 'g', label: 'fat' },
  { field: 'carb', unit: 'g', label: 'carbs' },
  { field: 'calories_fat', label: 'cal_from_fat' },
  { field: 'sat_fat', unit: 'g', label: 'sat_fat' },
  { field: 'fatty_acid', unit: 'g', label: 'trans_fat' },
  { field: 'chol', unit: 'mg', label: 'cholesterol' },
  { field: 'sodium', unit: 'mg', label: 'sodium' },
  { field: 'fiber', unit: 'g', label: 'fiber' },
  { field: 'sugar', unit: 'g', label: 'sugar' },
  { field: 'added_sugar', unit: 'g', label: 'added_sugar' },
];

const allergens: { flag: AllergenFlag; icon: string; label: string }[] = [
  { flag: 'sensitivity_celery', icon: 'celery', label: 'celery' },
  { flag: 'allergen_egg', icon: 'egg', label: 'egg' },
  { flag: 'allergen_fish', icon: 'fish', label: 'fish' },
  { flag: 'sensitivity_gluten', icon: 'gluten', label: 'gluten' },
  { flag: 'allergen_milk', icon: 'milk', label: 'milk' },
  { flag: 'sensitivity_mustard', icon: 'mustard', label: 'mustard' },
  { flag: 'allergen_peanut', icon: 'peanut', label: 'peanut' },
  { flag: 'allergen_sesame', icon: 'sesame', label: 'sesame' },
  { flag: 'allergen_shellfish', icon: 'shellfish', label: 'shellfish' },
  { flag: 'allergen_soy', icon: 'soy', label: 'soy' },
  { flag: 'allergen_treenuts', icon: 'treenut', label: 'tree_nuts' },
  { flag: 'allergen_wheat', icon: 'wheat', label: 'wheat' },
];

/** Nutrition and allergens of the product with the chosen options. */
@Component({
  selector: 'app-nutrition-allergen-info-modal',
  templateUrl: './nutrition-allergen-info-modal.component.html',
  styleUrl: './nutrition-allergen-info-modal.component.scss',
  imports: [GenericModalComponent, MarketingSiteLinkDirective, SvgIconComponent, TranslatePipe],
})
export class NutritionAllergenInfoModalComponent {
  readonly nutritionData = input.required<NutritionRecord>();
  /** Whether required choices are missing, so allergens can't be ruled out yet. */
  readonly hasMissingChoices = input(false);
  readonly restaurantId = input.required<number>();
  readonly close = input.required<() => void>();

  protected readonly caloriesDisclaimer = restaurantDisclaimer('Calories', this.restaurantId);

  protected readonly amounts = computed(() =>
    amounts.flatMap(({ field, unit = '', label }) => {
      const amount = this.nutritionData().nutrition?.[field];
      return amount == null ? [] : [{ label, value: `${amount}${unit}` }];
    }),
  );
  protected readonly allergens = computed(() => [
    { title: 'contains', entries: this.allergensThatAre(true) },
    {
      title: 'does_not_contain',
      entries: this.hasMissingChoices() ? [] : this.allergensThatAre(false),
    },
  ]);
  protected readonly isUnknown = computed(() => this.allergensThatAre(undefined).length > 0);

  private allergensThatAre(isIn?: boolean): typeof allergens {
    return allergens.filter(({ flag }) => this.nutritionData()[flag] === isIn);
  }
}
