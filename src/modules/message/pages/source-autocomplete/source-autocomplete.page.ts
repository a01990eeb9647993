import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { ChoicePage } from '@/components/choice-page/choice-page.component';
import type { ListConfig } from '@/components/list-page/list-page.component';
import type { FieldSourceOption } from '@/modules/task-form/records';
import { SessionProvider } from '@/providers/session.provider';

/** Chooses among the platform's options for a field of a task's form. A step back hands back the choice as it is. */
@Component({
  selector: 'source-autocomplete-page',
  imports: [ChoicePage, TextPipe],
  template: `
    <q-choice-page
      closing
      searchedBy="search"
      [title]="'common.select' | t"
      [api]="api()"
      [params]="params()"
      [config]="config"
      [multiple]="multiple()"
      [idOf]="idOf"
      [chosen]="selectedUuids()"
      [toResult]="toOption"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class SourceAutocompletePage {
  readonly api = input.required<string>();
  readonly selectedUuids = input<string[]>([]);
  readonly multiple = input(false);
  readonly nav: Nav<FieldSourceOption[]> = inject(Nav);

  protected readonly config: ListConfig<FieldSourceOption> = { item: { title: 'label', textWrap: true } };
  protected readonly params = computed(() => ({ id_client: this.session.idPortal() }));
  protected readonly idOf = ({ uuid }: FieldSourceOption) => uuid;
  protected readonly toOption = (uuid: string, row?: FieldSourceOption) => row ?? { uuid };
  private readonly session = inject(SessionProvider);
}
