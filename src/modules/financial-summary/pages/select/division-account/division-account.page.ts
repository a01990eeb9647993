import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { PageProvider } from '@/providers/page.provider';
import type { Division } from '@/providers/structure.provider';

/** The first row has no id: it stands for all the others. */
interface Row {
  id?: string;
  name: string;
}

/** Chooses for which divisions the figures are. Hands back their ids: "3,7". */
@Component({
  selector: 'division-account-page',
  imports: [Header, IonButton, IonContent, IonFooter, IonIcon, List, TextPipe],
  template: `
    <q-header [title]="'modules.financial-summary.pages.division-account.title' | t" [result]="divisionsSelected()" />
    <ion-content>
      <q-list [data]="rows()" [config]="config" (itemsAction)="toggle($event.row)" />
    </ion-content>
    <ion-footer class="action">
      <ion-button expand="block" color="secondary" (click)="submit()">
        <ion-icon slot="start" name="checkmark" aria-hidden="true" />
        {{ 'common.confirm' | t }}
      </ion-button>
    </ion-footer>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DivisionAccountPage {
  readonly divisionsSelected = input<string>();
  readonly divisions = input.required<Division[]>();

  protected readonly rows = computed((): Row[] => [
    { name: t('modules.financial-summary.pages.division-account.select_all') },
    ...this.divisions().map(({ id_division, name }) => ({ id: String(id_division), name })),
  ]);
  protected readonly config: ListConfig<Row> = {
    item: { title: 'name', ticked: ({ id }) => (id ? this.chosen().includes(id) : this.selectAll()), textWrap: true },
  };

  private readonly ids = computed(() => this.divisions().map(({ id_division }) => String(id_division)));
  private readonly before = computed(() => (this.divisionsSelected() ?? '').split(','));
  private readonly hadAll = computed(() => this.before().length === this.ids().length);
  private readonly selectAll = linkedSignal(() => this.hadAll());
  private readonly chosen = linkedSignal(() => (this.hadAll() ? this.ids() : this.before()));

  readonly nav = inject<Nav<string>>(Nav);
  private readonly pageProvider = inject(PageProvider);

  protected toggle({ id }: Row) {
    if (id) {
      this.chosen.update(ids => (ids.includes(id) ? ids.filter(other => other !== id) : [...ids, id]));
    } else {
      this.selectAll.update(all => !all);
      this.chosen.set(this.selectAll() ? this.ids() : []);
    }
  }

  protected submit() {
    const chosen = this.ids().filter(id => this.chosen().includes(id));
    if (chosen.length) return this.nav.close(chosen.join());
    return this.pageProvider.showAlert(
      t('modules.financial-summary.pages.division-account.field.type'),
      t('modules.financial-summary.pages.division-account.field.alert'),
      t('common.ok'),
    );
  }
}
