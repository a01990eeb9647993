import { SecurityContext } from '@angular/core';
import type { DomSanitizer } from '@angular/platform-browser';
import { isAddress, openAddress } from '@/app/device';
import { cutMarks } from '@/providers/cut-marks';

/** Nothing that could lie over the page, or load something and so tell its sender who reads it. */
const TAGS =
  'a|b|big|blockquote|br|center|div|em|font|h[1-6r]|i|li|[ou]l|p|pre|s|small|span|strike|strong|su[bp]|t(able|body|d|foot|h|head|r)|u';
const ATTRIBUTES = /^(align|alt|border|cellpadding|cellspacing|color|colspan|href|rowspan|src|start|valign|width)$/;

const isSimple = new RegExp(`^(${TAGS})$`);
/** What stands within a line. All else ends it. */
const isInline = /^(#text|a|b|big|em|font|i|img|s|small|span|strike|strong|su[bp]|u)$/i;
/** Tags that a browser opens anew in each paragraph until they are closed, also under the names that `closeTags` gives them. */
const reopened = /(<\/?)(?:x-)?(b|big|code|em|font|i|nobr|s|small|strike|strong|tt|u)(?=[\s/>])/gi;
const hasMarkup = markup(TAGS);
const hasMarkupOrPicture = markup(`${TAGS}|img`);

function markup(tags: string) {
  return new RegExp(`</?(${tags})(\\s+[\\w-]+=[^<>]*|\\s*/?)>|&(\\w+|#\\d+);`, 'i');
}

/** What an element shows for a text: its simple markup as far as it is safe, or the text as it is written. */
export function contentOf(text: string, sanitizer: DomSanitizer, pictures: boolean): (Node | string)[] {
  if (!(pictures ? hasMarkupOrPicture : hasMarkup).test(text)) return [text];
  const closed = closeTags(text);
  if (closed === undefined) return [text];
  const body = parse(sanitizer.sanitize(SecurityContext.HTML, closed) ?? '');
  for (const element of body.querySelectorAll('*')) {
    if (isSafe(element, pictures)) clean(element);
    else element.replaceWith(...element.childNodes);
  }
  trimTexts(body);
  return [...body.childNodes];
}

/** A document of its own, in which nothing loads before it is cleaned. */
function parse(html: string) {
  return new DOMParser().parseFromString(html, 'text/html').body;
}

/**
 * Closes what a long text leaves open, with the paragraph that it stands in. Of 200 open tags before 500 paragraphs a browser
 * would make 100,000 elements, and the phone would freeze. Tags whose names it does not know are not opened anew. Undefined
 * for a text with so many tags within each other that only somebody who means harm writes it.
 */
function closeTags(text: string) {
  if ((text.match(reopened)?.length ?? 0) * text.split('<').length < 10_000) return text;
  const body = parse(text.replace(reopened, '$1x-$2'));
  return body.querySelector('* > '.repeat(100) + '*') ? undefined : body.innerHTML.replace(reopened, '$1$2');
}

/**
 * Takes out of the texts between the tags the line breaks beside tags that break the line themselves: they would be seen as
 * empty lines. And the marks that `cutMarks` could not see there: those written as "&#769;" or in tags of their own.
 */
function trimTexts(body: HTMLElement) {
  const texts = document.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    text.data = cutMarks(text.data).replace(/^[\p{M}\p{Default_Ignorable_Code_Point}]*\p{M}/u, '');
    const isEdge = (neighbour: Node | null) => !isInline.test((neighbour ?? text.parentNode!).nodeName);
    if (isEdge(text.previousSibling)) text.data = text.data.replace(/^[ \t\r\n]+/, '');
    if (isEdge(text.nextSibling)) text.data = text.data.replace(/(?<![ \t\r\n])[ \t\r\n]+$/, '');
  }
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
  if (element.localName === 'img') return pictures;
  if (element.localName === 'a') return isAddress(element.getAttribute('href') ?? '');
  return isSimple.test(element.localName);
}

function clean(element: Element) {
  // Names the attachment that a picture in a message shows.
  const attachment = /\bembedded_\d+/.exec(element.className)?.[0];
  for (const { name } of [...element.attributes]) if (!ATTRIBUTES.test(name)) element.removeAttribute(name);
  if (attachment) element.className = attachment;
}
