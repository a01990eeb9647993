import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TextPipe, t } from '@/app/texts';
import { type LinkGrid, LinkGridPage } from '@/modules/access-control-integration/link-grid-page.component';
import type { AccessProfile } from '@/modules/access-control-integration/records';
import type { BookingResource } from '@/modules/booking/records';
import { ApiProvider } from '@/providers/api.provider';
import { profileLinks } from './profile-links';

/** The access profiles that people get with a booking, by common area. */
@Component({
  selector: 'access-control-integration-compatibilization-resource-profile',
  imports: [LinkGridPage, TextPipe],
  template: `
    <link-grid-page [title]="'modules.access-control-integration.compatibilization_resources.title' | t" [of]="areas" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationResourceProfilePage {
  private readonly api = inject(ApiProvider);

  protected readonly areas: LinkGrid<BookingResource, AccessProfile> = {
    ...profileLinks(
      [
        {
          group: 'access_resource_resident',
          label: t('modules.access-control-integration.compatibilization_access_profiles.access_profile_resident'),
        },
      ],
      [
        t('modules.access-control-integration.compatibilization_resource_profile.help.areas'),
        t('modules.access-control-integration.compatibilization_resource_profile.help.select'),
      ],
    ),
    load: id_portal => this.api.get<BookingResource[] | null>('booking', { id_portal, with_access_control: true }),
    id: ({ id_resource }) => id_resource,
    text: ({ name }) => name,
    caption: t('modules.access-control-integration.compatibilization_resources.view.resource'),
  };
}
