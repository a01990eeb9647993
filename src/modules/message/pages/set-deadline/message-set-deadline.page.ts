import { ChangeDetectionStrategy, Component, type OnInit, inject, input } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import dayjs from 'dayjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { DatetimeLabels } from '@/components/item-date/datetime-labels.directive';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { PageProvider } from '@/providers/page.provider';

/** Asks until when the matter of a message has to be settled. Hands back that moment, with the phone's offset. */
@Component({
  selector: 'message-set-deadline-page',
  imports: [
    DatetimeLabels,
    Header,
    IonContent,
    IonDatetime,
    ItemDate,
    ItemGroup,
    ReactiveFormsModule,
    SendButton,
    TextPipe,
  ],
  template: `
    <q-header [title]="'modules.message.actions.action.set_deadline' | t" />
    <ion-content class="ion-padding">
      <form [formGroup]="form" (ngSubmit)="save()">
        <q-item-group name="day">
          <ion-datetime
            formControlName="day"
            presentation="date"
            locale="pt-BR"
            size="cover"
            [firstDayOfWeek]="1"
            [min]="today"
            [max]="lastDay"
          />
        </q-item-group>
        <q-item-group name="hour">
          <q-item-date formControlName="hour" format="HH:mm" [label]="'common.time.hour' | t" />
        </q-item-group>
        <q-send-button
          [labelOriginal]="'modules.message.actions.action.confirm_deadline' | t"
          [disabled]="form.invalid"
        />
      </form>
    </ion-content>
  `,
  styles: 'ion-datetime { --background: var(--surface) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageSetDeadlinePage implements OnInit {
  /** The moment that it begins with, as the page hands it back. */
  readonly deadline = input<string>();
  readonly nav = inject<Nav<string>>(Nav);

  protected readonly today = dayjs().format('YYYY-MM-DD');
  protected readonly lastDay = dayjs().add(10, 'year').endOf('year').format('YYYY-MM-DD');
  protected readonly form = inject(NonNullableFormBuilder).group({
    day: ['', Validators.required],
    hour: [dayjs().format('HH:mm'), Validators.required],
  });
  private readonly pageProvider = inject(PageProvider);

  ngOnInit(): void {
    const deadline = this.deadline();
    if (deadline) this.form.setValue({ day: deadline.slice(0, 10), hour: deadline.slice(11, 16) });
  }

  protected save() {
    if (this.form.invalid) return undefined;
    const { day, hour } = this.form.getRawValue();
    const deadline = dayjs(`${day.slice(0, 10)}T${hour}`);
    if (deadline.isAfter(dayjs())) return this.nav.close(deadline.format());
    return this.pageProvider.showAlert(
      t('modules.message.messages.deadline.can_not_set_this_deadline_because_it_is_less_than_the_current_date'),
    );
  }
}
