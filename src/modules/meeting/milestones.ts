import { type DateValue, toDate } from '@/app/format';

const HOUR = 60 * 60 * 1000;
/** The time between a moment and its reload: the phone's clock may run fast. */
const DELAY = 1000;

/** Reloads a page at the moments at which what it shows changes: an assembly begins, its votes end. */
export class Milestones {
  private timers: ReturnType<typeof setTimeout>[] = [];
  /** No page does this for ever, whatever the clocks of phone and platform say. */
  private left = 20;

  constructor(private readonly reload: () => unknown) {}

  /**
   * These moments take the place of the earlier ones. Those that are far away are left to a later answer; those that
   * have passed count from `since` on.
   */
  set(moments: DateValue[], since = Date.now()): void {
    this.clear();
    const times = moments.map(moment => (toDate(moment)?.valueOf() ?? 0) + DELAY).filter(time => time > since);
    const waits = new Set(times.map(time => Math.max(time - Date.now(), 0)));
    this.timers = [...waits].filter(wait => wait < 5 * HOUR).map(wait => setTimeout(() => this.reach(), wait));
  }

  clear(): void {
    this.timers.forEach(clearTimeout);
    this.timers = [];
  }

  private reach() {
    if (this.left-- > 0) this.reload();
  }
}
