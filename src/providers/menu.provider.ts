import { Injectable, computed, inject } from '@angular/core';
import { platform } from '@/app/device';
import { environment } from '@/app/environment';
import type { MenuEntry, Nomenclatures, Portal, PortalModules, ServiceModule } from '@/app/records';
import { type TextKey, t } from '@/app/texts';
import { SessionProvider } from './session.provider';

interface Row {
  /** The module that offers the page. */
  code: string;
  page: string;
  /** A text of the app, or one of the portal's own words. */
  title: TextKey | keyof Nomenclatures;
  icon: string;
  /** Correspondence and the smart locker are one page, seen from two sides: this is the side. */
  type?: 'package' | 'smart_locker';
}

/** The portals' modules in the menu's own order. */
const table: Row[] = [
  { code: 'responsible', page: 'users', title: 'user_plural', icon: 'contacts' },
  { code: 'users', page: 'user-unit', title: 'user_plural', icon: 'people' },
  { code: 'message', page: 'messages', title: 'common.pages.message', icon: 'chatbubbles' },
  { code: 'booking', page: 'booking', title: 'common.pages.booking', icon: 'calendar' },
  { code: 'access-device', page: 'access-device', title: 'common.pages.access_device', icon: 'pricetags' },
  {
    code: 'access-device-dashboard',
    page: 'access-device-dashboard',
    title: 'common.pages.access_device_dashboard',
    icon: 'pricetags',
  },
  { code: 'billing', page: 'billing', title: 'common.pages.billing_unit', icon: 'barcode' },
  { code: 'camera', page: 'camera', title: 'common.pages.camera', icon: 'videocam' },
  { code: 'document', page: 'document', title: 'common.pages.doc', icon: 'document' },
  { code: 'gatekeeper', page: 'gatekeeper', title: 'gatekeeper', icon: 'key' },
  { code: 'package', page: 'package', title: 'common.pages.package', icon: 'mail', type: 'package' },
  { code: 'package', page: 'package', title: 'common.pages.smart_locker', icon: 'lock', type: 'smart_locker' },
  { code: 'contract', page: 'contract', title: 'common.pages.contract', icon: 'create' },
  { code: 'maintenance', page: 'maintenance', title: 'common.pages.maintenance', icon: 'construct' },
  { code: 'budget', page: 'financial-summary', title: 'common.pages.budget', icon: 'pie' },
  { code: 'meeting', page: 'meeting', title: 'meeting_single', icon: 'megaphone' },
  { code: 'about', page: 'about', title: 'common.pages.about', icon: 'information-circle' },
  { code: 'faq', page: 'faq', title: 'common.pages.faq', icon: 'help-buoy' },
  {
    code: 'personnel_department',
    page: 'personnel-department',
    title: 'common.pages.personnel_department',
    icon: 'man',
  },
  {
    code: 'consumption-history',
    page: 'consumption-history',
    title: 'common.pages.consumption-history',
    icon: 'analytics',
  },
  { code: 'payroll', page: 'payroll', title: 'common.pages.payroll', icon: 'logo-usd' },
  {
    code: 'access_control_report',
    page: 'access-control-report-index',
    title: 'common.pages.access_control_report',
    icon: 'clipboard',
  },
  {
    code: 'access_control_report_situator',
    page: 'access-control-integration-report-access',
    title: 'common.pages.access_control_report',
    icon: 'clipboard',
  },
  { code: 'payment', page: 'payment', title: 'common.pages.payment', icon: 'cash' },
  {
    code: 'access_control_report_moni',
    page: 'access-control-integration-report-access-moni',
    title: 'common.pages.access_control_report',
    icon: 'clipboard',
  },
  { code: 'certificate', page: 'certificate', title: 'common.pages.certificate', icon: 'ios-document-outline' },
  { code: 'report', page: 'report', title: 'common.pages.report', icon: 'clipboard' },
  { code: 'drawing', page: 'drawing', title: 'common.pages.drawing', icon: 'trophy' },
];

/** The entries of the home page's wall: what the platform offers to this user in this portal. */
@Injectable({ providedIn: 'root' })
export class MenuProvider {
  readonly pages = computed(() => {
    const { user, portal } = this.session.current() ?? {};
    const realEstate = { page: 'real-estate-user', title: t('common.pages.real-estate-user'), icon: 'bookmarks' };
    const own: MenuEntry[] = user?.has_real_estate ? [realEstate] : [];
    return portal ? portalPages(portal, own) : own;
  });

  private readonly session = inject(SessionProvider);
}

function portalPages(portal: Portal, own: MenuEntry[]): MenuEntry[] {
  const { app_config, nomenclatures } = portal;
  const modules = portal.modules ?? ({} as PortalModules);
  const entries = [...own];
  for (const { code, page, title, icon, type } of table) {
    if (!modules[code]?.show) continue;
    const text = title.includes('.') ? t(title as TextKey) : nomenclatures[title as keyof Nomenclatures];
    const entry: MenuEntry = { page, title: text, icon };
    if (type) {
      const { view_mode } = modules[code];
      if (view_mode !== type && view_mode !== 'split_modules') continue;
      entry.params = { type, view_mode };
    }
    entries.push(entry);
  }
  if (platform === 'android' && modules['water_gas']?.show) {
    const title = t('common.pages.water_gas');
    entries.push({ page: 'water_gas', title, icon: 'flame', external: environment.water_gas_app, target: '_system' });
  }
  const ordered = app_config?.module_order ? reorderPages(entries, app_config.module_order) : entries;
  return addServiceModules(ordered, modules.service_modules ?? []);
}

/** The portal's own order. It knows entries by their page's name; those that it does not name follow as they were. */
function reorderPages(entries: MenuEntry[], module_order: { code: string; order: number }[]): MenuEntry[] {
  const orders = new Map(module_order.map(({ code, order }) => [code, order]));
  const orderOf = ({ page }: MenuEntry) => orders.get(page as string) ?? Infinity;
  return [...entries].sort((a, b) => (orderOf(a) === orderOf(b) ? 0 : orderOf(a) - orderOf(b)));
}

/** Service modules stand at the end, or, each before the last, at the front. */
function addServiceModules(entries: MenuEntry[], modules: ServiceModule[]): MenuEntry[] {
  const list = [...entries];
  for (const service_module of modules) {
    const { name: title, icon, color, type, link_data, position } = service_module;
    const external = type === 'redirect' ? link_data?.url : undefined;
    const entry: MenuEntry = { page: '', title, icon, color, external, service_module };
    if (position === 'top') list.unshift(entry);
    else list.push(entry);
  }
  return list;
}
