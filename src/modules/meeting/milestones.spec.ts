import { Milestones } from './milestones';

const MINUTE = 60_000;

describe('reloads at the milestones of an assembly', () => {
  const reload = vi.fn();
  const inMinutes = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString();

  beforeEach(() => {
    vi.useFakeTimers();
    reload.mockReset();
  });
  afterEach(() => vi.useRealTimers());

  it('come when the moment does, once for moments that are the same', () => {
    const milestones = new Milestones(reload);
    milestones.set([inMinutes(-1), null, 'amanhã', inMinutes(10), inMinutes(10), inMinutes(300)]);
    vi.advanceTimersByTime(10 * MINUTE);
    expect(reload).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1000);
    expect(reload).toHaveBeenCalledTimes(1);
    // Five hours away is left to a later answer.
    vi.advanceTimersByTime(300 * MINUTE);
    expect(reload).toHaveBeenCalledTimes(1);
  });

  it('stop with the page, and make up for what has come meanwhile', () => {
    const milestones = new Milestones(reload);
    const moments = [inMinutes(10), inMinutes(20), inMinutes(60)];
    milestones.set(moments);
    milestones.clear();
    const left = Date.now();
    vi.advanceTimersByTime(30 * MINUTE);
    expect(reload).not.toHaveBeenCalled();
    milestones.set(moments, left);
    vi.advanceTimersByTime(0);
    expect(reload).toHaveBeenCalledTimes(1);
    vi.advanceTimersByTime(31 * MINUTE);
    expect(reload).toHaveBeenCalledTimes(2);
  });

  it('end at last, however wrong a clock is', () => {
    const milestones = new Milestones(() => {
      reload();
      milestones.set([inMinutes(1)]);
    });
    milestones.set([inMinutes(1)]);
    vi.advanceTimersByTime(100 * MINUTE);
    expect(reload).toHaveBeenCalledTimes(20);
  });
});
