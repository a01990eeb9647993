import type { AbstractControl } from '@angular/forms';
import { setRequired } from '../item-error/form-controls';

/**
 * Ties fields to a choice, each to one of its values. Whenever the choice changes from now on they are all emptied, and the
 * one that belongs to the new value has to be filled in:
 *
 *     dependOnChoice(form.controls.group, { division: form.controls.divisions, unit: form.controls.units });
 *
 *     { name: 'divisions', label: t('…'), options, multiple: true, shown: ({ group }) => group === 'division' }
 */
export function dependOnChoice(choice: AbstractControl<string>, fields: Record<string, AbstractControl>): void {
  choice.valueChanges.subscribe(value => {
    for (const [code, field] of Object.entries(fields)) {
      field.reset();
      setRequired(field, code === value);
    }
  });
}
