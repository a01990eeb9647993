import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { Header } from '@/components/header/header.component';
import { TextDirective } from '@/components/text/text.directive';
import { TrackerProvider } from '@/providers/tracker.provider';
import { showcases } from './showcases';

/** Presents a module that the portal does not have: the one that the page's name says. */
@Component({
  selector: 'showcase-page',
  imports: [Header, IonButton, IonContent, TextDirective],
  templateUrl: './showcase.page.html',
  styleUrl: './showcase.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ShowcasePage {
  protected readonly nav = inject(Nav);
  protected readonly showcase = showcases[this.nav.name]!;
  /** The index of the slide that is shown. */
  protected readonly current = signal(0);

  private readonly tracker = inject(TrackerProvider);

  constructor() {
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

  protected go(slides: HTMLElement, steps: number): void {
    slides.scrollBy({ left: steps * slides.clientWidth, behavior: 'smooth' });
  }

  private report() {
    this.tracker.sendTracker(`${this.showcase.campaign}${this.current() + 1}`);
  }
}
