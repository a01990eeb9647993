import { ChangeDetectionStrategy, Component, Pipe, type PipeTransform, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IconPipe } from '../../app/icons';
import { TextPipe } from '../../app/texts';
import type { Field, ListItemConfig, ListTap, Value } from './list-config';

/** Lets simple markup of the platform through, and shows any other text as it is written. */
@Pipe({ name: 'markup' })
export class MarkupPipe implements PipeTransform {
  transform(value: unknown): string {
    const text = String(value ?? '');
    const marked =
      /<\/?(a|b|br|div|em|font|h\d|i|li|ol|p|small|span|strong|u|ul)(\s+[\w-]+=[^<>]*)?\s*\/?>|&(\w+|#\d+);/i.test(
        text,
      );
    return marked ? text : text.replace(/&/g, '&amp;').replace(/</g, '&lt;');
  }
}

@Component({
  selector: 'q-list-row',
  imports: [IconPipe, IonIcon, MarkupPipe, TextPipe],
  templateUrl: './list-row.component.html',
  styleUrl: './list-row.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListRow<T extends object> {
  readonly row = input.required<T>();
  readonly config = input.required<ListItemConfig<T>>();
  /** Draws the row again when it changes: the row's fields may have. */
  readonly changed = input<unknown>();
  /** Whether a tap does something. */
  readonly active = input(false);
  readonly tapped = output<ListTap<T>>();

  protected readonly cell = computed(() => {
    this.changed();
    return layOut(this.row(), this.config());
  });

  protected tap(icon?: ListTap<T>['icon']) {
    this.tapped.emit({ row: this.row(), icon });
  }
}

function layOut<T>(row: T, item: ListItemConfig<T>) {
  const read = <V>(field?: Field<T, V>) => (typeof field === 'function' ? field(row) : field && row[field]);
  const value = <V>(setting?: Value<T, V>) =>
    typeof setting === 'function' ? (setting as (row: T) => V)(row) : setting;
  const icon = (name: 'extra' | 'right', shown: unknown, colour?: string, label?: string) => ({
    name,
    glyph: typeof shown === 'string' ? shown : shown ? colour : '',
    colour,
    label,
  });

  const title = read(item.title);
  const iconLeft = value(item.iconLeft);
  return {
    title,
    avatar: read(item.avatar),
    // An icon stands in for a missing picture as well.
    initial:
      item.avatar &&
      !iconLeft &&
      [
        ...String(title ?? '')
          .replace(/<[^>]*>/g, '')
          .trim(),
      ][0],
    iconLeft,
    iconLeftClass: read(item.iconLeftClass),
    paragraphs: [
      { text: read(item.subtitle) },
      { text: item.badgeSubtitleClass && read(item.badgeSubtitle), badge: value(item.badgeSubtitleClass) },
      { text: read(item.description) },
      { text: read(item.extra), strong: true },
    ].filter(({ text }) => text !== undefined && text !== null && text !== ''),
    badge: read(item.badgeRight),
    badgeClass: read(item.badgeClass),
    bottom: read(item.descriptionBottom),
    badgeBottom: read(item.badgeBottom),
    badgeBottomClass: read(item.badgeBottomClass),
    icons: [
      icon('extra', value(item.iconExtra), value(item.iconExtraClass), item.iconExtraLabel),
      icon('right', value(item.iconRight), value(item.iconRightClass), item.iconRightLabel),
    ].filter(({ glyph }) => glyph),
  };
}
