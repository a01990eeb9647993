import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import type { Unit } from '@/app/records';
import { TextPipe } from '@/app/texts';
import { ChoicePage } from '@/components/choice-page/choice-page.component';
import type { ListConfig } from '@/components/list-page/list-page.component';
import type { DocumentUser } from '@/modules/document/records';

interface Resident extends DocumentUser {
  units?: Unit[] | null;
  /** The division under which the person stands in the list, and its name. */
  place?: string;
  division?: string;
}

/** Chooses the people who may see a document, each under all the divisions where the person has a unit. */
@Component({
  selector: 'document-residents-page',
  imports: [ChoicePage, TextPipe],
  template: `
    <q-choice-page
      closing
      api="users/active"
      [title]="'modules.message.form.to_options.users_unit' | t"
      [params]="{ with_administrative: true }"
      [config]="config"
      [split]="split"
      [empty]="'modules.select-user-unit.index.empty' | t"
      [multiple]="true"
      [idOf]="idOf"
      [chosen]="ids()"
      [toResult]="toUser"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DocumentResidentsPage {
  readonly users_who_can_access = input<DocumentUser[]>([]);
  readonly nav: Nav<DocumentUser[]> = inject(Nav);

  protected readonly config: ListConfig<Resident> = {
    dividedBy: 'place',
    dividedByLabel: 'division',
    item: {
      avatar: 'photo',
      title: 'name',
      subtitle: ({ units }) => joinTexts(units?.map(({ name }) => name) ?? [], ', '),
      textWrap: true,
    },
  };
  protected readonly split = (person: Resident): Resident[] => {
    const places = new Map(person.units?.map(({ id_division, division }) => [id_division, division]));
    return [...places].map(([id, division]) => ({
      ...person,
      place: division && `division ${id}`,
      division,
      units: person.units!.filter(({ id_division }) => id_division === id),
    }));
  };
  protected readonly idOf = ({ id_user }: DocumentUser) => String(id_user);
  protected readonly ids = computed(() => this.users_who_can_access().map(this.idOf));
  protected readonly toUser = (id: string, row?: Resident): DocumentUser => {
    const { id_user, name, photo } = row ?? this.users_who_can_access().find(user => this.idOf(user) === id)!;
    return { id_user, name, photo };
  };
}
