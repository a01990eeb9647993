import { ChangeDetectionStrategy, Component, computed, input, output, signal } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig, type ListTap } from '@/components/list/list.component';
import type { MessageRecipients } from '@/modules/message/recipients';
import type { Division } from '@/providers/structure.provider';

/** Somebody who lives in the portal, with all the units that are theirs. */
export interface Resident {
  id_user: number;
  name: string;
  photo?: string;
  email?: string;
  units?: { id_division: number; division: string; name: string }[];
}

/** A division of the portal. It is chosen as a whole, or opened to choose among its residents. */
@Component({
  selector: 'message-division',
  imports: [InfiniteScroll, IonCard, List, TextPipe],
  template: `
    <ion-card>
      <q-list [data]="[division()]" [config]="heading()" (itemsAction)="tap($event)" />
      @if (isOpen()) {
        <q-infinite-scroll
          api="users/active"
          [params]="params()"
          [(rows)]="residents"
          [empty]="'modules.message.select-residents.empty' | t"
          [showEndOfTheListing]="false"
        >
          <q-list [data]="residents()" [config]="config" (itemsAction)="toggled.emit($event.row)" />
        </q-infinite-scroll>
      }
    </ion-card>
  `,
  styles: `
    q-infinite-scroll {
      border-top: 1px solid var(--line);
    }
    q-list {
      margin: 0;
      border: 0;
      border-radius: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageDivision {
  readonly division = input.required<Division>();
  readonly id_portal = input.required<number>();
  readonly to = input.required<MessageRecipients>();
  /** Whether it can be chosen as a whole. */
  readonly selectable = input(true);
  /** Whether a resident gets the message. */
  readonly isTicked = input.required<(resident: Resident) => boolean>();
  readonly toggled = output<Resident>();

  protected readonly isOpen = signal(false);
  protected readonly residents = signal<Resident[]>([]);
  protected readonly params = computed(() => ({
    id_portal: this.id_portal(),
    id_division: this.division().id_division,
  }));

  protected readonly heading = computed((): ListConfig<Division> => ({
    item: {
      title: 'name',
      ticked: this.selectable() ? ({ id_division }) => this.to().has('portal_groups', id_division) : undefined,
      iconRight: () => (this.isOpen() ? 'arrow-dropup' : 'arrow-dropdown'),
      iconRightLabel: this.selectable() ? t('modules.message.index.nomenclature.users') : undefined,
      textWrap: true,
    },
  }));
  protected readonly config = residentConfig(
    resident => this.isTicked()(resident),
    ({ units }) =>
      units
        ?.filter(({ id_division }) => isSameId(id_division, this.division().id_division))
        .map(({ name }) => name)
        .join(', '),
  );

  protected tap({ row, icon }: ListTap<Division>) {
    if (icon || !this.selectable()) return this.isOpen.update(isOpen => !isOpen);
    const to = this.to();
    to.toggle('portal_groups', row.id_division, row);
    // The division stands for its residents.
    for (const { id_user } of this.residents()) to.remove('users', id_user);
    if (to.has('portal_groups', row.id_division)) this.isOpen.set(false);
  }
}

/** How residents are listed, with the place where they live. */
export const residentConfig = (
  ticked: (resident: Resident) => boolean,
  placeOf: (resident: Resident) => string | undefined,
): ListConfig<Resident> => ({
  item: { title: 'name', subtitle: 'email', description: placeOf, avatar: 'photo', ticked, textWrap: true },
});
