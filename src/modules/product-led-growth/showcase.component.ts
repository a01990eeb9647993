import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  booleanAttribute,
  inject,
  input,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { TextDirective } from '@/components/text/text.directive';
import { TrackerProvider } from '@/providers/tracker.provider';

export interface Slide {
  title: string;
  /** May hold markup. */
  description: string;
  /** One of the pictures in assets/imgs/plg/showcases.svg. */
  picture: string;
}

/** The last slide of most showcases. */
export const getRecommendation = (): Slide => ({
  title: t('modules.product-led-growth.showcase.liked'),
  description: t('modules.product-led-growth.showcase.recommend'),
  picture: 'recommend',
});

/** A page that presents a module that the portal does not have, slide by slide. */
@Component({
  selector: 'plg-showcase',
  imports: [Header, IonButton, IonContent, TextDirective, TextPipe],
  templateUrl: './showcase.component.html',
  styleUrl: './showcase.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Showcase implements OnInit {
  readonly slides = input.required<Slide[]>();
  /** What each slide is reported as, with its number behind. */
  readonly campaign = input.required<string>();
  /** The pictures stand above the texts. */
  readonly pictureFirst = input(false, { transform: booleanAttribute });

  protected readonly nav = inject(Nav);
  /** The index of the slide that is shown. */
  protected readonly current = signal(0);

  private readonly tracker = inject(TrackerProvider);

  ngOnInit(): void {
    this.report();
  }

  /** Called all along the way from one slide to another. */
  protected scrolled({ scrollLeft, clientWidth }: HTMLElement): void {
    const place = scrollLeft / clientWidth;
    const nearest = Math.round(place);
    if (nearest === this.current() || Math.abs(place - nearest) > 0.01) return;
    this.current.set(nearest);
    this.report();
  }

  protected go(track: HTMLElement, steps: number): void {
    track.scrollTo({ left: (this.current() + steps) * track.clientWidth, behavior: 'smooth' });
  }

  private report() {
    this.tracker.sendTracker(`${this.campaign()}${this.current() + 1}`);
  }
}
