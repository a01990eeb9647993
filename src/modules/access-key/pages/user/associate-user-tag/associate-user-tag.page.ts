import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Nav } from '@/app/nav';
import { searchIn } from '@/app/search';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { type Credential, describeCredential } from '@/modules/access-key/records';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Gives a person one of the credentials that nobody has yet, and hands it back. */
@Component({
  selector: 'associate-user-tag-page',
  imports: [Empty, Header, IonButton, IonContent, IonFooter, List, TextPipe],
  template: `
    <q-header [title]="'modules.access-key.tag.associate-credentials' | t" [(search)]="search" />
    <ion-content>
      <q-list [data]="kinds" [config]="kindConfig" (itemsAction)="open.set(!open())" />
      @if (open()) {
        @if (found().length) {
          <q-list [data]="found()" [config]="config" (itemsAction)="chosen.set($event.row.id)" />
        } @else {
          <q-empty icon="pricetags" [text]="'common.empty' | t" [search]="search()" />
        }
      }
    </ion-content>
    @if (open()) {
      <ion-footer class="ion-padding">
        <ion-button expand="block" color="secondary" (click)="associate()">
          {{ 'modules.access-key.tag.associate-tag-credentials' | t }}
        </ion-button>
      </ion-footer>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AssociateUserTagPage {
  readonly id_user = input.required<number>();
  readonly credentials = input<Credential[]>([]);
  readonly nav = inject<Nav<Credential>>(Nav);

  protected readonly search = signal('');
  protected readonly found = computed(() =>
    searchIn(this.credentials(), this.search(), ({ code }) => String(code ?? '')),
  );
  /** Whether the credentials are shown. */
  protected readonly open = signal(false);
  protected readonly chosen = signal<number | undefined>(undefined);

  protected readonly kinds = [{ name: t('modules.access-key.tag.associate-tag') }];
  protected readonly kindConfig: ListConfig<{ name: string }> = { item: { title: 'name', ticked: () => this.open() } };
  protected readonly config: ListConfig<Credential> = {
    item: { title: describeCredential, ticked: ({ id }) => id === this.chosen(), textWrap: true },
  };

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly id_portal = inject(SessionProvider).idPortal()!;

  protected async associate() {
    const credential = this.credentials().find(({ id }) => id === this.chosen());
    if (!credential)
      return void this.pageProvider.showToast(t('modules.message.messages.associate.credential_associate_empty'));
    const sure = await this.pageProvider.confirm({
      title: t('modules.message.messages.associate.credential_associate_title'),
      message: t('modules.message.messages.associate.credential_associate_confirmation'),
      yes: t('common.confirm'),
      no: t('common.cancel'),
    });
    if (!sure) return;
    const body = { id_portal: this.id_portal, id_user: this.id_user(), credential: credential.id };
    const failed = { text: t('modules.message.messages.associate.credential_associate_error') };
    const request = this.api.post('access-control/user/add-user-tag', body);
    if ((await this.pageProvider.waitFor(request, { failed })) === undefined) return;
    await this.pageProvider.modalSuccess(
      this.nav,
      t('modules.message.messages.associate.credential_associate_success'),
      credential,
    );
  }
}
