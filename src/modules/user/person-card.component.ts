import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { formatDate, joinTexts, toDate, unitLabel } from '@/app/format';
import type { Loaded } from '@/app/load';
import { TextPipe, findText, t } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { List, type ListConfig, type ListItemConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { SessionProvider } from '@/providers/session.provider';
import type { UserInfo } from './records';

/**
 * A person to read about: who it is at once, and all that there is to tell as soon as it has come. A section of the page's
 * own goes inside, above the others.
 *
 *     <person-card [person]="row()" [details]="person" />
 */
@Component({
  selector: 'person-card',
  imports: [Avatar, List, Pending, Section, TextPipe],
  template: `
    <div class="person">
      <q-avatar [name]="person().name" [photo]="person().photo || details().value()?.photo" />
      <h1>{{ person().name }}</h1>
      {{ (details().value() ?? person()).occupation }}
    </div>
    @if (details().value()) {
      <ng-content />
      @for (section of sections(); track section.title) {
        <q-section [icon]="section.icon" [title]="section.title">
          <q-list [data]="section.rows" [config]="section.config" />
          @if (!section.rows?.length) {
            <p>{{ 'common.empty' | t }}</p>
          }
        </q-section>
      }
    } @else {
      <q-pending [of]="details()" />
    }
  `,
  styleUrl: './person-card.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonCard {
  readonly person = input.required<UserInfo>();
  readonly details = input.required<Loaded<UserInfo>>();
  /** Says also of who has no unit, vehicle or pet that there is none. */
  readonly tellsNone = input(false, { transform: booleanAttribute });

  protected readonly sections = computed(() => {
    const person = this.details().value();
    return person ? getSections(person, this.session.unitWord(), this.tellsNone()) : [];
  });

  private readonly session = inject(SessionProvider);
}

/** What there is to tell of a person, in parts. */
function getSections(person: UserInfo, unit: string, tellsNone: boolean) {
  const { email, additional_emails, phones, units, vehicles, pets, visitorsActive } = person;
  const emails = (additional_emails ?? [])
    .filter(({ email }) => email)
    .map(({ email }) => ({ text: `${email} (${t('modules.user-unit.view.additional')})` }));
  const preferential = emails.length ? ` (${t('modules.user-unit.view.preferential')})` : '';
  if (email) emails.unshift({ text: email + preferential });
  const documents = [
    { name: t('modules.user-unit.view.cpf'), number: person.documents?.cpf || person.cpf },
    { name: t('modules.user-unit.view.id'), number: person.documents?.rg || person.rg },
  ];
  const visitors = (type: string) => visitorsActive?.filter(({ visitant_type }) => visitant_type === type);

  return [
    section('mail', t('modules.user-unit.view.email'), emails, { title: 'text' }),
    section('call', t('modules.user-unit.view.phones'), phones, {
      title: 'number',
      description: ({ type }) => findText(`modules.user.person-form.person_data.phones.type_option.${type}`),
    }),
    section(
      'person-circle',
      t('modules.user-unit.view.documents'),
      documents.filter(({ number }) => number),
      { title: ({ name, number }) => `${name} ${number}` },
    ),
    section(
      'home',
      unit,
      units,
      {
        title: home => {
          const since = formatDate(home.activation_start);
          return joinTexts([unitLabel(home), since && `(${since})`], ' ');
        },
        subtitle: 'profile',
        description: ({ parking_spot }) => parking_spot && `${t('modules.user.view.parking_spot')} ${parking_spot}`,
      },
      { tellsNone, rows: units?.filter(({ activation_end }) => !toDate(activation_end)?.isBefore()) },
    ),
    section(
      'car',
      t('modules.user-unit.view.vehicles'),
      vehicles,
      {
        iconLeft: 'car',
        title: ({ model, brand }) => joinTexts([brand?.brand, model], ' '),
        description: ({ license_plate, color }) => joinTexts([license_plate, color?.label]),
      },
      { tellsNone },
    ),
    section(
      'paw',
      t('modules.user-unit.view.pets'),
      pets,
      {
        avatar: 'photo',
        iconLeft: ({ photo }) => (photo ? '' : 'paw'),
        title: ({ type, name }) => joinTexts([type?.type, name]),
        description: 'characteristics',
      },
      { tellsNone },
    ),
    section('people', t('modules.user-unit.view.visitors'), visitors('Visitant'), {
      iconLeft: 'person',
      title: 'visitor',
    }),
    section('person', t('modules.user-unit.view.service_provider'), visitors('ServiceProvider'), {
      iconLeft: 'people',
      title: 'visitor',
    }),
  ].filter(({ isShown }) => isShown);
}

function section<T extends object>(
  icon: string,
  title: string,
  records: T[] | null | undefined,
  item: ListItemConfig<T>,
  { rows = records, tellsNone = false } = {},
) {
  const config = { item: { ...item, textWrap: true } } as ListConfig<object>;
  return { icon, title, config, rows, isShown: tellsNone || !!records?.length };
}
