import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { SegmentValue } from '@ionic/core';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import type { MessageBox, MessageStatusFilter } from '../../message-menu.provider';

interface Selection {
  menuSelected?: MessageBox;
  statusSelected?: MessageStatusFilter;
}

/** Chooses what the inbox shows: a box, or the state of its messages. Hands back what has been chosen. */
@Component({
  selector: 'message-menu-page',
  imports: [Empty, Header, IonContent, IonLabel, IonSegment, IonSegmentButton, IonToolbar, List, TextPipe],
  template: `
    <q-header [title]="'modules.message.menu.title' | t" [result]="selection()">
      <ion-toolbar>
        <ion-segment [value]="segment()" (ionChange)="segment.set($event.detail.value!)">
          <ion-segment-button value="menu">
            <ion-label>{{ 'modules.message.menu.categories' | t }}</ion-label>
          </ion-segment-button>
          <ion-segment-button value="status">
            <ion-label>{{ 'modules.message.menu.status' | t }}</ion-label>
          </ion-segment-button>
        </ion-segment>
      </ion-toolbar>
    </q-header>
    <ion-content>
      @if (segment() === 'menu') {
        <q-list [data]="menu()" [config]="boxes" (itemsAction)="nav.close({ menuSelected: $event.row })" />
        @if (!menu().length) {
          <q-empty icon="sad" [text]="'modules.message.menu.no_categories_registered' | t" />
        }
      } @else {
        <q-list [data]="status()" [config]="statuses" (itemsAction)="nav.close({ statusSelected: $event.row })" />
        @if (!status().length) {
          <q-empty icon="sad" [text]="'modules.message.menu.no_status_registered' | t" />
        }
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageMenuPage {
  readonly menu = input<MessageBox[]>([]);
  readonly status = input<MessageStatusFilter[]>([]);
  readonly menuSelected = input<MessageBox>();
  readonly statusSelected = input<MessageStatusFilter>();
  readonly nav = inject(Nav<Selection>);

  protected readonly segment = signal<SegmentValue>('menu');
  protected readonly selection = computed<Selection>(() => ({
    menuSelected: this.menuSelected(),
    statusSelected: this.statusSelected(),
  }));

  protected readonly boxes: ListConfig<MessageBox> = {
    item: {
      title: 'title',
      iconLeft: ({ icon }) => icon,
      iconRight: ({ code, title }) => {
        const selected = this.menuSelected();
        return code === selected?.code && title === selected?.title && 'checkmark-circle';
      },
      textWrap: true,
    },
  };
  protected readonly statuses: ListConfig<MessageStatusFilter> = {
    item: { title: 'title', iconRight: ({ code }) => code === this.statusSelected()?.code && 'checkmark-circle' },
  };
}
