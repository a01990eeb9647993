import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { IonContent } from '@ionic/angular/ion-content';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';

/** The questions that people of the portal often ask, with the management's answers. */
@Component({
  selector: 'faq-index-page',
  imports: [Header, InfiniteScroll, IonCard, IonCardContent, IonCardHeader, IonCardTitle, IonContent, TextPipe],
  template: `
    <q-header [title]="'common.pages.faq' | t" [(search)]="search" />
    <ion-content>
      <q-infinite-scroll
        api="faq"
        [params]="{ name: search() }"
        [(rows)]="entries"
        [search]="search()"
        [empty]="'modules.faq.index.empty' | t"
      >
        @for (entry of entries(); track $index) {
          <ion-card>
            <ion-card-header>
              <ion-card-title role="heading" aria-level="2">{{ entry.question }}</ion-card-title>
            </ion-card-header>
            <ion-card-content>{{ entry.answer }}</ion-card-content>
          </ion-card>
        }
      </q-infinite-scroll>
    </ion-content>
  `,
  styles: 'ion-card-content { white-space: pre-wrap }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FaqPage {
  protected readonly search = signal('');
  protected readonly entries = signal<{ question: string; answer: string }[]>([]);
}
