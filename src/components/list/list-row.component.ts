/*
 * Draws one row of a list and reports the taps on it. The row and its configuration are laid out
 * into one plain object of texts, classes and icons, which leaves the template nothing to decide
 * about the configuration's functions and field names. The row itself acts on nothing: it hands
 * each tap, with the icon if one was hit, to the list.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { shieldTap } from '@/app/double-tap';
import { IconPipe } from '@/app/icons';
import { Avatar } from '../avatar/avatar.component';
import type { Field, ListItemConfig, ListTap, Text, Value } from './list-config';

/** The classes that give an icon its colour. Any other names the icon. */
const COLOURS = /^(danger|warning|success|(not-)?draw|badge-\w+)$/;

@Component({
  selector: 'q-list-row',
  imports: [Avatar, IconPipe, IonIcon],
  templateUrl: './list-row.component.html',
  styleUrl: './list-row.component.css',
  host: { role: 'listitem' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListRow<T extends object> {
  readonly row = input.required<T>();
  readonly config = input.required<ListItemConfig<T>>();
  /** Whether a tap does something. */
  readonly active = input(false);
  readonly tapped = output<ListTap<T>>();

  /**
   * The configuration's functions run inside this `computed`, so a signal that one of them reads
   * has the row laid out again.
   */
  protected readonly cell = computed(() => layOut(this.row(), this.config()));

  protected tap(icon?: ListTap<T>['icon']) {
    // A second tap would hit what takes the icon's place: another icon, its row, or the next row.
    if (icon) shieldTap();
    // `icon` is undefined for a tap on the row itself.
    this.tapped.emit({ row: this.row(), icon });
  }
}

function layOut<T>(row: T, item: ListItemConfig<T>) {
  // A string means different things to these two. `title: 'name'` goes through `read` and gives
  // the row's own `name`, whereas `iconRight: 'mail'` goes through `value` and is the setting
  // itself.
  const read = (field?: Field<T>) => (typeof field === 'function' ? field(row) : field && (row[field] as Text));
  const value = <V>(setting?: Value<T, V>) => (setting instanceof Function ? setting(row) : setting);
  // An empty glyph marks an icon that is not shown, and the filter at the end of the layout drops
  // it.
  const icon = (name: 'extra' | 'right', shown: Text | boolean, colour?: string | null, label?: string | null) => ({
    name,
    glyph: shown ? glyphOf(shown, colour) : '',
    colour,
    label,
  });

  // Lines whose text is undefined, null or empty are filtered out below, so the order in the array
  // is the order on the page. The number 0 counts as a text and stays.
  const line = (text: Text, look = '', badge = '') => ({ text, look, badge });
  const badge = (look?: string | number | null) => `badge ${look ?? ''}`;
  const bottom = read(item.descriptionBottom);
  const iconLeft = value(item.iconLeft);
  return {
    ticked: item.ticked?.(row),
    avatar: read(item.avatar)?.toString(),
    // An icon stands in for a missing picture, else the initial.
    name: item.avatar && !iconLeft ? String(read(item.avatarName ?? item.title) ?? '') : undefined,
    iconLeft,
    iconLeftClass: read(item.iconLeftClass),
    lines: [
      line(read(item.badgeRight), 'right', badge(read(item.badgeClass))),
      line(read(item.title), 'title'),
      line(read(item.subtitle), value(item.subtitleClass) ?? ''),
      line(item.badgeSubtitleClass && read(item.badgeSubtitle), '', badge(value(item.badgeSubtitleClass))),
      line(read(item.description)),
      line(read(item.extra), 'strong'),
      line(bottom && read(item.badgeBottom), '', badge(read(item.badgeBottomClass))),
      line(bottom),
    ].filter(({ text }) => text !== undefined && text !== null && text !== ''),
    aside: read(item.aside),
    icons: [
      icon('extra', value(item.iconExtra), value(item.iconExtraClass), value(item.iconExtraLabel)),
      icon('right', value(item.iconRight), value(item.iconRightClass), value(item.iconRightLabel)),
    ].filter(({ glyph }) => glyph),
  };
}

/**
 * Finds the icon's name in either of the two settings. 'mail' with the class 'danger' gives
 * 'mail', as the class is a colour. '3419 0012' with 'barcode' gives 'barcode', and `true` or 3
 * without a class gives 'more'.
 */
function glyphOf(shown: Text | boolean, colour?: string | null) {
  if (colour && !COLOURS.test(colour)) return colour;
  return typeof shown === 'string' ? shown : 'more';
}
