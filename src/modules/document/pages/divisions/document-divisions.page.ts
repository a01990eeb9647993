import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { ChoicePage } from '@/components/choice-page/choice-page.component';
import type { ListConfig } from '@/components/list-page/list-page.component';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type Division, type DivisionRow, divisionOf } from '@/providers/structure.provider';

interface Row extends DivisionRow {
  units?: unknown[] | null;
}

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
  readonly divisions_who_can_access = input<Division[]>([]);
  readonly nav: Nav<Division[]> = inject(Nav);

  protected readonly api = path`portal/${inject(SessionProvider).idPortal()!}/division`;
  protected readonly config: ListConfig<Row> = { item: { title: row => divisionOf(row).name, textWrap: true } };
  protected readonly idOf = ({ id_division }: DivisionRow) => String(id_division);
  protected readonly ids = computed(() => this.divisions_who_can_access().map(this.idOf));
  protected readonly toDivision = (id: string, row?: Row): Division =>
    divisionOf(row ?? this.divisions_who_can_access().find(one => this.idOf(one) === id)!);

  private readonly pageProvider = inject(PageProvider);

  /** Says that a division has no units. It is chosen nonetheless, as it may get some later. */
  protected warn({ units }: Row) {
    if (units?.length) return;
    const message = t('modules.document.form.division_whithout_units');
    void this.pageProvider.showAlert(message, t('common.ops'), t('common.confirm'));
  }
}
