import type { AbstractControl } from '@angular/forms';
import { setRequired } from '../item-error/form-controls';

/**
 * Ties fields to a choice, each to one of its values. When the choice changes they are all emptied, and the one that belongs
 * to the new value has to be filled in; `fromStart` asks for it before that too. To be called once the form holds what it
 * starts with. The form's table shows the right one:
 *
 *     dependOnChoice(form.controls.group, { division: form.controls.divisions, unit: form.controls.units });
 *
 *     { name: 'divisions', label: t('…'), options, multiple: true, shown: ({ group }) => group === 'division' }
 */
export function dependOnChoice(
  choice: AbstractControl<string>,
  fields: Record<string, AbstractControl>,
  { fromStart = false } = {},
): void {
  const requireFor = (value: string) => {
    for (const [code, field] of Object.entries(fields)) setRequired(field, code === value);
  };
  if (fromStart) requireFor(choice.value);
  choice.valueChanges.subscribe(value => {
    for (const field of Object.values(fields)) field.reset();
    requireFor(value);
  });
}
