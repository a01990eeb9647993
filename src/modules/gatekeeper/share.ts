import { isNative, openAddress } from '@/app/device';

/** Offers a text to the phone's other applications. False where that can't be done, and when the user thinks better of it. */
export async function shareText(text: string): Promise<boolean> {
  try {
    if (isNative) await (await import('@capacitor/share')).Share.share({ text });
    else await navigator.share({ text });
    return true;
  } catch {
    return false;
  }
}

/** Has WhatsApp ask to whom a text goes: the application, or its page where there is none. */
export async function sendByWhatsApp(text: string): Promise<void> {
  const query = `send?text=${encodeURIComponent(text)}`;
  if (isNative) {
    const { AppLauncher } = await import('@capacitor/app-launcher');
    const { completed } = await AppLauncher.openUrl({ url: `whatsapp://${query}` }).catch(() => ({ completed: false }));
    if (completed) return;
  }
  await openAddress(`https://api.whatsapp.com/${query}`);
}
