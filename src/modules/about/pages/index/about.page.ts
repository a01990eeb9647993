import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { map } from 'rxjs';
import { load } from '@/app/load';
import { type TextKey, TextPipe, t } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import {
  AboutProvider,
  type AdministrationPerson,
  type AdministrationProvider,
  searchAdministration,
} from '@/providers/about.provider';
import { SessionProvider } from '@/providers/session.provider';

type Entry = Partial<AdministrationPerson & AdministrationProvider> & { name: string };

interface Row {
  section: string;
  name: string;
  photo?: string;
  subtitle?: string;
  description?: string;
  extra?: string;
}

/** The people who run the portal and work for it. */
@Component({
  selector: 'about-index-page',
  imports: [List, SearchPage, TextPipe],
  template: `
    <q-search-page
      [title]="'common.pages.about' | t"
      [(search)]="search"
      [found]="!!rows().length"
      [of]="administration"
      [empty]="'modules.about.index.empty' | t"
    >
      <q-list [data]="rows()" [config]="config" />
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AboutPage {
  protected readonly search = signal('');

  protected readonly administration = load(() =>
    this.about.get(this.session.idPortal()).pipe(map(answer => answer?.users)),
  );

  protected readonly rows = computed(() => {
    const found = searchAdministration(this.administration.value() ?? {}, this.search());
    return [
      ...toRows('modules.about.index.portal_board', found.manager ? [found.manager] : [], ({ title }) => ({
        description: title,
      })),
      ...toRows('modules.about.index.portal_board', found.boardMembers),
      ...toRows('modules.about.index.integrated_services', found.providers),
      ...toRows('modules.about.index.employees', found.employees),
    ];
  });

  protected readonly config: ListConfig<Row> = {
    dividedBy: 'section',
    dividedByLabel: 'section',
    item: {
      title: 'name',
      subtitle: 'subtitle',
      description: 'description',
      extra: 'extra',
      avatar: 'photo',
      textWrap: true,
    },
  };

  private readonly about = inject(AboutProvider);
  private readonly session = inject(SessionProvider);
  private left = false;

  /** Coming back shows everybody, and as they are now. */
  ionViewWillEnter(): void {
    if (this.left) void this.administration.reload();
    this.search.set('');
  }

  ionViewDidLeave(): void {
    this.left = true;
  }
}

function toRows(section: TextKey, entries: Entry[], describe = describeWork): Row[] {
  return entries.map(entry => ({
    section: t(section),
    name: entry.name,
    photo: 'photo_profile' in entry ? entry.photo_profile : entry.photo,
    ...describe(entry),
  }));
}

function describeWork({ phone, groups, activities, work_details }: Entry): Partial<Row> {
  return {
    subtitle: phone || groups?.[0]?.name,
    description: activities?.[0]?.activitie || work_details?.work_activities,
    extra: work_details?.work_schedule,
  };
}
