import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Segment } from '@/components/segment/segment.component';
import type { MessageBox, MessageStatusFilter } from '@/modules/message/message-menu.provider';

interface Selection {
  menuSelected?: MessageBox;
  statusSelected?: MessageStatusFilter;
}

/** Chooses what the inbox shows: a box, or the state of its messages. Hands back what has been chosen. */
@Component({
  selector: 'message-menu-page',
  imports: [Empty, Header, IonContent, IonToolbar, List, Segment, TextPipe],
  template: `
    <q-header [title]="'modules.message.menu.title' | t" [result]="selection()">
      <ion-toolbar>
        <q-segment [parts]="parts" [(value)]="part" />
      </ion-toolbar>
    </q-header>
    <ion-content>
      @if (part() === 'menu') {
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
  readonly nav = inject<Nav<Selection>>(Nav);

  protected readonly parts = [
    { value: 'menu' as const, label: t('modules.message.menu.categories') },
    { value: 'status' as const, label: t('modules.message.menu.status') },
  ];
  protected readonly part = signal<'menu' | 'status'>('menu');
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
