import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { type Tab, Tabs } from '@/components/tabs/tabs.component';

/** Pairs the portal's blocks, and then their units, with those of its access-control system. */
@Component({
  selector: 'access-control-integration-compatibilization-structure',
  imports: [Header, Tabs, TextPipe],
  template: `
    <q-header [title]="'modules.access-control-integration.structure.title' | t" />
    <q-tabs [tabs]="tabs" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationStructurePage {
  protected readonly tabs: Tab[] = [
    {
      title: t('modules.access-control-integration.compatibilization.view.division'),
      page: 'access-control-integration-compatibilization-division',
    },
    {
      title: t('modules.access-control-integration.compatibilization.view.unit'),
      page: 'access-control-integration-compatibilization-unit',
    },
  ];
}
