import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { forkJoin, map, of, switchMap } from 'rxjs';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { EnterLeavesDirective } from '@/components/enter-leaves/enter-leaves.directive';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { List, type ListConfig, type ListTap } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { ApplicationProvider } from '@/providers/application.provider';
import type { InputRequestEvent } from '@/providers/input-request.provider';
import { PageProvider } from '@/providers/page.provider';
import { AccessControlIntegrationProvider } from './access-control-integration.provider';
import type { AccessProfile, ProfileEntry, TimeSchedule } from './records';

/**
 * A whole page, also for a tab, on which an access profile is changed. It works on a copy and stores nothing: whoever
 * shows it does that with what it gives.
 *
 *     <access-profile-editor opens="zones" [profile]="profile()" (saved)="store($event)" />
 */
@Component({
  selector: 'access-profile-editor',
  imports: [
    Empty,
    EnterLeavesDirective,
    Header,
    IonCheckbox,
    IonContent,
    IonInput,
    ItemGroup,
    List,
    Pending,
    PortalLabel,
    ReactiveFormsModule,
    SendButton,
    TextPipe,
  ],
  templateUrl: './access-profile-editor.component.html',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccessProfileEditor {
  /** Without one the page says that there is none. */
  readonly profile = input.required<AccessProfile | null | undefined>();
  /** What the profiles of the portal's system are made of. */
  readonly opens = input.required<'zones' | 'devices'>();
  readonly saved = output<AccessProfile>();

  protected readonly form = inject(NonNullableFormBuilder).group({ name: ['', Validators.required] });
  protected readonly help = computed(() => t(`modules.access-control-integration.profiles.add.help.${this.opens()}`));

  /** All that the portal's system can open, and when. */
  protected readonly system = load(
    opens =>
      this.applications.findInstalled('access_control').pipe(
        switchMap(({ install }) => {
          const list = <T>(event: InputRequestEvent) =>
            this.integration.run<T[] | null>(install, event).pipe(map(rows => rows ?? []));
          return opens === 'zones'
            ? forkJoin({
                entries: list<ProfileEntry>('access_control_zone_all'),
                schedules: list<TimeSchedule>('access_control_zone_time_schedule_all'),
              })
            : forkJoin({ entries: list<ProfileEntry>('access_control_device_all'), schedules: of<TimeSchedule[]>([]) });
        }),
      ),
    this.opens,
  );
  private readonly schedules = computed(() => this.system.value()?.schedules ?? []);

  /** Those of the profile, as the user has changed them, and then what else there is in the system. */
  protected readonly entries = linkedSignal<{ profile?: AccessProfile | null; all: ProfileEntry[] }, ProfileEntry[]>({
    source: () => ({ profile: this.profile(), all: this.system.value()?.entries ?? [] }),
    computation: ({ profile, all }, last) => {
      const own = (last?.source.profile === profile ? last?.value : profile?.[this.opens()]) ?? [];
      const ids = new Set(own.map(idOf));
      const others = all.filter(entry => !ids.has(idOf(entry)));
      // Whatever is ticked then has a schedule.
      const [first] = this.schedules();
      return [...own, ...others].map(entry =>
        first && !entry.selected ? { ...entry, time_schedule: entry.time_schedule ?? first } : entry,
      );
    },
  });

  protected readonly list: ListConfig<ProfileEntry> = {
    item: {
      ticked: ({ selected }) => !!selected,
      title: nameOf,
      subtitle: ({ selected, time_schedule }) =>
        selected
          ? joinTexts([t('modules.access-control-integration.profiles.add.with_access'), time_schedule?.name])
          : t('modules.access-control-integration.profiles.add.without_access'),
      subtitleClass: ({ selected }) => (selected ? '' : 'danger'),
      iconRight: ({ selected }) => selected && this.schedules().length && 'time',
      iconRightLabel: t('modules.access-control-integration.profiles.add.schedule'),
      textWrap: true,
    },
  };

  private readonly applications = inject(ApplicationProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly pageProvider = inject(PageProvider);

  constructor() {
    effect(() => this.form.reset({ name: this.profile()?.name ?? '' }));
  }

  protected selectAll(selected: boolean): void {
    this.change(() => ({ selected }));
  }

  protected tap({ row, icon }: ListTap<ProfileEntry>): unknown {
    const change = (changes: ProfileEntry) => this.change(entry => (entry === row ? changes : {}));
    if (!icon) return change({ selected: !row.selected });
    const schedules = this.schedules().map(time_schedule => ({
      text: time_schedule.name,
      icon: isSameId(time_schedule.id_schedule, row.time_schedule?.id_schedule) ? 'checkmark' : 'time',
      run: () => change({ time_schedule }),
    }));
    return this.pageProvider.showActions(nameOf(row), schedules);
  }

  protected save(): void {
    if (this.form.invalid) return;
    this.saved.emit({ ...this.profile()!, ...this.form.getRawValue(), [this.opens()]: this.entries() });
  }

  private change(changesOf: (entry: ProfileEntry) => ProfileEntry) {
    this.entries.update(entries => entries.map(entry => ({ ...entry, ...changesOf(entry) })));
    // A tap beside the page must not take it away.
    this.form.markAsDirty();
  }
}

/** Some lists write their numbers as texts. A door may name its zone too, which others share. */
const idOf = ({ id_device, id_zone }: ProfileEntry) => String(id_device ?? id_zone);

const nameOf = (entry: ProfileEntry) => entry.name_device || entry.name || idOf(entry);
