import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { joinTexts } from '@/app/format';
import type { Loaded } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '../empty/empty.component';
import { Header } from '../header/header.component';
import { List, type ListConfig } from '../list/list.component';
import { Pending } from '../pending/pending.component';
import { Refresher } from '../refresher/refresher.component';
import { type Part, Segment } from '../segment/segment.component';

/** To whom the platform has announced something, and who has opened it. Dates and totals are texts to show as they are. */
export interface RegisterAccessReport {
  emails_sended?: Reader[] | null;
  unique_access?: Reader[] | null;
  total_sended?: string | number;
  total_viewed?: string | number;
  /** The address of the report as a page to print. */
  url?: string;
}

interface Reader {
  name: string;
  email?: string;
  send_date?: string;
  /** Missing as long as the person has not opened it. */
  access_date?: string | null;
}

type Section = 'emails_send' | 'who_viewed';

/**
 * A whole page with the two lists of such a report: `<q-read-report [of]="report" />`. What goes inside stands above them,
 * a `<q-fab>` over them.
 */
@Component({
  selector: 'q-read-report',
  imports: [Empty, Header, IonContent, IonToolbar, List, Pending, Refresher, Segment, TextPipe],
  template: `
    <q-header [title]="'modules.document.view.document_information.view_information' | t">
      <ion-toolbar><q-segment [parts]="parts" [(value)]="part" /></ion-toolbar>
    </q-header>
    <ion-content>
      <q-refresher />
      <ng-content />
      @if (!of().value()) {
        <q-pending [of]="of()" [empty]="'modules.document.index.empty' | t" />
      } @else {
        @for (list of [shown()]; track list.config) {
          @if (list.rows?.length) {
            <q-list [data]="list.rows" [caption]="list.total" [config]="list.config" />
          } @else {
            <q-empty icon="happy" [text]="'modules.document.index.empty' | t" />
          }
        }
      }
      <ng-content select="q-fab" />
    </ion-content>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReadReport {
  readonly of = input.required<Loaded<RegisterAccessReport>>();

  protected readonly parts: Part<Section>[] = [
    { value: 'emails_send', label: t('modules.document.view.document_information.segment_emails_sended') },
    { value: 'who_viewed', label: t('modules.document.view.document_information.segment_who_viewed') },
  ];
  protected readonly part = signal<Section>('emails_send');

  protected readonly shown = computed(() => {
    const report = this.of().value();
    return this.part() === 'emails_send'
      ? { rows: report?.emails_sended, total: String(report?.total_sended ?? ''), config: sent }
      : { rows: report?.unique_access, total: String(report?.total_viewed ?? ''), config: viewed };
  });
}

const openedIn = ({ access_date }: Reader) =>
  access_date ? t('modules.document.view.document_information.opened_in') + access_date : '';

const sentIn = ({ send_date }: Reader) =>
  send_date ? t('modules.document.view.document_information.sent_in') + send_date : '';

const sent: ListConfig<Reader> = {
  item: {
    title: 'name',
    subtitle: 'email',
    description: reader => joinTexts([sentIn(reader), openedIn(reader)]),
    iconLeft: ({ access_date }) => (access_date ? 'eye-outline' : 'mail-outline'),
    textWrap: true,
  },
};

const viewed: ListConfig<Reader> = {
  item: { title: 'name', subtitle: 'email', description: openedIn, iconLeft: 'eye-outline', textWrap: true },
};
