import { type Signal, computed, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type AbstractControl, ControlContainer, FormGroup, Validators } from '@angular/forms';
import { EMPTY, startWith, switchMap } from 'rxjs';

/** The controls of a form that a name means: its own, a task field's, or else any inside its groups. */
export function findControls(form: AbstractControl | null | undefined, name: string | undefined): AbstractControl[] {
  if (!form || !name) return [];
  const own = [form.get(name), form.get(['custom_form', 'values', name])].filter(control => !!control);
  if (own.length || !(form instanceof FormGroup)) return own;
  return Object.values(form.controls).flatMap(control => findControls(control as AbstractControl, name));
}

/** Has a field be filled in, or a box be ticked, as long as the rest of the form asks for it. */
export function setRequired(control: AbstractControl, required: unknown): void {
  const validator = typeof control.value === 'boolean' ? Validators.requiredTrue : Validators.required;
  control.setValidators(required ? validator : null);
  control.updateValueAndValidity();
}

/** The control of that name in the enclosing form, and what it holds. */
export function linkControl(name: Signal<string>) {
  const container = inject(ControlContainer);
  const control = computed(() => findControls(container.control, name())[0]);
  const value = toSignal<unknown>(
    toObservable(control).pipe(switchMap(one => one?.valueChanges.pipe(startWith(one.value)) ?? EMPTY)),
  );
  return { control, value };
}
