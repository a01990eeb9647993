// Uploaded files, and the drawn pictures and papers of the demo data.
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { refusal, type Api } from './api.ts';
import { drawPaper, drawPlace, drawPortrait } from './pictures.ts';
import type { Platform } from './platform.ts';

/** A file as the API hands it out. */
export interface FileRecord {
  uuid: string;
  url: string;
  type: string;
  original_name: string;
}

/**
 * The bytes stay on this type only; what `store` hands back is the plain record without them.
 */
export interface StoredFile extends FileRecord {
  content: Uint8Array<ArrayBuffer>;
}

export const data = (): StoredFile[] => [];

/** The address of a drawn portrait, of a drawn place, and the record of a one-page PDF. */
export const portrait = (name: string) => `/files/portrait/${encodeURIComponent(name)}.svg`;
/**
 * Encoding keeps a name with a slash or a space within one path segment, as the `/:file` route
 * needs.
 */
export const place = (name: string) => `/files/place/${encodeURIComponent(name)}.svg`;
/**
 * Nothing is stored for a paper: its title travels in the address, and `servedFiles` draws the PDF
 * from it on request.
 */
export const paper = (title: string): FileRecord => ({
  uuid: `paper:${title}`,
  url: `/files/paper/${encodeURIComponent(title)}.pdf`,
  type: 'application/pdf',
  original_name: `${title}.pdf`,
});

/**
 * Serves both ways: `store` guesses a type from an extension, and `servedFiles` labels its
 * drawings.
 */
const types: Record<string, string> = {
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  mp4: 'video/mp4',
  pdf: 'application/pdf',
  png: 'image/png',
  svg: 'image/svg+xml',
  txt: 'text/plain',
  zip: 'application/zip',
};

/** Keeps a file, given as bytes, as Base64 or as a data URL, and returns its record. */
export function store(
  { data }: Platform,
  original_name: string,
  content: Uint8Array<ArrayBuffer> | string,
  type?: string,
): FileRecord {
  if (typeof content === 'string') {
    // For "data:image/png;base64,AAAA" the match covers the first 22 characters and captures
    // "image/png"; the rest is decoded. Plain Base64 does not match, so it is decoded from the
    // start. A type passed by the caller wins over the captured one.
    const url = /^data:([^;,]*)[^,]*,/.exec(content);
    type ??= url?.[1];
    content = new Uint8Array(Buffer.from(content.slice(url?.[0].length ?? 0), 'base64'));
  }
  const uuid = randomUUID();
  // The type falls back from the given one to the extension, then to a generic one. `||` lets an
  // empty type fall through as well. Lowercasing makes "Foto.PNG" find `png`.
  const record = {
    uuid,
    url: `/files/stored/${uuid}/${encodeURIComponent(original_name)}`,
    type: type || types[original_name.split('.').at(-1)!.toLowerCase()] || 'application/octet-stream',
    original_name,
  };
  data.files.push({ ...record, content });
  return record;
}

export function routes(api: Api, platform: Platform) {
  api.post('/upload/multipart', async c => {
    // A multipart body stores its first file and answers with one record. Any other body is read
    // as a JSON list of encoded files and answers with a list in the same order, each record with
    // `name` added.
    if (c.req.header('Content-Type')?.startsWith('multipart/')) {
      const file = Object.values(await c.req.parseBody()).find(part => part instanceof File);
      if (!file) return c.json({ message: 'Nenhum arquivo foi enviado.' }, 422);
      return c.json(store(platform, file.name, new Uint8Array(await file.arrayBuffer()), file.type));
    }
    const files = await c.req.json<{ name: string; content: string }[]>();
    return c.json(files.map(({ name, content }) => ({ ...store(platform, name, content), name })));
  });
}

/** What stands under /files. */
export function servedFiles({ data }: Platform) {
  const served = new Hono();
  const drawings = { portrait: drawPortrait, place: drawPlace, paper: drawPaper };
  for (const [kind, draw] of Object.entries(drawings)) {
    served.get(`/${kind}/:file`, c => {
      // The first group is greedy, so only the last dot splits: "Torre 1.5.svg" gives the name
      // "Torre 1.5" and the ending "svg".
      const [, name = '', ending = ''] = /^(.*)\.(\w+)$/.exec(c.req.param('file')) ?? [];
      return c.body(draw(name), 200, { 'Content-Type': types[ending] ?? '' });
    });
  }
  served.get('/stored/:uuid/:name', c => {
    // The uuid alone finds the file; the name in the address plays no part.
    const file = data.files.find(({ uuid }) => uuid === c.req.param('uuid'));
    if (!file) throw refusal(404, 'Arquivo não encontrado.');
    return c.body(file.content, 200, { 'Content-Type': file.type });
  });
  return served;
}
