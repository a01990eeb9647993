import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { environment } from '@/app/environment';
import { load } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { type Tab, Tabs } from '@/components/tabs/tabs.component';
import { ApplicationProvider } from '@/providers/application.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The access profiles that people get by their block, their unit and, with some systems, by the common area. */
@Component({
  selector: 'access-control-integration-compatibilization-profile',
  imports: [Header, Tabs, TextPipe],
  template: `
    <q-header [title]="'modules.access-control-integration.compatibilization_access_profiles.title' | t" />
    <q-tabs [tabs]="tabs()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationProfilePage {
  /** The system that knows common areas. Nobody needs to hear that it could not be asked for. */
  private readonly areas = load(() =>
    this.applications.getInstallByKey({
      type_app: 'portal',
      app_key: environment.access_control_app_key,
      id_type: this.session.idPortal()!,
    }),
  );

  protected readonly tabs = computed((): Tab[] => [
    {
      title: t('modules.access-control-integration.compatibilization.view.division'),
      page: 'access-control-integration-compatibilization-division-profile',
    },
    {
      title: t('modules.access-control-integration.compatibilization.view.unit'),
      page: 'access-control-integration-compatibilization-unit-profile',
    },
    ...(this.areas.value()
      ? [
          {
            title: t('modules.access-control-integration.compatibilization_resources.view.resource'),
            page: 'access-control-integration-compatibilization-resource-profile',
          } as const,
        ]
      : []),
  ]);

  private readonly applications = inject(ApplicationProvider);
  private readonly session = inject(SessionProvider);
}
