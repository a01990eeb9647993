import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { byName } from '@/app/search';
import { TextPipe, t } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import { Section } from '@/components/section/section.component';

/** A person of an external system or, opened as `select-user-unit-1`, any other record there: it has a name at least. */
export interface VendorUser {
  name?: string | null;
  email?: string;
  photo?: string;
  division_name?: string;
  unit_name?: string;
  documents?: { cpf?: string | number; rg?: string | number } | null;
  units?: { name: string }[] | null;
}

/** Chooses the record of an external system that belongs to one of the platform, or "new" when there is none yet. */
@Component({
  selector: 'select-user',
  imports: [IonIcon, IonItem, IonLabel, IonList, IonToggle, List, SearchPage, Section, TextPipe],
  template: `
    <q-search-page
      [title]="title() ?? ('modules.select-user.view.title' | t)"
      [(search)]="search"
      [found]="!search() || !!shown().length"
    >
      @if (ofPeople || confirmNew()) {
        <ion-list lines="none">
          @if (ofPeople) {
            <ion-item>
              <ion-toggle [checked]="showDetails()" (ionChange)="showDetails.set($event.detail.checked)">
                {{ 'modules.select-user.view.show_details' | t }}
              </ion-toggle>
            </ion-item>
          }
          @if (confirmNew()) {
            <ion-item button (click)="chooseNew()">
              <ion-icon slot="start" color="primary" name="add-circle" aria-hidden="true" />
              <ion-label>{{ newRecord() ?? ('modules.select-user.view.new_record' | t) }}</ion-label>
            </ion-item>
          }
        </ion-list>
      }
      @if (proposals().length && !search()) {
        <q-section icon="bulb" [title]="'modules.select-user.view.proposals' | t">
          <q-list [data]="proposals()" [config]="config" [picker]="true" />
        </q-section>
        <q-section icon="list" [title]="'modules.select-user.view.all' | t">
          <q-list [data]="shown()" [config]="config" [picker]="true" />
        </q-section>
      } @else {
        <q-list [data]="shown()" [config]="config" [picker]="true" />
      }
    </q-search-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class SelectUserPage {
  readonly data = input.required<VendorUser[]>();
  /** Those that probably belong to it stand before all. */
  readonly proposals = input<VendorUser[]>([]);
  /** What the choice of a new record is called. */
  readonly newRecord = input<string>();
  /** Asks whether there is to be a new record: after a no the user goes on choosing. Without it none is offered. */
  readonly confirmNew = input<() => Promise<boolean>>();
  readonly title = input<string>();
  readonly nav = inject<Nav<VendorUser | 'new'>>(Nav);

  protected readonly ofPeople = this.nav.name === 'select-user';
  protected readonly search = signal('');
  protected readonly showDetails = signal(false);

  protected readonly shown = computed(() => {
    const text = this.search().toLowerCase();
    const searched = ({ name, email, documents }: VendorUser) =>
      this.ofPeople ? [name, email, documents?.cpf, documents?.rg] : [name];
    const matches = (field?: string | number | null) => !!field && String(field).toLowerCase().includes(text);
    return this.data()
      .filter(user => !text.trim() || searched(user).some(matches))
      .sort(byName);
  });

  protected readonly config: ListConfig<VendorUser> = {
    item: {
      ...(this.ofPeople && { avatar: 'photo' }),
      title: 'name',
      subtitle: ({ email, division_name, unit_name }) =>
        joinTexts(this.ofPeople ? [email, division_name] : [division_name, unit_name, email]),
      description: user => (this.showDetails() ? describe(user) : ''),
      textWrap: true,
    },
  };

  protected async chooseNew() {
    if (await this.confirmNew()!()) await this.nav.close('new');
  }
}

function describe({ documents, units }: VendorUser) {
  return [
    documents && `\n${t('modules.user-unit.view.documents')}`,
    documents?.cpf && `${t('modules.select-user.view.cpf')} - ${documents.cpf}`,
    documents?.rg && `${t('modules.user-unit.view.id')} - ${documents.rg}`,
    units?.length && `\n${t('modules.select-user.view.units')}`,
    ...(units ?? []).map(({ name }) => name),
  ]
    .filter(Boolean)
    .join('\n');
}
