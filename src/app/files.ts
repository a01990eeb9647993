// Files from the phone: chosen, photographed and read.
import { isNative } from './device';
import { formatDate } from './format';
import { UserError, t } from './texts';

export interface FileChoice {
  /** What the chooser offers, as a file input's `accept` has it. */
  accept?: string;
  multiple?: boolean;
  /** Goes straight to the camera, where the phone can. */
  capture?: 'environment' | 'user';
}

/** Has the user pick files. Call it at once when the user taps: later the browser refuses. Empty when none is picked. */
export function chooseFiles({ accept = '', multiple = false, capture }: FileChoice = {}): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple, hidden: true });
  if (capture) input.setAttribute('capture', capture);
  // iPhones tell of a choice only while the field is on the page.
  document.body.append(input);
  return new Promise(resolve => {
    input.onchange = input.oncancel = () => {
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    input.click();
  });
}

/** A file's content as a data URL. */
export function readDataUrl(file: Blob): Promise<string> {
  const reader = new FileReader();
  return new Promise((resolve, reject) => {
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(new UserError(t('common.send_file_error'), { cause: reader.error }));
    reader.readAsDataURL(file);
  });
}

/** Has the user take a photo. Undefined when the user takes none; an error to show when the camera can't be used. */
export async function takePhoto(): Promise<File | undefined> {
  if (!isNative) return (await chooseFiles({ accept: 'image/*', capture: 'environment' }))[0];
  const { Camera } = await import('@capacitor/camera');
  try {
    const { webPath } = await Camera.takePhoto({ quality: 80 });
    const photo = await (await fetch(webPath!)).blob();
    // The phone's own name for it says nothing.
    const name = `Photo ${formatDate(new Date(), 'YYYY-MM-DDTHH:mm:ssZ')}.jpg`;
    return new File([photo], name, { type: 'image/jpeg' });
  } catch (error) {
    if ((error as { code?: string }).code === 'OS-PLUG-CAMR-0006') return undefined; // Cancelled.
    throw new UserError(t('common.camera_unavailable'), { cause: error });
  }
}
