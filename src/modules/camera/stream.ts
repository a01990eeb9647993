import type Player from 'hls.js';
import { Observable } from 'rxjs';
import { UserError, t } from '@/app/texts';

/** Plays an HLS stream for as long as somebody is subscribed. Fails when it breaks off for good. */
export function playStream(video: HTMLVideoElement, address: string): Observable<never> {
  return new Observable(subscriber => {
    const fail = (cause: unknown) => subscriber.error(new UserError(t('modules.camera.view.error'), { cause }));
    const play = async () => {
      // The player without subtitles and copy protection, which cameras don't have.
      // @ts-expect-error -- Its package describes the whole player only.
      const { default: Hls } = (await import('hls.js/light')) as { default: typeof Player };
      if (subscriber.closed) return;
      if (Hls.isSupported()) {
        const player = new Hls();
        subscriber.add(() => player.destroy());
        player.on(Hls.Events.ERROR, (_, problem) => problem.fatal && fail(problem.error));
        player.loadSource(address);
        player.attachMedia(video);
      } else {
        // The phone plays it by itself.
        subscriber.add(() => {
          video.onerror = null;
          video.removeAttribute('src');
          video.load();
        });
        video.onerror = fail;
        video.src = address;
      }
    };
    play().catch(fail);
  });
}
