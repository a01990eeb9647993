import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input, signal } from '@angular/core';
import { formatDate, joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import { type AccessDeviceRequest, holderOf } from '@/modules/access-devices/records';

/** The keys and tags that the user has asked for. Hands them back, so that the opener knows that there are some. */
@Component({
  selector: 'access-devices-index-page',
  imports: [Fab, ListPage, TextPipe],
  template: `
    <q-list-page
      api="access-device/request"
      [title]="'common.pages.access_device' | t"
      [empty]="'modules.access-devices.index.empty_text' | t"
      [config]="config"
      [(rows)]="requests"
      [result]="result()"
      (itemsAction)="openRequest($event.row)"
    >
      <q-fab [label]="'modules.access-devices.form.title' | t" (click)="openForm()" />
    </q-list-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessDeviceIndexPage implements OnInit {
  /** Asks for a new key at once. */
  readonly open_form_on_init = input(false, { transform: Boolean });
  readonly nav = inject<Nav<AccessDeviceRequest[]>>(Nav);

  protected readonly requests = signal<AccessDeviceRequest[]>([]);
  protected readonly result = computed(() => (this.requests().length ? this.requests() : undefined));
  protected readonly config: ListConfig<AccessDeviceRequest> = {
    item: {
      iconLeft: 'pricetag',
      title: 'request',
      subtitle: request => joinTexts([holderOf(request), request.type?.name]),
      badgeSubtitle: 'status_label',
      badgeSubtitleClass: 'plain',
      description: ({ deadline }) =>
        deadline && t('modules.access-devices.index.deadline', { date: formatDate(deadline) }),
      iconRight: 'more',
      textWrap: true,
    },
  };

  ngOnInit(): void {
    if (this.open_form_on_init()) void this.openForm();
  }

  protected async openForm() {
    await this.nav.reloadWith(await this.nav.modal('access-device-request-form').closed);
  }

  protected async openRequest(accessDeviceRequest: AccessDeviceRequest) {
    const now = await this.nav.modal('access-device-request-view', { accessDeviceRequest }).closed;
    if (now) await this.nav.reload(accessDeviceRequest, now);
  }
}
