import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { formatDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import { type Certificate, titleOf } from '@/modules/certificate/records';

/** The certificates of the user's units. */
@Component({
  selector: 'certificate-index-page',
  imports: [Fab, ListPage, TextPipe],
  template: `
    <q-list-page
      api="certificate"
      [title]="'common.pages.certificate' | t"
      [params]="{ name: search() }"
      [(search)]="search"
      [config]="config"
      [empty]="'modules.certificate.index.empty' | t"
      (itemsAction)="nav.modal('certificate-view', { certificate: $event.row })"
    >
      <q-fab [label]="'modules.certificate.form.title' | t" (click)="emit()" />
    </q-list-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CertificatePage {
  protected readonly search = signal('');
  protected readonly config: ListConfig<Certificate> = {
    item: {
      iconLeft: 'cloud-download',
      title: titleOf,
      subtitle: ({ unit, type }) => unit && type,
      description: ({ emission_date }) =>
        emission_date && `${t('modules.certificate.index.emission_date')}: ${formatDate(emission_date)}`,
      textWrap: true,
    },
  };

  protected readonly nav = inject(Nav);

  protected async emit() {
    const issued = await this.nav.modal('certificate-form').closed;
    // The answer may lack what a row shows.
    const isWhole = issued?.id_certificate && titleOf(issued);
    await this.nav.reloadWith(isWhole ? issued : undefined);
  }
}
