/** What the platform takes, written as for a file chooser. Not every phone knows the type of every file. */
const kinds = {
  image: 'image/jpeg,image/png,.jpg,.jpeg,.png',
  pdf: 'application/pdf,.pdf',
  doc: 'application/msword,application/vnd.openxmlformats-officedocument.wordprocessingml.document,.doc,.docx',
  xls: 'application/vnd.ms-excel,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet,.xls,.xlsx',
  ppt: 'application/vnd.ms-powerpoint,application/vnd.openxmlformats-officedocument.presentationml.presentation,.ppt,.pptx',
  txt: 'text/plain,.txt',
  rar: 'application/vnd.rar,.rar',
  zip: 'application/zip,.zip',
  audio: 'audio/ogg,.ogg',
  video:
    'video/mp4,video/quicktime,video/omv,video/3gpp,video/3gpp2,video/x-matroska,video/x-ms-wmv,.mp4,.mov,.omv,.3gp,.3g2,.mkv,.wmv',
};

export type FileKind = keyof typeof kinds;

export const acceptText = (allowed: FileKind[]): string => allowed.map(kind => kinds[kind]).join();

export function isAllowed({ name, type }: File, allowed: FileKind[]): boolean {
  const accepted = acceptText(allowed).split(',');
  return accepted.includes(type) || accepted.includes(name.slice(name.lastIndexOf('.')).toLowerCase());
}
