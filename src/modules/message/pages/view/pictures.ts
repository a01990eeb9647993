import type { Attachment } from '@/providers/files.provider';

// Whole addresses first, whatever they end with: texts may be long, and full of what only begins like a picture's address.
// In markup an address also ends before what stands for a space, a bracket or a quote.
const ADDRESS = /https?:\/\/(?:(?!&(?:nbsp|lt|gt|quot);)[^\s"'<>])+/gi;
const PICTURE = /\.(?:jpe?g|gif|png)(?![\w/-])/i;

/** The text with the pictures to which it merely gives the address. One that brings its own is left as it is. */
export function withPictures(text = ''): string {
  if (text.split('\n').some(hasOwnPicture)) return text;
  const shown = new Set(text.match(/src="[^"]*"/g));
  const addresses = new Set(text.match(ADDRESS)?.map(address => address.replace(/(?<![.,;:)])[.,;:)]+$/, '')));
  const pictures = [...addresses].filter(address => PICTURE.test(address)).map(address => `src="${address}"`);
  return [text, ...pictures.filter(source => !shown.has(source)).map(source => `<img ${source}>`)].join('<br>');
}

/** Whether a line shows an attachment, which its class names: `class="embedded_12" `. */
function hasOwnPicture(line: string) {
  const start = line.indexOf('embedded_');
  return start >= 0 && line.includes(' ', start);
}

/** What a tap on a picture of a text opens: an attachment that the text shows, or all pictures of the text. */
export function tappedPictures(event: Event, files: (Attachment & { id_file?: number })[], name: string) {
  const picture = event.target as HTMLImageElement;
  const text = picture.tagName === 'IMG' && picture.closest('.text');
  // Other pictures lie outside the text, like the one of its author.
  if (!text) return undefined;
  const id = /embedded_(\d+)/.exec(picture.className)?.[1];
  const file = files.find(({ id_file }) => String(id_file) === id);
  if (file) return { files: [file], first: file };
  const pictures = [...text.querySelectorAll('img')];
  const shown = pictures.map(({ src }) => ({ name, url: src, is_image: true }));
  return { files: shown, first: shown[pictures.indexOf(picture)]! };
}
