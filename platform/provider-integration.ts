// The makers of systems that portals install: which condominiums theirs serve, and where these are tied to the platform.
import { list } from './access-control-integration-commands.ts';
import { nothing } from './access-control-integration-systems.ts';
import { refusal, signedIn, type Api, type Call } from './api.ts';
import { install, type Install } from './applications.ts';
import type { Platform } from './platform.ts';
import { accounts } from './users.ts';

/**
 * Joins one account to one provider and to the condominiums that this provider's own system knows,
 * whether or not they are tied to a portal of the platform.
 */
interface Maker {
  /** Whose account it is. */
  id_user: number;
  id_provider: number;
  portals: ServedPortal[];
}

/** A condominium as the maker's system knows it. */
interface ServedPortal {
  /**
   * The maker's own id, a string such as 'ARM-2', not to be mixed up with the platform's numeric
   * `id_portal`. An installation names it as `id_portal_vendor`.
   */
  id_portal: string;
  name: string;
  /**
   * An inactive condominium is still listed, but installing for it is refused with 404.
   */
  active: boolean;
  /** The installation that ties it to one of the platform's portals, as long as that is there. */
  id_install?: number;
}

/**
 * Ids follow the place in the list, so the fifth row under 'ARM-' is 'ARM-5'. A row is active
 * unless it says otherwise, and an inactive one without an installation has to pass undefined in
 * the second place.
 */
const served = (code: string, portals: [name: string, id_install?: number, active?: boolean][]) =>
  portals.map(([name, id_install, active = true], i): ServedPortal => ({
    id_portal: `${code}${i + 1}`,
    name,
    active,
    id_install,
  }));

export const data = (): Maker[] => [
  {
    id_user: accounts.lockerMaker,
    id_provider: 2,
    portals: served('ARM-', [
      ['Jardim das Acácias', 2],
      ['Manacás', 4],
      ['Solar do Porto'],
      ['Vista da Serra'],
      ['Condomínio de demonstração', undefined, false],
    ]),
  },
  {
    id_user: accounts.doorMaker,
    id_provider: 1,
    portals: served('', [
      ['Acácias, torres', 1],
      ['Acácias, central', 5],
      ['Nova Aurora'],
      ['Bosque dos Manacás'],
      ['Edifício vendido', undefined, false],
    ]),
  },
];

/** The maker for whom the signed-in user works. */
export function makerOf(c: Call, id_provider: number): Maker {
  const { id_user } = signedIn(c);
  // An unknown provider leaves `maker` undefined, which never equals the user's id, so it gets the
  // same 403 as somebody else's provider.
  const maker = c.var.platform.data.providerIntegration.find(found => found.id_provider === id_provider);
  if (maker?.id_user !== id_user) throw refusal(403, 'Esta integração é de outro fornecedor.');
  return maker;
}

export function routes(api: Api, { data }: Platform) {
  api.get('/application/parent', c => {
    const category = c.req.header('has-category');
    // The row without a portal is the provider's own application, whose children are what can be
    // installed. Without such a row the answer is an empty list, not an error.
    const own = data.applications.find(
      ({ id_portal, id_provider }) => !id_portal && id_provider === Number(c.req.query('id_provider')),
    );
    return c.json(list(own?.application.childrens.filter(offered => offered.category === category) ?? []));
  });

  api.post('/application/install/:id', async c => {
    const { id_portal, id_provider, configuration, parent } = await c.req.json<Install>();
    const maker = makerOf(c, Number(id_provider));
    const offered = data.applications
      .filter(found => found.id_provider === maker.id_provider)
      .flatMap(found => found.application.childrens)
      .find(({ id_application }) => id_application === Number(c.req.param('id')));
    const theirs = maker.portals.find(found => found.id_portal === configuration['id_portal_vendor']);
    const portal = data.portals.find(found => found.id_portal === id_portal);
    if (!offered || !theirs?.active || !portal) throw refusal(404, 'Aplicativo ou portal não encontrado.');
    // A served portal keeps its `id_install` after the installation is deleted, so what counts is
    // whether an installation with that id is there, not whether the field is filled.
    if (data.applications.some(({ id_install }) => id_install === theirs.id_install))
      throw refusal(422, `${theirs.name} já está habilitado.`);
    // One above the highest id in use. This needs at least one application, as Math.max of nothing
    // is -Infinity.
    const id_install = Math.max(...data.applications.map(found => found.id_install)) + 1;
    const installed = { ...install(id_install, id_portal, maker.id_provider, offered), configuration, parent };
    // The new id goes to three places that have to agree: the served portal, the list of
    // applications and the integration's state, which starts out as `nothing()`.
    theirs.id_install = id_install;
    data.applications.push(installed);
    data.accessControlIntegration[id_install] = nothing();
    return c.json(installed);
  });
  api.delete('/application/install/:token', c => {
    // Rows without a portal are passed over, so a provider's own application cannot be deleted by
    // its token.
    const index = data.applications.findIndex(({ token, id_portal }) => id_portal && token === c.req.param('token'));
    if (index < 0) throw refusal(404, 'Instalação não encontrada.');
    // Called only for its refusal, and before the splice, so that nothing is removed for a user of
    // another provider.
    makerOf(c, data.applications[index]!.id_provider);
    data.applications.splice(index, 1);
    return c.body(null, 204);
  });

  // Asked in two ways: for all that the maker's system serves, or for what ties it to some of the platform's portals.
  data.relay['Portal\\All'] = ({ replace_url_params, body }, { install }) => {
    const maker = data.providerIntegration.find(({ id_provider }) => id_provider === install?.id_provider);
    // The tie is looked up on every request, so a deleted installation shows up as no tie.
    // `id_install` is split off and does not appear in the answer.
    const rows = (maker?.portals ?? []).map(({ id_install, ...vendor }) => ({
      vendor,
      tie: data.applications.find(found => found.id_install === id_install),
    }));
    if (replace_url_params['type'] !== 'vendor')
      return list(
        rows.map(({ vendor, tie }) => ({
          vendor,
          gateway: tie ? { id_gateway: String(tie.id_portal), app_token: tie.token } : null,
        })),
      );
    const asked = body['ids'] as number[];
    // The id is the place among all that the maker serves, not among the rows answered: the third
    // keeps 3 even if the first two are left out.
    return list(
      rows.flatMap(({ vendor, tie }, i) =>
        tie && asked.includes(tie.id_portal)
          ? { id: i + 1, group: body['group'], id_vendor: vendor.id_portal, id_gateway: tie.id_portal }
          : [],
      ),
    );
  };
}
