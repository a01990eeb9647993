import { FileOpener } from '@capacitor-community/file-opener';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { SessionEnded } from '@/providers/api.provider';
import { openAddress } from './device';

/** A folder that the phone may empty, and that backups leave out. */
const downloads = { path: 'downloads', directory: Directory.Cache };

/**
 * Downloads a file for the length of the session and opens it with the phone's viewer, unless the session has ended by then.
 * Only inside the native app.
 */
export async function openDownload(
  file: { url: string; type?: string; original_name?: string },
  isCurrent: () => boolean,
): Promise<void> {
  const place = { ...downloads, path: `${downloads.path}/${fileName(file.original_name ?? file.url)}` };
  try {
    await Filesystem.downloadFile({ ...place, url: file.url, recursive: true });
  } catch (error) {
    throw isCurrent() ? error : new SessionEnded();
  }
  // The end of the session may have deleted it while it was still growing.
  if (!isCurrent()) return Filesystem.deleteFile(place).catch(console.warn);
  const { uri } = await Filesystem.getUri(place);
  try {
    await FileOpener.open({ filePath: uri, contentType: file.type });
  } catch {
    // The phone has no viewer for it.
    await openAddress(file.url);
  }
}

export async function deleteDownloads(): Promise<void> {
  // Fails when there are none.
  await Filesystem.rmdir({ ...downloads, recursive: true }).catch(console.warn);
}

/** A name from outside as a plain file name: never a path. */
export function fileName(name: string): string {
  const last = name.split(/[\\/]/).at(-1)!;
  // eslint-disable-next-line no-control-regex
  return last.replace(/[\x00-\x1f:*?"<>|]/g, '_').replace(/^\.+/, '') || 'arquivo';
}
