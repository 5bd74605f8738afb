import { Component, input } from '@angular/core';

/** `<svg type="24-heart"></svg>` draws a symbol of the icon sprite. */
@Component({
  selector: 'svg[type]',
  template: `<svg:use [attr.href]="'assets/images/sprite.svg#' + type()" />`,
  host: { class: 'icon', 'aria-hidden': 'true' },
})
export class SvgIconComponent {
  readonly type = input.required<string>();
}
