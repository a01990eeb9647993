import type { PageName } from '@/app/pages';
import type { Portal } from '@/app/records';
import type { TextKey } from '@/app/texts';

export interface Tab {
  title: TextKey;
  icon: string;
  page: PageName;
  /** The page shows what the module could do: it opens above the tabs. */
  showcase?: boolean;
}

const home: Tab = { title: 'modules.home.tabs.home', icon: 'home', page: 'home-default' };

/**
 * The other tabs in the bar's order, whatever order the portal lists them in. The showcase stands in for a module that
 * is off; with `advertised` only where the portal wants it.
 */
const modules = [
  { code: 'booking', icon: 'calendar', page: 'booking', showcase: 'product-led-growth-booking' },
  { code: 'message', icon: 'mail', page: 'messages', showcase: 'product-led-growth-send-message' },
  { code: 'users_registrations', icon: 'person', page: 'users-registrations' },
  {
    code: 'gatekeeper',
    icon: 'person-add',
    page: 'gatekeeper',
    showcase: 'product-led-growth-gatekeeper',
    advertised: true,
  },
  { code: 'camera', icon: 'videocam', page: 'camera', showcase: 'product-led-growth-camera', advertised: true },
  { code: 'billing', icon: 'barcode', page: 'billing', showcase: 'product-led-growth-billing' },
] as const satisfies { code: string; icon: string; page: PageName; showcase?: PageName; advertised?: true }[];

/** The home page and what the portal lists. A portal without any list has the showcases of all modules. */
export function tabsOf(portal: Portal | undefined): Tab[] {
  const tabs = [home];
  if (!portal) return tabs;
  const { type, app_config } = portal;
  const listed = app_config?.shortcuts && (app_config.shortcuts.bottom_navigation ?? []);
  for (const module of modules) {
    const { code, icon, page } = module;
    const title = `modules.home.tabs.${code}` as const;
    if (listed && !listed.includes(code)) continue;
    if (code === 'users_registrations') {
      if (listed) tabs.push({ title, icon, page });
    } else if (type !== 'Cooperative') {
      const { show, show_publicity } = portal.modules?.[code] ?? {};
      if (listed && show) tabs.push({ title, icon, page });
      else if (show_publicity || !('advertised' in module))
        tabs.push({ title, icon, page: module.showcase, showcase: true });
    }
  }
  return tabs;
}
