import { Component, computed, inject, input } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { findMetadataList, Metadata } from '../../core/menu/metadata-entry';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Short labels for a product or an option: "Premium", "Smoky", "VEG". */
@Component({
  selector: 'app-item-signs',
  template: `
    @if (isPremium()) {
      <span>
        <svg type="12-star" class="icon-size--sm"></svg>
        {{ 'Common.Labels.Product.premium' | translate }}
      </span>
    }
    @for (flavor of flavors(); track flavor) {
      <span>{{ flavor }}</span>
    }
    @for (diet of diets(); track diet.sign) {
      <abbr [title]="diet.name">{{ diet.sign }}</abbr>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      flex-wrap: wrap;
      gap: var(--space-2xs);

      &:empty {
        display: none;
      }
    }

    span,
    abbr {
      display: inline-flex;
      align-items: center;
      padding: 0 var(--space-xs);
      border-radius: var(--radius-card);
      background: var(--color-morning-fog);
      color: var(--color-nautical);
      font-size: var(--text-body-xs);
      gap: 2px;
      line-height: var(--line-height-base);
      text-decoration: none;
    }

    span {
      text-transform: capitalize;
    }
  `,
  imports: [SvgIconComponent, TranslatePipe],
})
export class ItemSignsComponent {
  private readonly signs = inject(ENVIRONMENT).nutritionalIconMapping;

  readonly metadata = input.required<Metadata>();

  protected readonly isPremium = computed(() =>
    this.metadata()?.some(({ key }) => key === 'premium'),
  );
  protected readonly flavors = computed(() => {
    const flavors = findMetadataList<{ key: string }>('flavor-preference-data', this.metadata());
    return flavors?.map(({ key }) => key);
  });
  protected readonly diets = computed(() =>
    this.metadata()?.flatMap(({ key, value }) => {
      const sign = key?.includes('nutritional-icon-') && this.signs[value ?? ''];
      return sign ? [{ sign, name: value }] : [];
    }),
  );
}
