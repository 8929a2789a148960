import { Pipe, type PipeTransform } from '@angular/core';

/** Begins a name with a capital: `{{ device.displayName | capitalize }}`. */
@Pipe({ name: 'capitalize' })
export class CapitalizePipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    return text ? text.charAt(0).toUpperCase() + text.slice(1) : '';
  }
}
