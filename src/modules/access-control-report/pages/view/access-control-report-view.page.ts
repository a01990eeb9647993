/*
 * Fetches the accesses that match a given filter and tells a shared results component how to show
 * them. The inputs come from whoever opens the page; the request is built from them when the
 * component calls it, and the item configuration turns a row into title, texts, icon and colour.
 * The label describes the period and is derived from the same filter.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { formatDate, joinTexts } from '@/app/format';
import type { Portal } from '@/app/records';
import { t } from '@/app/texts';
import type { ListItemConfig } from '@/components/list/list.component';
import { AccessReportResults } from '@/modules/access-report/access-report-results.component';
import { type AccessControlReportFilter, labelOf, resolveColor, resolveIcon } from '@/modules/access-report/records';
import { ApiProvider, path } from '@/providers/api.provider';

interface PlatformAccessReportRow {
  situation?: number | string | null;
  openingType?: number | string | null;
  /** 1 in, 2 out, 0 a QR code that was read. */
  direction?: number | string | null;
  date?: string | null;
  userName?: string | null;
  zoneName?: string | null;
  observation?: string | null;
}

/** Lists the accesses that the platform itself has recorded at the portal's doors. */
@Component({
  selector: 'access-control-report-view-page',
  imports: [AccessReportResults],
  template: ` <access-report-results [request]="request" [item]="item" [filter]="filter()" [label]="label()" /> `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessControlReportViewPage {
  readonly portal = input.required<Pick<Portal, 'id_portal'>>();
  readonly id_users = input<number[]>([]);
  readonly id_user_units = input<number[]>([]);
  readonly filter = input.required<Partial<AccessControlReportFilter>>();

  /**
   * With both dates the text is from_to, with a start alone it is from. Without a start it is to,
   * even if the end is missing too.
   */
  protected readonly label = computed(() => {
    const { date_start, date_end } = this.filter();
    if (!date_start) return t('modules.access_control_report_access.view.to');
    return t(`modules.access_control_report_access.view.${date_end ? 'from_to' : 'from'}`);
  });
  protected readonly item: ListItemConfig<PlatformAccessReportRow> = {
    title: 'userName',
    // The row carries a code for the opening type, which labelOf turns into a text; the situation
    // below is handled alike.
    subtitle: ({ zoneName, openingType }) => joinTexts([zoneName, labelOf('opening_types', openingType)]),
    description: ({ situation, date }) =>
      joinTexts([labelOf('situations', situation), formatDate(date, 'DD/MM/YYYY HH:mm')]),
    descriptionBottom: 'observation',
    // Icon and colour are independent: the direction picks the one, the situation the other.
    iconLeft: ({ direction }) => resolveIcon(direction),
    iconLeftClass: ({ situation }) => resolveColor(situation),
    textWrap: true,
  };

  private readonly api = inject(ApiProvider);
  /**
   * An arrow function, because it is handed over as a value and has to keep this. The inputs are
   * read at the call, when the required ones have been set.
   */
  protected readonly request = () => {
    // The later keys win: users from the filter gives way to id_users, which is an empty list if
    // the page was opened without it.
    const query = { ...this.filter(), users: this.id_users(), user_units: this.id_user_units() };
    return this.api.get<PlatformAccessReportRow[] | null>(
      path`access-control/report/${this.portal().id_portal}`,
      query,
      { timeout: 300_000 },
    );
  };
}
