import { FileOpener } from '@capacitor-community/file-opener';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { openAddress } from './device';

/** Downloads a file into the app's own folder and opens it with the phone's viewer. Only inside the native app. */
export async function openDownload(file: { url: string; type?: string; original_name?: string }): Promise<void> {
  const path = fileName(file.original_name ?? file.url);
  await Filesystem.downloadFile({ url: file.url, path, directory: Directory.Data });
  const { uri } = await Filesystem.getUri({ path, directory: Directory.Data });
  try {
    await FileOpener.open({ filePath: uri, contentType: file.type });
  } catch {
    // The phone has no viewer for it.
    await openAddress(file.url, '_system');
  }
}

/** A name from outside as a plain file name: never a path. */
export function fileName(name: string): string {
  const last = name.split(/[\\/]/).at(-1)!;
  // eslint-disable-next-line no-control-regex
  return last.replace(/[\x00-\x1f:*?"<>|]/g, '_').replace(/^\.+/, '') || 'arquivo';
}
