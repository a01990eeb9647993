import { HttpBackend, HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, delay, expand, map, of, switchMap } from 'rxjs';
import { UserError, t } from '@/app/texts';
import type { AccessControlDevice } from '@/modules/access-key/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { type Camera, isConnector, isRunning, startingStates } from './records';

/** How often a starting camera is asked for, once a second. */
const READS = 19;

/** The cameras of the portals. Their records are never stored: the addresses and keys in them end. */
@Injectable({ providedIn: 'root' })
export class CameraProvider {
  private readonly api = inject(ApiProvider);
  /** Pictures come from other hosts, which get nothing that is meant for the platform. */
  private readonly http = new HttpClient(inject(HttpBackend));

  findAll(id_portal: number): Observable<Camera[] | null> {
    return this.api.get('camera', { id_portal, active: 1 });
  }

  read(id_camera: number): Observable<Camera | null> {
    return this.api.get(path`camera/${id_camera}`);
  }

  /** Has the platform start the camera's feed. */
  start(id_camera: number): Observable<unknown> {
    return this.api.get(path`camera/${id_camera}/start`);
  }

  /** Says which doors lie beside the camera: all of them. */
  addAccessKey(id_camera: number, doors: AccessControlDevice[]): Observable<unknown> {
    return this.api.put(path`camera/${id_camera}/key`, doors);
  }

  /**
   * Reads the camera until its feed runs, and has the platform start one that is paused; with `restart`, also one that has
   * failed. Gives each record that it reads, the running one last.
   */
  bringUp({ id_camera }: Camera, restart = false): Observable<Camera> {
    const read = () =>
      this.read(id_camera).pipe(
        map(camera => {
          if (!camera) throw new UserError(t('modules.camera.view.error'));
          return camera;
        }),
      );
    return read().pipe(
      expand((camera, reads) => {
        if (isRunning(camera)) return EMPTY;
        const { status } = camera;
        const isStarting = status === 'started' || startingStates.includes(status);
        const start = status === 'paused' || (restart && !reads && !isStarting);
        if (reads + 1 === READS || !(start || isStarting)) throw new UserError(describe(status));
        return (start ? this.start(id_camera) : of(null)).pipe(delay(1000), switchMap(read));
      }),
    );
  }

  /** The camera's picture of this moment. Whoever gets it closes it. */
  getImage(camera: Camera): Observable<ImageBitmap> {
    const options = { responseType: 'blob', observe: 'response', timeout: 15_000 } as const;
    const answer = isConnector(camera)
      ? this.http.get(`${camera.url}?without-interceptor`, {
          ...options,
          headers: { Authorization: camera.authorization ?? '' },
        })
      : this.http.get(camera.jpg!, options);
    return answer.pipe(
      switchMap(({ body }) => createImageBitmap(body!)),
      catchError((cause: HttpErrorResponse) => {
        const isDown = cause.status === 422 || cause.status === 503;
        const text = t(isDown ? 'modules.camera.view.connector_errors.422' : 'modules.camera.view.error');
        throw new UserError(text, { cause });
      }),
    );
  }
}

/** Why a camera does not come up. */
function describe(status: string): string {
  const isKnown = ['started', 'paused', 'error', ...startingStates].includes(status);
  return isKnown ? t('modules.camera.view.error') : `${t('modules.camera.view.warning')} (${status})`;
}
