import type { CapacitorBarcodeScannerOptions, CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';
import { registerPlugin } from '@capacitor/core';
import { UserError, t } from '@/app/texts';

// By its name: the package's own code brings a decoder for browsers, which is larger than all else that the page loads.
const scanner = registerPlugin<CapacitorBarcodeScannerPlugin>('CapacitorBarcodeScanner');

/** QR codes alone, with the camera at the back, held upright. */
const options: CapacitorBarcodeScannerOptions = {
  hint: 0,
  cameraDirection: 1,
  scanOrientation: 1,
  scanButton: false,
  scanText: ' ',
};

/** Has the phone's own scanner read a QR code. Undefined when the user thinks better of it. */
export async function scanQrCode(scanInstructions: string): Promise<string | undefined> {
  try {
    return (await scanner.scanBarcode({ ...options, scanInstructions })).ScanResult || undefined;
  } catch (error) {
    if ((error as { code?: string }).code === 'OS-PLUG-BARC-0006') return undefined; // Cancelled.
    throw new UserError(t('common.camera_unavailable'), { cause: error });
  }
}
