/*
 * Puts the pairing of blocks and the pairing of units side by side as two tabs under one header.
 * The pages behind them depend on the kind of system that this page's own name stands for.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { type Tab, Tabs } from '@/components/tabs/tabs.component';
import { kindOf } from '@/modules/integration/kind';

/** Pairs the portal's blocks, and then their units, with those of an external system. */
@Component({
  selector: 'integration-compatibilization-structure',
  imports: [Header, Tabs, TextPipe],
  template: `
    <q-header [title]="'modules.access-control-integration.structure.title' | t" />
    <q-tabs [tabs]="tabs" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationStructurePage {
  private readonly kind = kindOf(inject(Nav));
  /**
   * Reads `kind` while the fields are being set, so `kind` must stay above it.
   */
  protected readonly tabs: Tab[] = [
    {
      title: t('modules.access-control-integration.compatibilization.view.division'),
      page: this.kind.structure.division,
    },
    { title: t('modules.access-control-integration.compatibilization.view.unit'), page: this.kind.structure.unit },
  ];
}
