import { UserError, t } from '@/app/texts';

/** Has the phone's own scanner read a QR code. Undefined when the user thinks better of it. */
export async function scanQrCode(instructions: string): Promise<string | undefined> {
  const scanner = await import('@capacitor/barcode-scanner');
  try {
    const { ScanResult } = await scanner.CapacitorBarcodeScanner.scanBarcode({
      hint: scanner.CapacitorBarcodeScannerTypeHint.QR_CODE,
      scanInstructions: instructions,
      scanOrientation: scanner.CapacitorBarcodeScannerScanOrientation.PORTRAIT,
    });
    return ScanResult || undefined;
  } catch (error) {
    if ((error as { code?: string }).code === 'OS-PLUG-BARC-0006') return undefined; // Cancelled.
    throw new UserError(t('common.camera_unavailable'), { cause: error });
  }
}
