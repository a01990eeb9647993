import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Portal, ResponsibleUnit } from '@/app/records';
import { searchIn } from '@/app/search';
import { TextPipe } from '@/app/texts';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { SearchPage } from '@/components/search-page/search-page.component';
import { MessageRecipients } from '@/modules/message/recipients';
import { ApiProvider, path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type Division, MessageDivision, type Resident, residentConfig } from './message-division.component';

/**
 * Chooses residents and whole divisions as the recipients of a message. Every tick changes the recipients at once.
 *
 * With `only_from_responsible` it offers those who are responsible for the units that the user knows of, and only their
 * ids are written, into the very list that `to` has as its `users`.
 */
@Component({
  selector: 'message-residents-page',
  imports: [InfiniteScroll, List, MessageDivision, SearchPage, TextPipe],
  templateUrl: './message-residents.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageResidentsPage {
  readonly portal = input.required<Pick<Portal, 'id_portal'>>();
  readonly to = input<Partial<MessageRecipients>>(new MessageRecipients());
  readonly without_division = input(false);
  readonly only_from_responsible = input(false);
  readonly nav = inject(Nav<Partial<MessageRecipients>>);

  protected readonly search = signal('');
  protected readonly divisions = load(
    id_portal => this.api.get<Division[] | null>(path`portal/${id_portal}/division`),
    () => (this.only_from_responsible() ? undefined : this.portal().id_portal),
  );
  protected readonly recipients = computed(() => MessageRecipients.of(this.to()));

  /** Whom a search has found, whatever their division. */
  protected readonly residents = signal<Resident[]>([]);
  protected readonly params = computed(() => ({ id_portal: this.portal().id_portal, name: this.search() }));
  protected readonly config = residentConfig(
    ({ id_user }) => this.recipients().has('users', id_user),
    ({ units }) => units?.map(({ name, division }) => joinTexts([name, division])).join(', '),
  );

  protected readonly responsibles = computed(() => {
    const units = this.session.portal()?.units_with_user_responsible ?? [];
    return searchIn(units, this.search(), ({ name }) => name).filter(({ id_division }) => id_division);
  });
  private readonly ids = linkedSignal(() => [...(this.to().users ?? [])]);
  protected readonly responsibleConfig: ListConfig<ResponsibleUnit> = {
    dividedBy: 'id_division',
    dividedByLabel: 'division',
    item: {
      title: 'name',
      subtitle: 'unit',
      avatar: 'photo',
      ticked: ({ id_user }) => this.ids().includes(id_user!),
      textWrap: true,
    },
  };

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);

  protected toggle(resident: Resident) {
    this.recipients().toggle('users', resident.id_user, resident);
  }

  protected toggleId(id: number) {
    const users = this.to().users!;
    const index = users.indexOf(id);
    if (index < 0) users.push(id);
    else users.splice(index, 1);
    this.ids.set([...users]);
  }
}
