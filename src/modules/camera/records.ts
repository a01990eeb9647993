import type { AccessControlDevice } from '@/modules/access-key/records';

/** A camera of the portal, with the state of its feed on the platform. */
export interface Camera {
  id_camera: number;
  name: string;
  /** A "connector" hands out single pictures at `url`, whatever `output_type` says. */
  type?: string | null;
  /** "jpg" for a camera with single pictures at `jpg`; all others have a stream at `hls`. */
  output_type: string;
  /** "started" while the feed runs, "paused", "error", or one of `startingStates`. */
  status: string;
  jpg?: string | null;
  hls?: string | null;
  url?: string;
  authorization?: string;
  /** The doors beside it, also those that the user may not open. */
  access_key?: AccessControlDevice[] | null;
}

export const startingStates = ['starting', 'to-start', 'to-restart'];

export const isConnector = ({ type }: Camera) => type === 'connector';
export const isStream = (camera: Camera) => camera.output_type !== 'jpg' && !isConnector(camera);
/** Whether there is something to see right now. A connector's pictures come without waiting for its feed. */
export const isRunning = (camera: Camera) =>
  isConnector(camera) || (camera.status === 'started' && !!(isStream(camera) ? camera.hls : camera.jpg));
