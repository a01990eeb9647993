import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonContent } from '@ionic/angular/ion-content';
import { formatDate, formatMoney, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { TextPipe, findText, t } from '@/app/texts';
import { type Detail, Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import type { MaintenanceHistoryEntry, MaintenancePlan } from '@/modules/maintenance/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { type Attachment, FilesProvider } from '@/providers/files.provider';

/** A file, or something that was done, above its own files. */
interface Row {
  title: string;
  subtitle?: string | null;
  description?: string | null;
  icon: string;
  tone?: string;
  file?: Attachment;
}

/** What is known of something that is looked after in the building. */
@Component({
  selector: 'maintenance-view-page',
  imports: [Details, Header, IonCard, IonCardContent, IonContent, List, Pending, Section, TextPipe],
  templateUrl: './maintenance-view.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MaintenanceViewPage {
  /** The plan as a list or a notification has it: its id is enough. */
  readonly maintenance = input.required<MaintenancePlan>();

  protected readonly loaded = load(() =>
    this.api.get<MaintenancePlan>(path`maintenance/${this.maintenance().id_maintenance}`),
  );
  protected readonly plan = computed(() => this.loaded.value() ?? this.maintenance());
  protected readonly details = computed((): Detail[] => {
    const { provider, next_maintenance, warranty_end_date, description } = this.plan();
    return [
      { label: t('modules.maintenance.view.supplier'), value: provider },
      { label: t('modules.maintenance.view.next'), value: formatDate(next_maintenance) },
      { label: t('modules.maintenance.view.warranty'), value: formatDate(warranty_end_date) },
      { label: t('modules.maintenance.view.description'), value: description },
    ];
  });
  protected readonly historic = computed(() =>
    this.plan().historic?.flatMap(entry => [toRow(entry), ...toRows(entry.files)]),
  );
  protected readonly files = computed(() => this.plan().files && toRows(this.plan().files));
  protected readonly config: ListConfig<Row> = {
    item: {
      title: 'title',
      subtitle: 'subtitle',
      description: 'description',
      iconLeft: ({ icon }) => icon,
      iconLeftClass: 'tone',
      textWrap: true,
    },
  };
  protected readonly isFile = ({ file }: Row) => !!file;

  private readonly api = inject(ApiProvider);
  private readonly filesProvider = inject(FilesProvider);

  protected open({ file }: Row) {
    return file!.is_image ? this.filesProvider.openGallery([file!]) : this.filesProvider.openFileUrl(file!.url ?? '');
  }
}

function toRow({ type, date, provider, value, description }: MaintenanceHistoryEntry): Row {
  const isDone = type === 'fulfilled';
  const status = findText(`modules.maintenance.status.${type}`) ?? type;
  const amount = String(value ?? '') && formatMoney(value, 2, true);
  return {
    title: `${status} ${t('common.preposition.in')} ${formatDate(date)}`,
    subtitle: provider && joinTexts([amount, `${t('modules.maintenance.view.supplier')}: ${provider}`], ' '),
    description: description && `- ${description}`,
    icon: isDone ? 'build' : 'calendar',
    tone: isDone ? 'success' : 'warning',
  };
}

const toRows = (files?: Attachment[] | null): Row[] =>
  (files ?? []).map(file => ({ title: file.name, icon: 'cloud-download', file }));
