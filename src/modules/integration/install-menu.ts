import type { Install, MenuEntry, Portal } from '@/app/records';

/** What an installed integration offers, ready for the icon wall. Undefined when it declares no menu. */
export function menuOf(install: Install, portal: Portal): MenuEntry[] | undefined {
  const { configuration, pages } = install.application ?? {};
  const plural = portal.nomenclatures.user_plural;
  return configuration?.menu?.flatMap(({ external, ...entry }) => {
    const address =
      typeof external === 'object' ? externalPage(pages?.[external?.page ?? ''], install.token) : external;
    if (!entry.title || (external && !address)) return [];
    return {
      page: '',
      icon: '',
      ...entry,
      title: entry.title.replaceAll('[nomenclature]', plural),
      ...(address ? { external: address } : { params: { install, id_portal: install.id_portal } }),
    };
  });
}

/** The page's address with the token by which it knows the installation. */
function externalPage(address?: string, token?: string) {
  if (!address || !token || address.includes('__apptoken')) return address;
  const [page = '', ...anchor] = address.split(/(?=#)/);
  const parameter = `${page.includes('?') ? '&' : '?'}__apptoken=${encodeURIComponent(token)}`;
  return [page, parameter, ...anchor].join('');
}
