/*
 * Shows the people it is given in a list set to picking, with their description as title and their
 * email below. It loads nothing itself: whoever opens the page has to pass the records.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { type BulkRecord, describe } from './bulk-pairing';

/** People of a SIAM, of whom the user chooses one. */
@Component({
  selector: 'compatibilization-access-key-user-list',
  imports: [Header, IonContent, List, TextPipe],
  template: `
    <q-header [title]="'modules.access-control-integration.compatibilization.view.select_user' | t" />
    <ion-content><q-list [data]="users()" [config]="list" [picker]="true" /></ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserListPage {
  readonly users = input.required<BulkRecord[]>();

  /**
   * The title is worked out by a function, while the subtitle names a field of the record.
   */
  protected readonly list: ListConfig<BulkRecord> = {
    item: { iconLeft: 'person', title: describe, subtitle: 'email', textWrap: true },
  };
}
