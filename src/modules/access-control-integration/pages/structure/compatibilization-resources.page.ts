/*
 * Describes to a shared grid page how common areas are tied to the resources of an access-control
 * system. The areas object tells the grid how to load the portal's areas, how to read ids and
 * names, and which texts to show. The page itself keeps no state and hands this object over
 * through the template.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TextPipe, t } from '@/app/texts';
import { type LinkGrid, LinkGridPage } from '@/modules/access-control-integration/link-grid-page.component';
import type { BookingResource } from '@/modules/booking/records';
import { ApiProvider } from '@/providers/api.provider';

/** A common area as the access-control system knows it. */
interface ExternalResource {
  id_resource: number | string;
  name: string;
}

/** Ties the portal's common areas to those of its access-control system. */
@Component({
  selector: 'access-control-integration-compatibilization-resources',
  imports: [LinkGridPage, TextPipe],
  template: `
    <link-grid-page [title]="'modules.access-control-integration.compatibilization_resources.title' | t" [of]="areas" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationResourcesPage {
  private readonly api = inject(ApiProvider);

  /**
   * The texts are looked up once, while the page is constructed; the functions run later, when
   * they are called.
   */
  protected readonly areas: LinkGrid<BookingResource, ExternalResource> = {
    load: id_portal => this.api.getAll('booking', { id_portal }),
    // The id of the portal's own area.
    id: ({ id_resource }) => id_resource,
    text: ({ name }) => name,
    caption: t('modules.access-control-integration.compatibilization_resources.view.resource'),
    all: 'portal_resource_all',
    // The id on the side of the system. It has the same field name as the portal's, but the two
    // belong to different records and need not be equal.
    choiceId: ({ id_resource }) => id_resource,
    columns: [
      { group: 'resource', label: t('modules.access-control-integration.compatibilization_resources.view.device') },
    ],
    help: [
      t(
        'modules.access-control-integration.compatibilization_resources.view.select_the_resource_to_be_compatible_with_the_device',
      ),
    ],
    texts: {
      select: t('common.select'),
      none: t('common.empty'),
      saving: t('modules.access-control-integration.compatibilization_resources.saving'),
      saved: t('modules.access-control-integration.compatibilization_resources.saved'),
    },
  };
}
