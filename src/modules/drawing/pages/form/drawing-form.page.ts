/*
 * Holds one form for a new draw and for an existing one, told apart by the drawing input. The
 * chosen group decides whether divisions, units or neither are to be picked; participants works
 * out from the form and the loaded options which it is and what to show, and choose() takes that
 * result to open the picker. The names divisions and units are keys of both the loaders and the
 * form controls, so they must stay the same in both.
 */
import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { map } from 'rxjs';
import { toDate, unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { dependOnChoice } from '@/components/fields/dependent-fields';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { Drawing, ParticipantsGroup } from '@/modules/drawing/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { DivisionProvider, UnitProvider } from '@/providers/structure.provider';

/** Announces a prize draw, or changes the one that it is opened with and hands it back. */
@Component({
  selector: 'drawing-form-page',
  imports: [Fields, Header, IonContent, ItemButton, ItemDate, ItemGroup, ReactiveFormsModule, SendButton, TextPipe],
  templateUrl: './drawing-form.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DrawingFormPage implements OnInit {
  /** As the platform has it now: the form saves it whole. */
  readonly drawing = input<Drawing>();
  readonly nav = inject<Nav<Drawing>>(Nav);

  /**
   * Runs from this year to two years on: in 2025 that is 2025 to 2027.
   */
  protected readonly years = { first: `${dayjs().year()}`, last: `${dayjs().year() + 2}` };
  protected readonly form = inject(NonNullableFormBuilder).group({
    title: ['', Validators.required],
    participants_group: ['' as ParticipantsGroup | '', Validators.required],
    draw_in: ['', Validators.required],
    draw_in_hour: ['', Validators.required],
    divisions: '' as number[] | '',
    units: '' as number[] | '',
  });

  protected readonly title: Field<typeof this.form.value>[] = [
    { name: 'title', label: t('modules.drawing.form.fields.title') },
  ];
  protected readonly group: Field<typeof this.form.value>[] = [
    {
      name: 'participants_group',
      label: t('modules.drawing.form.fields.participants_group'),
      options: (['all', 'division', 'unit'] as const).map(code => ({
        code,
        label: t(`modules.drawing.form.groups.${code}`),
      })),
    },
  ];

  /**
   * Has to stand above divisions and units, because both read this.session.idPortal while the
   * fields are being initialised.
   */
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly divisionProvider = inject(DivisionProvider);
  private readonly unitProvider = inject(UnitProvider);
  /**
   * The codes are made numbers because participants matches them with includes(), which compares
   * strictly: the text '3' would not be found in [3].
   */
  private readonly divisions = load(
    id_portal =>
      this.divisionProvider
        .findAll(id_portal, { with_administrative: true })
        .pipe(map(rows => rows?.map(({ id_division, name: label }) => ({ code: Number(id_division), label })))),
    this.session.idPortal,
  );
  private readonly units = load(
    id_portal =>
      this.unitProvider
        .getAllByPortal(id_portal)
        .pipe(map(rows => rows?.map(unit => ({ code: Number(unit.id_unit), label: unitLabel(unit) })))),
    this.session.idPortal,
  );

  /**
   * Makes the form a signal that participants can depend on. Raw values keep disabled controls in,
   * and the initial value is needed because valueChanges emits nothing until something changes.
   */
  private readonly value = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });
  /** Who is to be chosen for the group, and who is so far. */
  protected readonly participants = computed(() => {
    const value = this.value();
    // No group and the group "all" both end without a name, so there is nobody to pick.
    const name = value.participants_group && fieldOf[value.participants_group];
    if (!name) return undefined;
    const chosen = value[name] || [];
    const names = (this[name].value() ?? []).filter(({ code }) => chosen.includes(code)).map(({ label }) => label);
    // The text falls back to a count: with [3, 7] chosen and no option matched yet it is '2', and
    // with nothing chosen it is empty.
    return {
      name,
      chosen,
      label: t(`modules.drawing.form.fields.${name}`),
      text: names.length ? names : `${chosen.length || ''}`,
    };
  });

  constructor() {
    const { participants_group, divisions, units } = this.form.controls;
    dependOnChoice(participants_group, { division: divisions, unit: units });
  }

  ngOnInit(): void {
    const drawing = this.drawing();
    if (!drawing) return;
    const { title, participants_group, divisions, units } = drawing;
    // One moment fills two controls: half past two on 10 June 2025 gives 2025-06-10T14:30 and
    // 14:30:00. If toDate gives nothing, both are left empty.
    const draw_in = toDate(drawing.draw_in);
    // The group is set on its own first. The dependency from the constructor is already in force,
    // so the divisions and units have to come after whatever it does when the group changes.
    this.form.patchValue({ participants_group: participants_group?.code ?? '' });
    this.form.patchValue({
      title,
      draw_in: draw_in?.format('YYYY-MM-DDTHH:mm') ?? '',
      draw_in_hour: draw_in?.format('HH:mm:ss') ?? '',
      divisions: divisions ? divisions.map(Number) : '',
      units: units ? units.map(Number) : '',
    });
  }

  protected async choose({ name, label: title, chosen }: NonNullable<ReturnType<typeof this.participants>>) {
    // Waits for the options, so that the picker does not open before they have come; after an
    // error it does not open at all.
    const options = (await this[name].need()) ?? [];
    if (this[name].error()) return;
    const ids = await this.nav.modal('drawing-participants', { title, options, chosen }).closed;
    if (!ids) return;
    const control = this.form.controls[name];
    // An empty selection is stored as an empty text, the form's sign for nothing chosen. A
    // dismissed picker has already returned above.
    control.setValue(ids.length ? ids : '');
    control.markAsDirty();
  }

  protected save(): Promise<boolean> {
    const drawing = this.drawing();
    const id_portal = this.session.idPortal()!;
    // A new draw is finished without handing back a record, whereas an edited one goes back with
    // the changes merged in.
    if (!drawing)
      return this.pageProvider.create(path`drawing?id_portal=${id_portal}`, this.form, () =>
        this.pageProvider.modalSuccess(this.nav, t('modules.drawing.form.save.message_success')),
      );
    return this.pageProvider.update(path`drawing/${drawing.uuid}?id_portal=${id_portal}`, this.form, () =>
      this.pageProvider.modalSuccess(this.nav, t('modules.drawing.form.save.edit_success'), this.change(drawing)),
    );
  }

  private change(drawing: Drawing): Drawing {
    const { participants_group, draw_in, draw_in_hour, ...fields } = this.form.getRawValue();
    const code = participants_group as ParticipantsGroup;
    // Only the day is taken from draw_in, and the time comes from draw_in_hour: 2025-06-10T14:30
    // with 16:00:00 gives 2025-06-10T16:00:00.
    return {
      ...drawing,
      ...fields,
      participants_group: { code, label: t(`modules.drawing.form.groups.${code}`) },
      draw_in: `${draw_in.slice(0, 10)}T${draw_in_hour}`,
    };
  }
}

/** The field that says who of the group takes part. */
const fieldOf = { all: undefined, division: 'divisions', unit: 'units' } as const;
