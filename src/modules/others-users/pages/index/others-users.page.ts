import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { UnitLabelPipe } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Unit, UnitResponsible } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { searchIn } from '@/app/search';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Section } from '@/components/section/section.component';
import { othersTitle } from '@/modules/others-users/title';
import { UserProvider } from '@/modules/user/user.provider';
import { MeProvider } from '@/providers/me.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The people of the signed-in user's units. The user registers them, and ends what the user has registered. */
@Component({
  selector: 'others-users-index-page',
  imports: [Empty, Header, IonButton, IonContent, IonIcon, List, Pending, Refresher, Section, TextPipe, UnitLabelPipe],
  templateUrl: './others-users.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class OthersUsersIndexPage {
  private readonly session = inject(SessionProvider);
  protected readonly title = computed(() => othersTitle(this.session.portal()));
  protected readonly searchTerm = signal('');
  protected readonly units = load(id_portal => this.me.getMyUnits(id_portal), this.session.idPortal);
  /** The units with their people or, of a search, those with people of that name. */
  protected readonly found = computed(() => {
    const units = this.units.value() ?? [];
    const name = this.searchTerm().trim();
    if (!name) return units;
    return units
      .map(unit => ({ ...unit, responsibles: searchIn(unit.responsibles, name, person => person.name) }))
      .filter(unit => unit.responsibles.length);
  });

  protected readonly config: ListConfig<UnitResponsible> = {
    item: { title: 'name', subtitle: 'responsibility', avatar: 'photo', textWrap: true },
  };

  private readonly me = inject(MeProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly userProvider = inject(UserProvider);

  protected async addUser({ id_unit }: Unit) {
    await this.nav.modal('others-users-form', { id_unit }).closed;
    void this.units.refresh();
  }

  protected async showActions(person: UnitResponsible, unit: Unit) {
    await this.pageProvider.showActions(person.name, [
      {
        text: t('modules.user.index.inactivate'),
        icon: 'remove',
        role: 'destructive',
        run: () => this.inactivate(person, unit),
      },
    ]);
  }

  private async inactivate({ id_user_unit, id_user_unit_link }: UnitResponsible, unit: Unit) {
    const no = t('common.pages.logout');
    // Only whom the user has registered.
    if (!isSameId(id_user_unit_link, unit.id_user_unit)) {
      const message = t('modules.others_users.index.inactivate_refused');
      return this.pageProvider.showAlert(message, t('modules.others_users.index.warning'), no);
    }
    const title = t('modules.others_users.index.inactivate_title');
    const message = t('modules.others_users.index.inactivate_question');
    if (!(await this.pageProvider.confirm({ title, message, yes: t('common.continue'), no, danger: true }))) return;
    const accepted = await this.userProvider.inactiveUser(id_user_unit, () => {
      const others = (people?: UnitResponsible[] | null) => people?.filter(one => one.id_user_unit !== id_user_unit);
      void this.units.refresh(units => units?.map(one => ({ ...one, responsibles: others(one.responsibles) })));
      return this.pageProvider.showToast(t('modules.others_users.index.inactivated'));
    });
    // The platform may have done it although its answer got lost.
    if (!accepted) await this.units.refresh();
  }
}
