/** Accents, what colours an emoji, and characters that can't be seen. */
const MARK = '[\\p{M}\\p{Emoji_Modifier}\\p{Default_Ignorable_Code_Point}]';
const RUN = new RegExp(`(${MARK}{8})${MARK}+`, 'gu');

/**
 * What has come from the platform, without what takes a phone many seconds to draw. No letter keeps more than eight accents
 * or the like: no language needs them. A word in another script gets a blank after every 500 characters. One in plain ASCII
 * draws fast, and may be a file or a record, which a blank would break.
 */
export function cutMarks<T>(content: T): T {
  if (typeof content === 'string') return content.replace(RUN, '$1').replace(/\P{ASCII}{500}/gu, '$& ') as T;
  if (content && typeof content === 'object')
    for (const [name, value] of Object.entries(content)) (content as Record<string, unknown>)[name] = cutMarks(value);
  return content;
}
