export type Text = string | number | null | undefined;
/** A field of the row, or what a function makes of the row. */
export type Field<T> = (keyof T & string) | ((row: T) => Text);
/** The same value for every row, or what a function makes of the row. */
export type Value<T, V = string | null | undefined> = V | ((row: T) => V);

/** How `q-list` shows its rows. A part is drawn where it has a value. */
export interface ListConfig<T> {
  /** The field whose value gathers the rows into groups. */
  dividedBy?: keyof T & string;
  /** The field that gives a group its caption. */
  dividedByLabel?: keyof T & string;
  item: ListItemConfig<T>;
}

/**
 * Functions may read signals: the rows follow them.
 *
 * Icons: `iconExtra` and `iconRight` name the icon, and their class gives its colour ("danger", "warning", "draw"). Or
 * they only tell whether there is one, and their class names it. With a label an icon is a button of its own, for
 * what a tap on the row does not do.
 */
export interface ListItemConfig<T> {
  title?: Field<T>;
  subtitle?: Field<T>;
  /** "danger" writes it in red. */
  subtitleClass?: Value<T>;
  badgeSubtitle?: Field<T>;
  badgeSubtitleClass?: Value<T>;
  description?: Field<T>;
  extra?: Field<T>;
  /** The address of a round picture at the left. */
  avatar?: Field<T>;
  /** Whose picture that is, when the title names something else: the initial stands in for a missing one. */
  avatarName?: Field<T>;
  iconLeft?: Value<T>;
  iconLeftClass?: Field<T>;
  iconExtra?: Value<T, Text | boolean>;
  iconExtraClass?: Value<T>;
  iconExtraLabel?: Value<T>;
  iconRight?: Value<T, Text | boolean>;
  iconRightClass?: Value<T>;
  iconRightLabel?: Value<T>;
  /** Shows that label below the icon: for what most users come for. */
  iconRightCaption?: boolean;
  /** Amounts and the like at the right, one in each line. */
  aside?: Field<T>;
  badgeRight?: Field<T>;
  badgeClass?: Field<T>;
  badgeBottom?: Field<T>;
  badgeBottomClass?: Field<T>;
  descriptionBottom?: Field<T>;
  /** Gives the rows a box that is ticked or not: a tap on a row has the page change that. Undefined leaves the box out. */
  ticked?: (row: T) => boolean | undefined;
  /** Long texts wrap instead of being cut. */
  textWrap?: boolean;
}

/** A tap on a row, and on which of its icons. */
export interface ListTap<T> {
  row: T;
  icon?: 'extra' | 'right';
}
