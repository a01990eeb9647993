/** A file field: it uploads its files before the form is sent, and its form control holds it in place of a value. */
export interface FileItem {
  /** Its place in the form's value: a dotted path. */
  readonly name: string;
  /**
   * Uploads what is still to upload, for a guest without the user's token, and gives the files' uuids. Rejects with the
   * reason when a file could not be uploaded, and with `FormLeft` when nobody waits for it any more.
   */
  uploadAll(guest?: boolean): Promise<string[]>;
}

/** The user has left the page whose form was about to be sent. */
export class FormLeft extends Error {}

/** The uuids of a file field's files. */
export interface Uploaded {
  name: string;
  uuids: string[];
}

/** The file fields of a form's value: at its top, and among the fields of a task's own form. */
export function extractItemFiles(value: unknown): FileItem[] {
  const { custom_form, ...fields } = (value ?? {}) as { custom_form?: { values?: object } };
  return [...Object.values(fields), ...Object.values(custom_form?.values ?? {})].filter(isFileItem);
}

function isFileItem(value: unknown): value is FileItem {
  return typeof (value as FileItem | null)?.uploadAll === 'function';
}

/** The form's value with the uploaded files' uuids in the place of the fields. The value itself stays as it is. */
export function buildBody(value: object, uploads: Uploaded[]): object {
  const body = { ...value } as Record<string, unknown>;
  for (const { name, uuids } of uploads) {
    const path = name.split('.');
    const last = path.pop()!;
    let level = body;
    for (const step of path) level = level[step] = { ...(level[step] as object) } as Record<string, unknown>;
    level[last] = name.startsWith('custom_form.values') ? uuids.map(uuid => ({ type: 'file', value: uuid })) : uuids;
  }
  const form = body['custom_form'] as { values?: object } | undefined;
  if (form?.values) {
    const values = Object.entries(form.values).filter(([, entry]) => entry !== null);
    body['custom_form'] = { ...form, values: Object.fromEntries(values) };
  }
  return body;
}
