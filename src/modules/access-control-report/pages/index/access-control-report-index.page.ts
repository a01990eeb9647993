/*
 * Collects the filter for an access report and opens the result in a modal. The form holds the
 * choice; a signal follows its users control, and the people, their names and their unit ids are
 * derived from that signal. Choosing people goes through another modal, which writes back into the
 * form, so the form stays the one source for the search.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import { doorName } from '@/modules/access-key/records';
import {
  AccessReportFilter,
  type Choice,
  periodControls,
  toId,
  toOptions,
} from '@/modules/access-report/access-report-filter.component';
import { SessionProvider } from '@/providers/session.provider';

/** Asks which accesses the platform is to report: when, whose and at which doors. */
@Component({
  selector: 'access-control-report-index-page',
  imports: [AccessReportFilter, ItemButton, ItemGroup, ReactiveFormsModule, TextPipe],
  template: `
    <access-report-filter [form]="form" [choices]="choices()" [of]="doors" (asked)="search()">
      <q-item-group name="users" [formGroup]="form">
        <q-item-button
          icon="people-outline"
          [label]="'modules.access_control_report_access.index.users' | t"
          [text]="names()"
          (click)="choosePeople()"
        />
      </q-item-group>
    </access-report-filter>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessControlReportIndexPage {
  private readonly accessKeyProvider = inject(AccessKeyProvider);
  private readonly nav = inject(Nav);
  /**
   * Has to stand before form and doors, whose initial values read it while the page is
   * constructed.
   */
  private readonly portal = inject(SessionProvider).portal()!;

  /**
   * A manager may leave the people empty. For others Validators.required rejects the empty array,
   * so at least one person has to be chosen.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    type: 'access',
    users: [[] as number[], this.portal.is_manager ? [] : Validators.required],
    ...periodControls(),
    devices: null as (number | string)[] | null,
    situations: [[] as number[]],
  });
  protected readonly doors = load(() => this.accessKeyProvider.getDevices(this.portal.id_portal));
  protected readonly choices = computed((): Choice[] => [
    {
      name: 'devices',
      label: t('modules.access_control_report_access.index.access'),
      options: toOptions(this.doors, door => ({ code: toId(door.id_device), label: doorName(door) })),
    },
  ]);

  /**
   * valueChanges does not emit the value a control starts with, so the empty list is given here as
   * well.
   */
  private readonly users = toSignal(this.form.controls.users.valueChanges, { initialValue: [] });
  /** The chosen people, once for each of their units. */
  private readonly people = computed(() =>
    (this.portal.units_with_user_responsible ?? []).filter(({ id_user }) => this.users().includes(id_user!)),
  );
  /**
   * Somebody with two units appears twice in people; the map keeps one name by id_user, so the
   * button shows it once.
   */
  protected readonly names = computed(() => [
    ...new Map(this.people().map(({ id_user, name }) => [id_user, name])).values(),
  ]);

  protected async choosePeople(): Promise<void> {
    const { users } = this.form.controls;
    const { portal } = this;
    // The ids are copied, so the modal cannot alter the control's own array.
    const options = { portal, to: { users: [...users.value] }, without_division: true, only_from_responsible: true };
    const chosen = await this.nav.modal('message-residents', options).closed;
    // Closed without a choice: the people chosen before stay.
    if (!chosen) return;
    users.setValue(chosen.users ?? []);
    // Setting a value from code does not mark a control as dirty, as input by the user would.
    users.markAsDirty();
  }

  protected search(): void {
    // People are sent by id and, separately, by their units. A person with two units gives one id
    // in id_users and two in id_user_units.
    this.nav.modal('access-control-report-view', {
      portal: this.portal,
      id_users: this.users(),
      id_user_units: [...new Set(this.people().map(({ id_user_unit }) => id_user_unit!))],
      filter: this.form.getRawValue(),
    });
  }
}
