import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { Section } from '@/components/section/section.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { menuOf } from '@/modules/integration/install-menu';
import { kindOf } from '@/modules/integration/kind';
import { ApplicationProvider } from '@/providers/application.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The way to everything that a manager does with the portal's external systems of one kind. */
@Component({
  selector: 'integration-index',
  imports: [Empty, Header, IonContent, Pending, PortalLabel, Section, TextPipe, WallIcons],
  template: `
    <q-header [title]="kind.title" />
    <ion-content>
      <q-portal-label [label]="'modules.access-control-integration.index.view.label' | t" />
      @if (installs.value()) {
        @for (system of systems(); track $index) {
          <q-section [icon]="kind.icon" [title]="system.name">
            <q-wall-icons [items]="system.menu" />
          </q-section>
        } @empty {
          <q-empty icon="happy" [text]="'common.empty' | t" />
        }
      } @else {
        <q-pending [of]="installs" [empty]="'common.validations.install.text' | t" emptyIcon="alert" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class IntegrationIndexPage {
  protected readonly kind = kindOf(inject(Nav));
  protected readonly installs = load(() =>
    this.applications
      .getPortalInfo(this.portal.id_portal)
      .pipe(map(all => all?.filter(install => install?.application?.category === this.kind.pairing.category) ?? null)),
  );
  protected readonly systems = computed(() =>
    this.installs.value()?.flatMap(install => {
      const menu = menuOf(install, this.portal);
      return menu ? { name: install.application!.name ?? '', menu } : [];
    }),
  );

  private readonly applications = inject(ApplicationProvider);
  private readonly portal = inject(SessionProvider).portal()!;
}
