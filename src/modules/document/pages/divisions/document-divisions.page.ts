import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { ChoicePage } from '@/components/choice-page/choice-page.component';
import type { ListConfig } from '@/components/list-page/list-page.component';
import type { DocumentDivision } from '@/modules/document/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

interface Division {
  id_division: number;
  /** Its name, in either field. */
  division?: string;
  name?: string;
  units?: unknown[] | null;
}

const nameOf = ({ division, name }: Division) => division ?? name ?? '';

/** Chooses the divisions whose people may see a document. */
@Component({
  selector: 'document-divisions-page',
  imports: [ChoicePage, TextPipe],
  template: `
    <q-choice-page
      closing
      [api]="api"
      [title]="'modules.message.form.to_options.divisions_unit' | t"
      [params]="{ withUnits: 1 }"
      [config]="config"
      [empty]="'modules.select-user-unit.index.empty' | t"
      [multiple]="true"
      [idOf]="idOf"
      [chosen]="ids()"
      [toResult]="toDivision"
      (added)="warn($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DocumentDivisionsPage {
  readonly divisions_who_can_access = input<DocumentDivision[]>([]);
  readonly nav: Nav<DocumentDivision[]> = inject(Nav);

  protected readonly api = path`portal/${inject(SessionProvider).idPortal()!}/division`;
  protected readonly config: ListConfig<Division> = { item: { title: nameOf, textWrap: true } };
  protected readonly idOf = ({ id_division }: Division) => String(id_division);
  protected readonly ids = computed(() => this.divisions_who_can_access().map(this.idOf));
  protected readonly toDivision = (id: string, row?: Division): DocumentDivision => {
    const division = row ?? this.divisions_who_can_access().find(one => this.idOf(one) === id)!;
    return { id_division: division.id_division, name: nameOf(division) };
  };

  private readonly pageProvider = inject(PageProvider);

  /** It is chosen nonetheless: its units may be yet to come. */
  protected warn({ units }: Division) {
    if (units?.length) return;
    const message = t('modules.document.form.division_whithout_units');
    void this.pageProvider.showAlert(message, t('common.ops'), t('common.confirm'));
  }
}
