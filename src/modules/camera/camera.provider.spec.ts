import { TestBed } from '@angular/core/testing';
import { lastValueFrom, of } from 'rxjs';
import { ApiProvider } from '@/providers/api.provider';
import { CameraProvider } from './camera.provider';
import type { Camera } from './records';

const camera = (status: string, jpg: string | null = 'picture') =>
  ({ id_camera: 3, name: 'Piscina', output_type: 'jpg', status, jpg }) satisfies Camera;

describe('a camera that does not run', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  const failed = 'modules.camera.view.error';
  it.each<[string, Camera[], restart: boolean, asked: string, outcome: string]>([
    ['is started when it is paused', [camera('paused'), camera('to-start'), camera('started')], false, 'rsrr', 'runs'],
    ['runs once it has an address', [camera('started', null), camera('started')], false, 'rr', 'runs'],
    ['stays down after a failure', [camera('error')], false, 'r', failed],
    ['is started anew on demand, once', [camera('error'), camera('starting'), camera('error')], true, 'rsrr', failed],
    ['tells a state that can’t be shown', [camera('blocked')], false, 'r', 'modules.camera.view.warning (blocked)'],
    ['is given up after a while', [camera('starting')], false, 'r'.repeat(19), failed],
  ])('%s', async (_, records, restart, requests, outcome) => {
    const asked: [what: string, time: number][] = [];
    let reads = 0;
    const get = (path: string) => {
      const isStart = path === 'camera/3/start';
      asked.push([isStart ? 's' : 'r', Date.now()]);
      return of(isStart ? null : records[Math.min(reads++, records.length - 1)]);
    };
    TestBed.configureTestingModule({ providers: [{ provide: ApiProvider, useValue: { get } }] });
    const result = lastValueFrom(TestBed.inject(CameraProvider).bringUp(records[0]!, restart)).then(
      () => 'runs',
      (error: Error) => error.message,
    );
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await result).toBe(outcome);
    expect(asked.map(([what]) => what).join('')).toBe(requests);
    const times = asked.filter(([what]) => what === 'r').map(([, time]) => time);
    expect(times.every((time, i) => !i || time - times[i - 1]! >= 1000)).toBe(true);
  });
});
