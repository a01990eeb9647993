import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { type AccessControlDevice, doorName } from '@/modules/access-key/records';
import { ApiProvider } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Chooses the reader that takes a fingerprint or reads a new tag. */
@Component({
  selector: 'readers-page',
  imports: [Header, IonContent, List, Pending, Refresher, TextPipe],
  template: `
    <q-header [title]="'modules.access-key.tag.form.select' | t" />
    <ion-content>
      <q-refresher />
      @if (readers.value(); as readers) {
        <q-list [data]="readers" [config]="config" (itemsAction)="nav.modal(capture, { device: $event.row })" />
      } @else {
        <q-pending emptyIcon="lock" [of]="readers" [empty]="'modules.access-key.index.empty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ReadersPage {
  protected readonly nav = inject(Nav);
  private readonly fingerprints = this.nav.name === 'user-fingerprint';

  protected readonly capture = this.fingerprints ? 'user-fingerprint-capture' : 'user-tag-capture';
  protected readonly config: ListConfig<AccessControlDevice> = {
    item: { title: doorName, iconRight: 'finger-print', textWrap: true },
  };

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  protected readonly readers = load(
    id_portal =>
      this.api.getWithCache<AccessControlDevice[] | null>(
        this.fingerprints ? 'access-control/user/devices/fingerprint' : 'access-control/user/devices',
        { id_portal },
      ),
    this.session.idPortal,
  );
}
