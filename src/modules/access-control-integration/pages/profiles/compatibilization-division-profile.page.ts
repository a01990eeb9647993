import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { joinTexts } from '@/app/format';
import { TextPipe } from '@/app/texts';
import { type LinkGrid, LinkGridPage } from '@/modules/access-control-integration/link-grid-page.component';
import type { AccessProfile } from '@/modules/access-control-integration/records';
import { SessionProvider } from '@/providers/session.provider';
import { type Division, DivisionProvider } from '@/providers/structure.provider';
import { structureProfileLinks } from './profile-links';

/** The access profiles by block. */
@Component({
  selector: 'access-control-integration-compatibilization-division-profile',
  imports: [LinkGridPage, TextPipe],
  template: `
    <link-grid-page
      [title]="'modules.access-control-integration.compatibilization_access_profiles.title' | t"
      [of]="divisions"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationDivisionProfilePage {
  private readonly divisionProvider = inject(DivisionProvider);

  protected readonly divisions: LinkGrid<Division, AccessProfile> = {
    ...structureProfileLinks('division'),
    load: id_portal => this.divisionProvider.findAll(id_portal, { with_administrative: true }),
    id: ({ id_division }) => id_division,
    text: ({ id_division, name }) => joinTexts([id_division, name]),
    caption: inject(SessionProvider).portal()?.nomenclatures.division,
  };
}
