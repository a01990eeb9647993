import type { Attachment } from '@/providers/files.provider';

const PICTURE = /https?:\/\/[^\s"'<>]+\.(?:jpe?g|gif|png)(?![\w/-])[^\s"'<>]*/gi;

/** The text with the pictures to which it merely gives the address. One that brings its own is left as it is. */
export function withPictures(text = ''): string {
  if (/embedded_.* /.test(text)) return text;
  const addresses = new Set(text.match(PICTURE)?.map(address => address.replace(/[.,;:)]+$/, '')));
  return [...addresses]
    .filter(address => !text.includes(`src="${address}"`))
    .reduce((all, address) => `${all}<br><img src="${address}">`, text);
}

/** What a tap on a picture of a text opens: an attachment that the text shows, or all pictures of the text. */
export function tappedPictures(event: Event, files: (Attachment & { id_file?: number })[], name: string) {
  const picture = event.target as HTMLImageElement;
  const text = picture.tagName === 'IMG' && picture.closest('.text');
  // The author's picture stands beside it.
  if (!text) return undefined;
  const id = /embedded_(\d+)/.exec(picture.className)?.[1];
  const file = files.find(({ id_file }) => String(id_file) === id);
  if (file) return { files: [file], first: file };
  const pictures = [...text.querySelectorAll('img')];
  const shown = pictures.map(({ src }) => ({ name, url: src, is_image: true }));
  return { files: shown, first: shown[pictures.indexOf(picture)]! };
}
