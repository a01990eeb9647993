import { isNative } from '@/app/device';

export interface Position {
  latitude: number;
  longitude: number;
  /** In metres. */
  accuracy: number;
}

/** Why there is no position: the user does not want to tell it, the browser can't, or it was not found. */
export type PositionProblem = 'refused' | 'unsupported' | 'lost';

/**
 * Follows the phone's position until the returned function is called. When the user has not decided yet whether the app
 * may know it, this asks.
 */
export function followPosition(
  moved: (position: Position) => void,
  failed: (problem: PositionProblem) => void,
): () => void {
  const options = { enableHighAccuracy: true, maximumAge: 3000, timeout: 60_000 };
  if (isNative) {
    const id = import('@capacitor/geolocation').then(({ Geolocation }) =>
      Geolocation.watchPosition(options, (position, error?: { code?: string }) => {
        if (position) moved(position.coords);
        else failed(/-000[389]$/.test(error?.code ?? '') ? 'refused' : 'lost');
      }),
    );
    id.catch(() => failed('lost'));
    return () => {
      void Promise.all([id, import('@capacitor/geolocation')])
        .then(([id, { Geolocation }]) => Geolocation.clearWatch({ id }))
        .catch(console.warn);
    };
  }
  if (!('geolocation' in navigator)) {
    failed('unsupported');
    return () => undefined;
  }
  const id = navigator.geolocation.watchPosition(
    ({ coords }) => moved(coords),
    ({ code, PERMISSION_DENIED }) => failed(code === PERMISSION_DENIED ? 'refused' : 'lost'),
    options,
  );
  return () => navigator.geolocation.clearWatch(id);
}

/** Whether the user has already decided if the app may know the phone's position. */
export async function isPositionDecided(): Promise<boolean> {
  try {
    if (!isNative) return (await navigator.permissions.query({ name: 'geolocation' })).state !== 'prompt';
    const { Geolocation } = await import('@capacitor/geolocation');
    return !(await Geolocation.checkPermissions()).location.startsWith('prompt');
  } catch {
    // An older browser does not tell; a phone does not while its location is switched off.
    return false;
  }
}
