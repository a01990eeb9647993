import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Subscription } from 'rxjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Fab } from '@/components/fab/fab.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Section } from '@/components/section/section.component';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import { type Credential, describeCredential } from '@/modules/access-key/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The tags, cards and remote controls that open doors for a person. */
@Component({
  selector: 'associate-credentials-page',
  imports: [Empty, Fab, Header, IonContent, List, Section, TextPipe],
  template: `
    <q-header [title]="'modules.access-key.tag.associate-credentials' | t" />
    <ion-content>
      @if (own().length) {
        <q-section icon="key" [title]="'modules.access-key.tag.user-credentials' | t">
          <q-list [data]="own()" [config]="config" (itemsAction)="showActions($event.row)" />
        </q-section>
      } @else {
        <q-empty icon="key" [text]="'modules.access-key.tag.no-credentials' | t" />
      }
      <q-fab [label]="'common.add' | t" (click)="associate()" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AssociateCredentialsPage {
  readonly id_user = input.required<number>();
  /** Those that nobody has, and those of the person. */
  readonly credentials = input<Credential[]>([]);
  readonly user_credentials = input<Credential[]>([]);

  protected readonly own = linkedSignal(() => this.user_credentials());
  protected readonly config: ListConfig<Credential> = {
    item: { iconLeft: 'pricetags', title: describeCredential, textWrap: true },
  };
  private readonly free = linkedSignal(() => this.credentials());
  private loading?: Subscription;

  private readonly nav = inject(Nav);
  private readonly api = inject(ApiProvider);
  private readonly accessKeyProvider = inject(AccessKeyProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly id_portal = inject(SessionProvider).idPortal()!;

  protected async associate() {
    const given = await this.nav.modal('associate-user-tag', { id_user: this.id_user(), credentials: this.free() })
      .closed;
    if (given) {
      this.own.update(credentials => [...credentials, given]);
      this.free.update(credentials => credentials.filter(({ id }) => id !== given.id));
    }
    this.refresh();
  }

  protected showActions(credential: Credential) {
    const text = t('modules.message.messages.associate.credential_remove_title');
    void this.pageProvider.showActions(describeCredential(credential), [
      { text, icon: 'close-circle', role: 'destructive', run: () => this.remove(credential) },
    ]);
  }

  private async remove(removed: Credential) {
    const sure = await this.pageProvider.confirm({
      title: t('modules.message.messages.associate.credential_remove_title'),
      message: t('modules.message.messages.associate.credential_remove_confirmation'),
      yes: t('common.confirm'),
      no: t('common.cancel'),
      danger: true,
    });
    if (!sure) return;
    const failed = { text: t('modules.message.messages.associate.credential_remove_error') };
    const credential = path`access-control/user/delete-tag/${this.id_portal}/${this.id_user()}/${removed.id}`;
    // It may be gone although the answer got lost.
    if ((await this.pageProvider.waitFor(this.api.delete(credential), { failed })) === undefined) return this.refresh();
    this.own.update(credentials => credentials.filter(({ id }) => id !== removed.id));
    this.free.update(credentials => [...credentials, removed]);
    void this.pageProvider.showToast(t('modules.message.messages.associate.credential_remove_success'));
    this.refresh();
  }

  /** What can't be loaded anew stays as it is. An answer that is on its way does not know of the last change. */
  private refresh() {
    this.loading?.unsubscribe();
    this.loading = this.accessKeyProvider.getUserCredential(this.id_portal, this.id_user()).subscribe({
      next: ({ credentials, user_credentials }) => {
        this.free.set(credentials);
        this.own.set(user_credentials);
      },
      error: console.warn,
    });
  }
}
