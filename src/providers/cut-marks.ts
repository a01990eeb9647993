const MARK = '[\\p{M}\\p{Emoji_Modifier}]';
const RUN = new RegExp(`(${MARK}{8})${MARK}+`, 'gu');

/**
 * What has come from the platform, with no more than eight accents or the like on any letter: no language needs them, and a
 * phone takes seconds to draw a letter that has thousands.
 */
export function cutMarks<T>(content: T): T {
  if (typeof content === 'string') return content.replace(RUN, '$1') as T;
  if (content && typeof content === 'object')
    for (const [name, value] of Object.entries(content)) (content as Record<string, unknown>)[name] = cutMarks(value);
  return content;
}
