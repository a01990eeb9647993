import { Pipe, type PipeTransform } from '@angular/core';
import type table from '@/assets/i18n/pt.json';
import { common } from '@/assets/i18n/pt.json';

type Keys<T, Path extends string = ''> = {
  [K in keyof T & string]: T[K] extends string ? `${Path}${K}` : Keys<T[K], `${Path}${K}.`>;
}[keyof T & string];

/** The key of a text in `assets/i18n/pt.json`. A wrong key does not compile. */
export type TextKey = Keys<typeof table>;

let texts: unknown = {};
let loading: Promise<void> | undefined;

/** The texts under `common` are part of the code: the first page has no others. */
export function startTexts(): void {
  texts = { common };
}

/** Loads all texts, once, for every other page. */
export function loadTexts(): Promise<void> {
  return (loading ??= fetchTexts());
}

async function fetchTexts() {
  try {
    texts = await (await fetch('assets/i18n/pt.json')).json();
  } catch (error) {
    loading = undefined;
    throw error;
  }
}

/** The app's text for a key. `values` fill its gaps, written `{{name}}`, with their words as they are. */
export function t(key: TextKey, values: object = {}): string {
  const words = values as Record<string, string | number | null | undefined>;
  return (findText(key) ?? key).replace(/{{(\w+)}}/g, (_, name: string) => String(words[name] ?? ''));
}

/** The text for one of the platform's codes, by a key that ends with it. Undefined when the app has no word for it. */
export function findText(key: string): string | undefined {
  const text = key.split('.').reduce<unknown>((level, name) => (level as Record<string, unknown>)?.[name], texts);
  return typeof text === 'string' ? text : undefined;
}

/** The text with a capital at its start. */
export function capitalize(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** A text with markup, for alerts. Only the app's own texts can be: what fills their gaps is shown as it is written. */
export class Markup {
  readonly value: string;

  constructor(key: TextKey, values: object = {}) {
    const plain = Object.entries(values).map(([name, value]) => [name, escape(String(value ?? ''))]);
    this.value = t(key, Object.fromEntries(plain) as object);
  }
}

function escape(text: string) {
  return text.replace(/[&<>"']/g, character => `&#${character.charCodeAt(0)};`);
}

/** A failure in words for the user: `throw new UserError(t('...'))`. The text of any other error is for developers. */
export class UserError extends Error {}

/** A text in a template: `{{ 'common.wait' | t }}`. */
@Pipe({ name: 't' })
export class TextPipe implements PipeTransform {
  readonly transform = t;
}
