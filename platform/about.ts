// Who runs a portal: its manager, board and employees, and the service providers that it works with.
import { portalOf, type Api } from './api.ts';
import { portrait } from './files.ts';
import type { Platform } from './platform.ts';
import { accounts } from './users.ts';

/**
 * One shape for every role: a title is given to managers, work_details to employees, and groups
 * say in what capacity the others appear.
 */
export interface Person {
  id_user: number;
  name: string;
  /** The manager's office. */
  title?: string;
  photo: string;
  phone?: string;
  groups: { id_group: number; name: string }[];
  work_details?: { work_activities?: string; work_schedule?: string };
}

/**
 * A firm with its own contacts. Their groups are departments of the firm, such as 'Financeiro',
 * not groups of the portal.
 */
export interface Provider {
  id_provider: number;
  id_provider_portal: number;
  name: string;
  photo: string;
  phone?: string;
  activities: { activitie: string }[];
  users: Person[];
}

/**
 * The manager may be missing, as in portals 3 to 5, but the lists are always there, if need be
 * empty.
 */
export interface Administration {
  manager?: Person;
  boardMembers: Person[];
  employees: Person[];
  providers: Provider[];
  adminUnitUsers: Person[];
}

/**
 * These groups are shared objects: Regina and Antônio refer to the same one, so a change to it
 * would show for both.
 */
const board = { id_group: 1, name: 'Conselho fiscal' };
const deputies = { id_group: 2, name: 'Subsíndicos' };
const staff = { id_group: 3, name: 'Funcionários' };

/**
 * The details are spread last and so replace the defaults: with { groups: [board] } the empty list
 * gives way, while the portrait made from the name stays.
 */
const person = (id_user: number, name: string, details: Partial<Person> = {}): Person => ({
  id_user,
  name,
  photo: portrait(name),
  groups: [],
  ...details,
});

/**
 * The same account manages portals 1 and 2, and only the title differs.
 */
const manager = (title: string) => person(accounts.manager, 'Carlos Eduardo Ferreira', { title });

/** When the manager's term ends. */
export const term = `março de ${new Date().getFullYear() + 1}`;

/** By `id_portal`. */
export const data = (): Record<number, Administration> => ({
  1: {
    manager: manager(`Síndico, eleito até ${term}`),
    boardMembers: [
      person(8, 'Paulo Henrique Nogueira', { phone: '(11) 90000-1008', groups: [deputies] }),
      person(19, 'Regina Cavalcanti', { groups: [board] }),
      person(16, 'Antônio Carvalho', { groups: [board] }),
    ],
    employees: [
      person(accounts.gatekeeper, 'João Batista Lima', {
        phone: '(11) 4000-1001, ramal 9',
        groups: [staff],
        work_details: {
          work_activities: 'Portaria e correspondências',
          work_schedule: 'Segunda a sábado, das 6h às 14h',
        },
      }),
      person(101, 'José Aparecido dos Santos', {
        groups: [staff],
        work_details: { work_activities: 'Zeladoria e garagem', work_schedule: 'Segunda a sexta, das 8h às 17h' },
      }),
      person(102, 'Lúcia Helena Batista', {
        groups: [staff],
        work_details: { work_activities: 'Limpeza das áreas comuns' },
      }),
    ],
    providers: [
      {
        id_provider: 1,
        id_provider_portal: 11,
        name: 'Administradora Sereno',
        photo: '',
        phone: '(11) 4000-2001',
        activities: [{ activitie: 'Administração de condomínios' }],
        users: [
          person(111, 'Mônica Arruda', { groups: [{ id_group: 11, name: 'Gerência de contas' }] }),
          person(112, 'Caio Villela', { groups: [{ id_group: 12, name: 'Financeiro' }] }),
        ],
      },
      {
        id_provider: 4,
        id_provider_portal: 14,
        name: 'Sobe & Desce Elevadores',
        photo: '',
        phone: '(11) 4000-2004',
        activities: [{ activitie: 'Manutenção de elevadores' }],
        users: [person(113, 'Edson Prates', { groups: [{ id_group: 13, name: 'Plantão técnico' }] })],
      },
    ],
    adminUnitUsers: [person(111, 'Mônica Arruda')],
  },
  2: {
    manager: manager('Síndico profissional'),
    boardMembers: [],
    employees: [],
    providers: [],
    adminUnitUsers: [],
  },
  3: {
    boardMembers: [],
    employees: [person(121, 'Benedito Ramos', { groups: [staff], work_details: { work_activities: 'Portaria' } })],
    providers: [],
    adminUnitUsers: [],
  },
  4: { boardMembers: [], employees: [], providers: [], adminUnitUsers: [] },
  5: { boardMembers: [], employees: [], providers: [], adminUnitUsers: [] },
});

/**
 * The data taken from the platform hides the function of the same name above, so the route answers
 * from the platform's current state and not from a fresh copy.
 */
export function routes(api: Api, { data }: Platform) {
  api.get('/portal/:id/about', c => {
    // The id in the path is text, hence the conversion. The lookup below uses the id of the portal
    // that was found, not the one asked for.
    const { id_portal } = portalOf(c, Number(c.req.param('id')));
    // The whole administration goes under users. JSON leaves out what is undefined, so portal 3
    // answers without a manager.
    return c.json({ users: data.about[id_portal] });
  });
}
