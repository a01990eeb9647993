/*
 * Shows, for one message, either the people who have opened it or a report on the e-mails about
 * it. The `tab` signal drives both the template and the two loaders: each loader gets the message
 * id only while its own tab is open, and undefined otherwise. The report then feeds `summary` and
 * `emails`, which turn it into a line of totals and two lists. The row settings build on
 * `personRow`, so people look alike in each list.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { Segment } from '@/components/segment/segment.component';
import { MessageProvider } from '@/modules/message/message.provider';
import type { EmailsSendEntry, EmailsSendReport, MessageViewer } from '@/modules/message/records';
import { personRow } from './person-row';

/** Who has opened a message, and what has become of the e-mails about it. */
@Component({
  selector: 'message-readers',
  imports: [List, Pending, Section, Segment, TextPipe],
  template: `
    <q-segment secondary [parts]="tabs" [(value)]="tab" />
    @let none = 'modules.billing.index.empty' | t;
    @if (tab() === 'viewers') {
      @if (viewers.value(); as rows) {
        <q-list [data]="rows" [config]="viewerConfig" />
      } @else {
        <q-pending [of]="viewers" [empty]="none" />
      }
    } @else if (report.value(); as report) {
      <p>{{ summary() }}</p>
      @for (group of emails(); track group.icon) {
        <q-section [icon]="group.icon" [title]="group.title">
          @if (group.rows?.length) {
            <q-list [data]="group.rows" [config]="group.config" />
          } @else {
            <p>{{ none }}</p>
          }
        </q-section>
      }
    } @else {
      <q-pending [of]="report" [empty]="none" />
    }
  `,
  styles: `
    p {
      margin: 16px 16px 0;
      color: var(--ink-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageReaders {
  readonly id_message = input.required<number>();

  protected readonly tabs = [
    { value: 'viewers' as const, label: t('modules.message.actions.action.information') },
    { value: 'emails' as const, label: t('modules.message.actions.segment.emails_send') },
  ];
  protected readonly tab = signal<'viewers' | 'emails'>('viewers');
  /**
   * The id is read inside a function because a required input throws when it is read before the
   * parent has bound it. Reading `tab` there as well makes a change of tab a change of source.
   */
  protected readonly viewers = load(
    id => this.messageProvider.getViewers(id),
    () => (this.tab() === 'viewers' ? this.id_message() : undefined),
  );
  protected readonly report = load(
    id => this.messageProvider.getEmailsSended(id),
    () => (this.tab() === 'emails' ? this.id_message() : undefined),
  );

  protected readonly summary = computed(() => summarize(this.report.value()));
  /**
   * The icon of a group is also its `track` key in the template, so the two icons have to stay
   * different.
   */
  protected readonly emails = computed(() => {
    // Without a report the empty object keeps the destructuring from failing, and both groups get
    // undefined as rows.
    const { viewed, not_viewed } = this.report.value() ?? {};
    return [
      {
        icon: 'mail-open',
        title: t('modules.message.actions.titles.emails_viewed'),
        rows: viewed,
        config: emailConfig({ avatar: 'photo' }),
      },
      {
        icon: 'mail',
        title: t('modules.message.actions.titles.emails_not_viewed'),
        rows: not_viewed,
        config: emailConfig({ avatar: undefined, iconLeft: 'mail' }),
      },
    ];
  });
  protected readonly viewerConfig: ListConfig<MessageViewer> = { item: { ...personRow, subtitle: 'opened_in' } };

  private readonly messageProvider = inject(MessageProvider);
}

/**
 * `look` is spread last so that it wins over `personRow`. That is why the second group passes
 * `avatar: undefined` explicitly: left out, the 'photo' from `personRow` would stay.
 */
const emailConfig = (look: ListConfig<EmailsSendEntry>['item']): ListConfig<EmailsSendEntry> => ({
  item: {
    ...personRow,
    title: ({ name, email }) => joinTexts([name, email]),
    // The `&&` binds more loosely than the `+`, so the whole text hangs on `sended_in`; without it
    // there is no subtitle. With 10:00 and 10:05 the result is the first label, "10:00 | ", the
    // second label and "10:05". No space is added between a label and its time.
    subtitle: ({ sended_in, opened_in }) =>
      sended_in &&
      t('modules.message.actions.action.email_sended_in') +
        sended_in +
        (opened_in ? ` | ${t('modules.message.actions.action.email_opened_in')}${opened_in}` : ''),
    ...look,
  },
});

/**
 * The default covers a report that is still undefined, which then reads like one with nothing
 * sent. With 10 sent, 4 viewed and a percentage of 40 the line is "10 … / 4 … (40%)". The
 * percentage comes from the report and is not worked out here.
 */
function summarize({ total_send, total_viewed, percentage }: Partial<EmailsSendReport> = {}) {
  if (!total_send) return t('modules.message.actions.action.none_email_send');
  const viewed = total_viewed
    ? `${total_viewed} ${t('modules.message.actions.action.email_total_viewed')}`
    : t('modules.message.actions.action.none_email_viewed');
  return `${total_send} ${t('modules.message.actions.action.email_total_send')} / ${viewed} (${percentage ?? 0}%)`;
}
