import { computed, Directive, input } from '@angular/core';

/** Colors and images that the brand sets in its CMS. */
interface CmsStyle {
  textColor?: string;
  bgColor?: string;
  bgImage?: string;
  bgGradient?: { startColor?: string; endColor?: string };
}

/**
 * `<div [cmsData]="{ textColor: content.titleColor }">` applies the CMS styles. Empty fields keep
 * the page's own.
 */
@Directive({
  selector: '[cmsData]',
  host: {
    '[style.color]': 'cmsData().textColor || null',
    '[style.background-color]': 'cmsData().bgColor || null',
    '[style.background-image]': 'background()',
  },
})
export class CustomCmsDataDirective {
  readonly cmsData = input.required<CmsStyle>();
  readonly gradientDirection = input('right');

  protected readonly background = computed(() => {
    const { bgImage, bgGradient } = this.cmsData();
    if (bgGradient?.startColor && bgGradient.endColor) {
      const { startColor, endColor } = bgGradient;
      return `linear-gradient(to ${this.gradientDirection()}, ${startColor}, ${endColor})`;
    }
    // Encodes only what would end the URL in CSS, because the rest may be encoded already.
    return bgImage ? `url("${bgImage.replace(/[\s"\\]/g, encodeURIComponent)}")` : null;
  });
}
