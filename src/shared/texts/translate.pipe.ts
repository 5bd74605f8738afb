import { Pipe, PipeTransform } from '@angular/core';
import { TextParameters, translate } from '../../core/texts/translate';

/** `{{ 'Common.Labels.Or' | translate }}` */
@Pipe({ name: 'translate' })
export class TranslatePipe implements PipeTransform {
  transform(key: string, parameters?: TextParameters): string {
    return translate(key, parameters);
  }
}
