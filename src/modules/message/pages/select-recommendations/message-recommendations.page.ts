import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { normalizeString, searchIn } from '@/app/search';
import { TextPipe } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import type { IndicationSelection, IndicationTypeCategory } from '@/modules/message/message-menu.provider';

export interface RecommendationTopics {
  selected_indication_type_categories: IndicationSelection[];
  share_indication: boolean;
}

/** Chooses what a recommendation is about, and whether other condominiums may see it. */
@Component({
  selector: 'message-recommendations-page',
  imports: [IonItem, IonList, IonToggle, List, SearchPage, TextPipe],
  template: `
    <q-search-page
      [title]="'modules.message.form.fields.indication_type_categorie' | t"
      [(search)]="search"
      [found]="!!lists().length"
      [empty]="'modules.message.select-recommendations.empty' | t"
      [result]="result()"
      [confirm]="result()"
    >
      @if (lists().length || search()) {
        <ion-list lines="none">
          <ion-item>
            <ion-toggle [checked]="isShared()" (ionChange)="isShared.set($event.detail.checked)">
              {{ 'modules.message.form.indications.i_want_to_share_this_statement' | t }}
            </ion-toggle>
          </ion-item>
        </ion-list>
      }
      @for (list of lists(); track $index) {
        <q-list
          [caption]="list.heading"
          [data]="list.topics"
          [config]="config"
          (itemsAction)="toggle($event.row, list.heading)"
        />
      }
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageRecommendationsPage {
  readonly indication_type_categories = input<IndicationTypeCategory[]>();
  readonly selected_indication_type_categories = input<IndicationSelection[]>();
  readonly share_indication = input(true);
  readonly nav = inject<Nav<RecommendationTopics>>(Nav);

  protected readonly search = signal('');
  protected readonly isShared = linkedSignal(() => this.share_indication());
  private readonly chosen = linkedSignal(() => this.selected_indication_type_categories() ?? []);
  protected readonly result = computed(() => ({
    selected_indication_type_categories: this.chosen(),
    share_indication: this.isShared(),
  }));

  /** A card for each heading. */
  protected readonly lists = computed(() =>
    (this.indication_type_categories() ?? [])
      .map(({ text: heading, children }) => ({
        heading,
        topics: searchIn(children, this.search(), ({ text }) => text),
      }))
      .filter(({ topics }) => topics.length),
  );
  protected readonly config: ListConfig<IndicationTypeCategory> = {
    item: { title: 'text', ticked: ({ id }) => this.chosen().some(topic => isSameId(topic.id, id)), textWrap: true },
  };

  protected toggle({ id, text }: IndicationTypeCategory, heading: string) {
    this.chosen.update(chosen => {
      const others = chosen.filter(topic => !isSameId(topic.id, id));
      if (others.length < chosen.length) return others;
      // On its own the topic must say what it belongs to.
      const isClear = normalizeString(text).includes(normalizeString(heading));
      return [...chosen, { id, text: isClear ? text : `${heading} - ${text}` }];
    });
  }
}
