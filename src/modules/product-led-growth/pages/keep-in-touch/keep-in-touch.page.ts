import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Stars } from '@/components/stars/stars.component';
import { SessionProvider } from '@/providers/session.provider';
import { TrackerProvider } from '@/providers/tracker.provider';

/** Ends a demonstration: asks how the user liked it, and may show a film with more. */
@Component({
  selector: 'product-led-growth-keep-in-touch-page',
  imports: [Header, IonCard, IonContent, Stars, TextPipe],
  template: `
    <q-header title="" />
    <ion-content>
      <ion-card>
        <svg viewBox="0 0 360 320" aria-hidden="true">
          <use href="assets/imgs/plg/showcases.svg#recommend" />
        </svg>
        <h1>{{ 'modules.product-led-growth.keep-in-touch.finished' | t }}, {{ session.user()?.name }}</h1>
        @if (url()) {
          <p>{{ 'modules.product-led-growth.keep-in-touch.film' | t }}</p>
          <video controls playsinline [src]="url()"></video>
        }
        @if (hasOpinion() && !hasSent()) {
          <p>{{ 'modules.product-led-growth.keep-in-touch.opinion' | t }}</p>
          <q-stars (rated)="select($event)" />
        }
        @if (url() || hasSent()) {
          <p>{{ 'modules.product-led-growth.keep-in-touch.recommend' | t }}</p>
        }
      </ion-card>
    </ion-content>
  `,
  styleUrl: './keep-in-touch.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthKeepInTouchPage {
  /** Where the film lies. */
  readonly url = input<string | false>(false);
  readonly hasOpinion = input(false);
  /** What the rating is reported as. */
  readonly uuidCampaign = input('');

  protected readonly hasSent = signal(false);
  protected readonly session = inject(SessionProvider);
  private readonly tracker = inject(TrackerProvider);

  protected select(rate: number): void {
    this.tracker.sendTracker(this.uuidCampaign(), { rate });
    this.hasSent.set(true);
  }
}
