import { Injectable, computed, effect, signal, untracked } from '@angular/core';
import { awake } from '@/app/awake';
import { type Position, type PositionProblem, followPosition, isPositionDecided } from './position';
import type { PerimeterPoint } from './records';

/**
 * Whether the phone is near enough to an entrance to open doors. Each page provides its own, shows `<q-perimeter />` and
 * says what to check: `perimeter.start(points)`. The phone is followed only while the user sees the page.
 */
@Injectable()
export class Perimeter {
  /** Always true where the portal does not ask for it. */
  readonly near = computed(() => this.points()?.length === 0 || this.distance()! <= 0);
  /** Metres to the edge of the nearest entrance's circle. Undefined while the position is unknown. */
  readonly distance = computed(() => {
    const [position, points] = [this.position(), this.points()];
    return position && points && Math.min(...points.map(point => getDistance(position, point) - point.radius));
  });
  /** In metres. */
  readonly accuracy = computed(() => this.position()?.accuracy);
  readonly problem = signal<PositionProblem | undefined>(undefined);
  /** What the page waits for: the user's answer whether the app may know the position, or the first position. */
  readonly waiting = computed(() => {
    if (!this.points()?.length || this.position() || this.problem()) return undefined;
    return this.decided() ? 'position' : 'answer';
  });

  /** Undefined until the page has said what to check. */
  private readonly points = signal<PerimeterPoint[] | undefined>(undefined, {
    equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
  });
  private readonly position = signal<Position | undefined>(undefined);
  private readonly decided = signal(false);
  private end?: () => void;
  private asks = false;

  constructor() {
    const isAwake = awake();
    effect(left => {
      if (!this.points()?.length || !isAwake()) return;
      let ended = false;
      left(() => {
        ended = true;
        this.forget();
      });
      if (this.asks) untracked(() => this.follow());
      void isPositionDecided().then(decided => {
        if (ended) return;
        this.decided.update(before => before || decided);
        if (decided && !this.end) this.follow();
      });
    });
  }

  /**
   * Without points there is nothing to check. With `ask: false`, a user who has not yet been asked for the position is
   * asked only when `follow` is called.
   */
  start(points: PerimeterPoint[] | null | undefined, { ask = true } = {}): void {
    this.asks ||= ask;
    this.points.set(points ?? []);
  }

  /** Follows the phone from now on. */
  follow(): void {
    this.end?.();
    this.asks = true;
    this.problem.set(undefined);
    let ended = false;
    const end = followPosition(
      position => {
        if (ended) return;
        this.position.set(position);
        this.problem.set(undefined);
      },
      problem => {
        if (ended) return;
        this.problem.set(problem);
        this.decided.set(true);
      },
    );
    this.end = () => {
      ended = true;
      end();
    };
  }

  /** The last position does not count any more. */
  private forget() {
    this.end?.();
    this.end = undefined;
    this.decided.set(false);
    this.position.set(undefined);
    this.problem.set(undefined);
  }
}

const EARTH_RADIUS = 6_371_000;

/** Great-circle distance in whole metres. */
function getDistance({ latitude, longitude }: Position, { lat, lng }: PerimeterPoint): number {
  const rad = (degrees: number) => (degrees * Math.PI) / 180;
  const a =
    Math.sin(rad(lat - latitude) / 2) ** 2 +
    Math.cos(rad(latitude)) * Math.cos(rad(lat)) * Math.sin(rad(lng - longitude) / 2) ** 2;
  return Math.round(EARTH_RADIUS * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a)));
}
