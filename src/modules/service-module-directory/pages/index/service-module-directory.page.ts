import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { of } from 'rxjs';
import { load } from '@/app/load';
import type { ServiceModule } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { ServiceModuleProvider } from '@/providers/service-module.provider';
import { UrlProvider } from '@/providers/url.provider';

/** The services that a portal has put together under one name. */
@Component({
  selector: 'service-module-directory-index-page',
  imports: [Header, IonContent, List, Pending, TextPipe, WallIcons],
  template: `
    <q-header [title]="module.value()?.name ?? ''" />
    <ion-content>
      @switch (items().length && module.value()?.exibition_type) {
        @case ('cards') {
          <q-wall-icons [items]="cards()" />
        }
        @case ('list') {
          <q-list [data]="items()" [config]="config" (itemsAction)="open($event.row)" />
        }
        @default {
          <q-pending [of]="module" [empty]="'modules.service-module-directory.index.empty' | t" />
        }
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ServiceModuleDirectoryPage {
  readonly service_module = input<ServiceModule>();

  /** The platform's web application opens the page with the module's id in the URL. */
  protected readonly module = load(
    module => (typeof module === 'number' ? this.api.get<ServiceModule>(path`service_module/${module}`) : of(module)),
    () => this.service_module() ?? this.url.getId('id_service_module') ?? ({} as ServiceModule),
  );
  protected readonly items = computed(() => this.module.value()?.items ?? []);
  protected readonly cards = computed(() =>
    this.items().map(item => ({
      page: () => void this.open(item),
      title: item.name,
      icon: item.icon,
      color: item.color,
    })),
  );
  protected readonly config: ListConfig<ServiceModule> = {
    item: { title: 'name', iconLeft: ({ icon }) => icon, textWrap: true },
  };

  private readonly url = inject(UrlProvider);
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly serviceModule = inject(ServiceModuleProvider);

  protected async open(item: ServiceModule) {
    const question = {
      title: t('modules.service-module-directory.index.confirmation'),
      message: item.confirmation_message,
    };
    if (!item.has_confirmation || (await this.pageProvider.confirm(question))) await this.serviceModule.execute(item);
  }
}
