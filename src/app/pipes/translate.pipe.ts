import { Pipe, type PipeTransform } from '@angular/core';

import texts from '../../i18n/en.json';

/** A text of the string table: `{{ 'Unpairing_Failed' | translate }}`. */
@Pipe({ name: 'translate' })
export class TranslatePipe implements PipeTransform {
  transform(key: keyof typeof texts): string {
    return texts[key];
  }
}
