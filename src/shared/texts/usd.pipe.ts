import { Pipe, PipeTransform } from '@angular/core';
import { formatUSD } from '../../core/money/money';

/** `{{ product().cost | usd }}` shows "$9.50". */
@Pipe({ name: 'usd' })
export class UsdPipe implements PipeTransform {
  transform(value: number): string {
    return formatUSD(value);
  }
}
