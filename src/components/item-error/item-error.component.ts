import {
  ChangeDetectionStrategy,
  Component,
  type DoCheck,
  computed,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { type AbstractControl, ControlContainer, FormGroup } from '@angular/forms';
import { merge } from 'rxjs';
import { findText } from '@/app/texts';
import { findControls } from './form-controls';

/** What is wrong with a field, once the user has changed it or tried to send the form. Part of every `<q-item-group>`. */
@Component({
  selector: 'q-item-error',
  template: `
    @for (text of texts(); track text) {
      <p>{{ text }}</p>
    }
  `,
  styles: `
    p {
      margin: 6px 4px 0;
      color: color-mix(in srgb, var(--color-danger) 85%, black);
      font-size: 0.85rem;
    }
  `,
  host: { 'aria-live': 'polite' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemError implements DoCheck {
  /** The control in the enclosing form, or in a group inside it. */
  readonly name = input<string>();

  private readonly container = inject(ControlContainer, { optional: true });
  /** Changes when the form may have changed. */
  private readonly checked = signal({});
  private readonly controls = computed(
    () => {
      this.checked();
      return findControls(this.container?.control, this.name());
    },
    { equal: sameItems },
  );
  private readonly failed = computed(() => {
    this.checked();
    return this.controls().filter(({ invalid, dirty }) => invalid && dirty);
  });

  readonly invalid = computed(() => this.failed().length > 0);
  readonly texts = computed(() => [...new Set(this.failed().flatMap(errorTexts))], { equal: sameItems });

  constructor() {
    effect(cleanUp => {
      const watched = [this.container?.control?.root, ...this.controls()].filter(control => !!control);
      const changes = merge(...watched.map(({ events }) => events)).subscribe(() => this.checked.set({}));
      cleanUp(() => changes.unsubscribe());
    });
  }

  /** The page may have exchanged the whole form. */
  ngDoCheck(): void {
    this.checked.set({});
  }
}

/** A group's fields may share one place for their errors. */
function errorTexts(control: AbstractControl): string[] {
  const inner = control instanceof FormGroup ? Object.values(control.controls) : [];
  return [...Object.keys(control.errors ?? {}).map(errorText), ...inner.flatMap(errorTexts)];
}

function errorText(error: string) {
  return findText(`components.forms.validations.${error}`) ?? error;
}

function sameItems<T>(a: T[], b: T[]) {
  return a.length === b.length && a.every((item, i) => item === b[i]);
}
