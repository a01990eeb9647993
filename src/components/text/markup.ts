import { SecurityContext } from '@angular/core';
import type { DomSanitizer } from '@angular/platform-browser';
import { isAddress, openAddress } from '@/app/device';
import { cutMarks } from '@/providers/cut-marks';
import { textsIn } from './linkify';
import { frame } from './tables';

/** Nothing that could lie over the page, or load something and so tell its sender who reads it. */
const TAGS =
  'a|b|big|blockquote|br|center|d[dlt]|del|div|em|font|h[1-6r]|i|ins|li|[ou]l|p|pre|s|small|span|strike|strong|su[bp]|t(able|body|d|foot|h|head|r)|u';
/** Blocks that also say what they hold: in a text they only stand on lines of their own. */
const BLOCKS =
  'address|article|aside|caption|details|dialog|dir|fieldset|fig(caption|ure)|footer|form|header|hgroup|legend|main|menu|nav|search|section|summary';
const ATTRIBUTES = /^(align|alt|border|cellpadding|cellspacing|color|colspan|href|rowspan|src|start|valign|width)$/;

const isSimple = new RegExp(`^(${TAGS})$`);
const blockNames = new RegExp(`(?<=</?)(${BLOCKS})\\b`, 'gi');
/** What stands within a line. All else ends it. */
const isInline = /^(#text|a|b|big|del|em|font|i|img|ins|s|small|span|strike|strong|su[bp]|u)$/i;
const isCopied = /^(a|b|big|code|em|font|i|nobr|s|small|strike|strong|tt|u)$/;
const hasMarkup = markup(TAGS);
const hasMarkupOrPicture = markup(`${TAGS}|img`);

function markup(tags: string) {
  // Somebody may well write "<Menu>", but not close it.
  return new RegExp(`</?(${tags})(\\s+[\\w-]+=[^<>]*|\\s*/?)>|</(${BLOCKS})>|&(\\w+|#\\d+);`, 'i');
}

/** What an element shows for a text: its simple markup as far as it is safe, or the text as it is written. */
export function contentOf(text: string, sanitizer: DomSanitizer, pictures: boolean): (Node | string)[] {
  if (!(pictures ? hasMarkupOrPicture : hasMarkup).test(text)) return [text];
  const source = text.replace(blockNames, 'div');
  if (isExcessive(source)) return [text];
  const html = sanitizer.sanitize(SecurityContext.HTML, source) ?? '';
  // A document of its own, in which nothing loads before it is cleaned.
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  for (const element of body.querySelectorAll('*')) {
    if (isSafe(element, pictures)) clean(element);
    else element.replaceWith(...element.childNodes);
  }
  // Cells that reach far push others aside, until a table is too wide to draw.
  const spanning = [...body.querySelectorAll<HTMLTableCellElement>(':is(td, th):is([colspan], [rowspan])')];
  if (spanning.reduce((sum, { colSpan, rowSpan }) => sum + colSpan * (rowSpan || 1000), 0) > 20_000)
    for (const cell of spanning) for (const name of ['colspan', 'rowspan']) cell.removeAttribute(name);
  body.querySelectorAll('table').forEach(frame);
  trimTexts(body);
  return [...body.childNodes];
}

/**
 * Whether a text would freeze the phone. A browser copies tags that are left open into each paragraph after them, and so
 * makes 100,000 elements of 5,000 letters. It counts them itself here, a few tags at a time: until there are too many, or so
 * many tags within each other that each copy takes long.
 */
function isExcessive(text: string) {
  const tags = text.split(/(?=<)/);
  if (tags.length < 200) return false;
  // What stands in these would not be counted. Nobody writes them who means well.
  if (/<(frameset|template)/i.test(text)) return true;
  const inert = document.implementation.createHTMLDocument();
  const elements = inert.getElementsByTagName('*');
  for (let i = 0; i < tags.length; i += 10) {
    inert.write(...tags.slice(i, i + 10));
    let open = 0;
    for (let last: Element | null = inert.body; last; last = last.lastElementChild)
      if (isCopied.test(last.localName)) open++;
    if (open > 200 || elements.length > 20_000 || open * elements.length > 1_000_000) return true;
  }
  return false;
}

/**
 * Takes out of the texts between the tags the line breaks beside tags that break the line themselves: they would be seen as
 * empty lines. And the marks that `cutMarks` could not see there: those written as "&#769;" or in tags of their own.
 */
function trimTexts(body: HTMLElement) {
  for (const text of textsIn(body)) {
    text.data = cutMarks(text.data).replace(/^[\p{M}\p{Default_Ignorable_Code_Point}]*\p{M}/u, '');
    const isEdge = (neighbour: Node | null) => !isInline.test((neighbour ?? text.parentNode!).nodeName);
    if (isEdge(text.previousSibling)) text.data = text.data.replace(/^[ \t\r\n]+/, '');
    if (isEdge(text.nextSibling)) text.data = text.data.replace(/(?<![ \t\r\n])[ \t\r\n]+$/, '');
    const parts = text.parentElement!.closest('td, th') ? text.data.split(codes) : [];
    if (parts.length > 1) text.replaceWith(...parts.map((part, i) => (i % 2 ? markCode(part) : part)));
  }
}

/** Addresses, and what else is too long for a word or an amount. */
const codes = /((?:ftp:|http|www\.)\S{14,}|(?:[^\s,/.…$]\.?){20}[^\s$]*)/i;

/** A code may break anywhere: whole, it would leave the other cells of its table no room. */
function markCode(code: string) {
  const around = document.createElement('span');
  around.className = 'q-code';
  around.append(code);
  return around;
}

/** For a tap on what `contentOf` has given. A link opens in a browser: the app stays where it is. */
export function followLink(event: Event): void {
  const link = (event.target as Element).closest('a');
  if (!link) return;
  event.preventDefault();
  event.stopPropagation();
  void openAddress(link.href);
}

function isSafe(element: Element, pictures: boolean) {
  // A picture that is a few pixels high only keeps a distance.
  if (element.localName === 'img') return pictures && !/^\d$/.test(element.getAttribute('height') ?? '');
  if (element.localName === 'a') return isAddress(element.getAttribute('href') ?? '');
  return isSimple.test(element.localName);
}

function clean(element: Element) {
  // Names the attachment that a picture in a message shows.
  const attachment = /\bembedded_\d+/.exec(element.className)?.[0];
  const isWide = (element as HTMLTableCellElement).colSpan > 1;
  for (const { name, value } of [...element.attributes])
    // A table of a few cells that span thousands of columns takes seconds to draw.
    if (!ATTRIBUTES.test(name) || (isWide && /span$/.test(name) && parseInt(value) > 100))
      element.removeAttribute(name);
  // Mails are laid out for wide screens. What lies beside a phone's can't be reached.
  if (element.matches('table:not([width$="%"])')) element.removeAttribute('width');
  if (attachment) element.className = attachment;
}
