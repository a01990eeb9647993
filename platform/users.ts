// The people of the demo condominiums, each with an account of the platform.
import { portrait } from './files.ts';

export interface User {
  id_user: number;
  /** Sent as `Authorization`, without a scheme word. */
  token: string;
  session: string;
  /** The login e-mail. */
  user: string;
  password: string;
  name: string;
  first_name: string;
  last_name: string;
  social_name: string;
  photo: string;
  type: 'individual' | 'legal_entity';
  email: string;
  date_of_birth: string;
  gender: 'F' | 'M' | '';
  occupation: string;
  documents: { cpf?: string; rg?: string; cnpj?: string };
  phones: { type: string; number: string }[];
  email_preferences: Preferences;
  notification_push: Preferences;
  can_change_password_and_preferences: boolean;
  vehicles: Vehicle[];
  pets: Pet[];
  devices: {
    id_device: number;
    app: string;
    manufacturer: string;
    model: string;
    platform: string;
    version: string;
    created: string;
  }[];
  /** What the user has declared not to have or need. */
  vehicles_ignore: boolean;
  pets_ignore: boolean;
  other_users_ignore: boolean;
  request_access_device_ignore: boolean;
  has_real_estate: boolean;
  temporary_tenant: boolean;
  app_settings: { colors?: Colors };
  facial_entry_image?: string;
  voip_token?: string;
  last_app_review?: { score: number };
  /** Whose accesses the user may see besides the own ones, by `id_unit`. */
  units?: number[];
}

interface Preferences {
  option: 'all' | 'none' | 'selecteds';
  operations: string[];
}

export interface Vehicle {
  id_vehicle: number;
  type: { code: string; label: string };
  brand: { id_vehicle_brand: number; brand: string } | null;
  color: { code: string; label: string } | null;
  model: string;
  license_plate: string;
  additional_information: string;
  armored: boolean;
}

export interface Pet {
  id_pet: number;
  type: { id_pet_type: number; type: string };
  name: string;
  gender: { code: string; label: string } | null;
  size: { code: string; label: string } | null;
  characteristics: string;
  photo: string;
}

interface Colors {
  primary?: string;
  secondary?: string;
  tertiary?: string;
  success?: string;
  warning?: string;
  danger?: string;
  meeting?: { open?: string; to_open?: string; closed?: string };
  menu?: string[];
}

/** The accounts to try the app with, by `id_user`. */
export const accounts = {
  resident: 1,
  manager: 2,
  gatekeeper: 3,
  owner: 4,
  newcomer: 5,
  lockerMaker: 29,
  doorMaker: 30,
};
export type Account = keyof typeof accounts;

const people: [first: string, last: string, gender: 'F' | 'M', born: string, occupation: string][] = [
  ['Ana Beatriz', 'Souza', 'F', '1988-04-12', 'Arquiteta'],
  ['Carlos Eduardo', 'Ferreira', 'M', '1971-09-30', 'Administrador'],
  ['João Batista', 'Lima', 'M', '1979-06-24', 'Porteiro'],
  ['Helena', 'Prado', 'F', '1963-01-18', 'Professora aposentada'],
  ['Lucas', 'Martins Almeida', 'M', '1996-11-03', ''],
  ['Marcelo', 'Souza', 'M', '1986-02-27', 'Engenheiro civil'],
  ['Fernanda', 'Oliveira Ramos', 'F', '1990-07-08', 'Dentista'],
  ['Paulo Henrique', 'Nogueira', 'M', '1958-12-01', 'Comerciante'],
  ['Juliana', 'Castro Mendes', 'F', '1993-03-15', 'Designer'],
  ['Ricardo', 'Barbosa', 'M', '1982-08-19', 'Advogado'],
  ['Patrícia', 'Gomes da Silva', 'F', '1977-05-22', 'Enfermeira'],
  ['Thiago', 'Azevedo', 'M', '1991-10-10', 'Programador'],
  ['Sônia', 'Moraes', 'F', '1949-04-05', 'Aposentada'],
  ['Rafael', 'Teixeira Pinto', 'M', '1985-06-13', 'Fisioterapeuta'],
  ['Camila', 'Rocha', 'F', '1995-09-27', 'Jornalista'],
  ['Antônio', 'Carvalho', 'M', '1954-02-11', 'Contador'],
  ['Larissa', 'Duarte', 'F', '1998-12-20', 'Estudante'],
  ['Gustavo', 'Monteiro', 'M', '1980-01-31', 'Piloto'],
  ['Regina', 'Cavalcanti', 'F', '1966-07-17', 'Psicóloga'],
  ['Felipe', 'Andrade Lopes', 'M', '1989-11-25', 'Fotógrafo'],
  ['Marina', 'Correia', 'F', '1984-08-02', 'Bióloga'],
  ['Eduardo', 'Tanaka', 'M', '1975-03-09', 'Médico'],
  ['Débora', 'Freitas', 'F', '1992-05-14', 'Veterinária'],
  ['Sérgio', 'Pacheco', 'M', '1961-10-28', 'Músico'],
  ['Beatriz', 'Ferreira', 'F', '2003-04-30', 'Estudante'],
  ['Vinícius', 'Rezende', 'M', '1987-09-06', 'Chef de cozinha'],
  ['Cecília', 'Nunes', 'F', '1978-01-09', 'Tradutora'],
  ['Otávio', 'Bastos Leal', 'M', '1990-12-12', 'Ator'],
  ['Iracema', 'Dantas', 'F', '1983-02-16', 'Técnica de armários'],
  ['Hélio', 'Sampaio', 'M', '1974-11-08', 'Técnico de portões'],
];

/** A CPF with valid check digits, from a range that is nobody's. */
function cpf(id: number) {
  const digits = [...String(100 + id).padStart(9, '0')].map(Number);
  for (const length of [9, 10]) {
    const rest = digits.reduce((sum, digit, i) => sum + digit * (length + 1 - i), 0) % 11;
    digits.push(rest < 2 ? 0 : 11 - rest);
  }
  return digits.join('').replace(/(...)(...)(...)(..)/, '$1.$2.$3-$4');
}

/** An account with everything that every account has. The index is its place among them all. */
export function person(
  [first_name, last_name, gender, date_of_birth, occupation]: (typeof people)[number],
  index: number,
): User {
  const id_user = index + 1;
  const name = `${first_name} ${last_name}`;
  const login = (index < 5 ? first_name.split(' ')[0]! : name)
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replaceAll(' ', '.');
  return {
    id_user,
    name,
    first_name,
    last_name,
    gender,
    date_of_birth,
    occupation,
    token: `demo-token-${id_user}`,
    session: `demo-session-${id_user}`,
    user: `${login}@example.com`,
    email: `${login}@example.com`,
    password: 'condominio',
    social_name: '',
    photo: portrait(name),
    type: 'individual',
    documents: { cpf: cpf(id_user), rg: `${10 + id_user}.345.678-${id_user % 10}` },
    phones: [{ type: 'cellphone', number: `(11) 90000-${String(1000 + id_user)}` }],
    email_preferences: { option: 'all', operations: [] },
    notification_push: { option: 'all', operations: [] },
    can_change_password_and_preferences: true,
    vehicles: [],
    pets: [],
    devices: [],
    vehicles_ignore: false,
    pets_ignore: false,
    other_users_ignore: false,
    request_access_device_ignore: false,
    has_real_estate: false,
    temporary_tenant: false,
    app_settings: {},
  };
}

export function data(): User[] {
  const users = people.map(person);
  const change = (account: Account, changes: Partial<User>) => Object.assign(users[accounts[account] - 1]!, changes);
  change('resident', {
    units: [1106],
    facial_entry_image: portrait('Ana Beatriz Souza'),
    vehicles: [
      {
        id_vehicle: 1,
        type: { code: 'Automobile', label: 'Automóvel' },
        brand: { id_vehicle_brand: 6, brand: 'Honda' },
        color: { code: 'silver', label: 'Prata' },
        model: 'Fit',
        license_plate: 'ABC1D23',
        additional_information: 'Vaga 42',
        armored: false,
      },
    ],
    pets: [
      {
        id_pet: 1,
        type: { id_pet_type: 1, type: 'Cachorro' },
        name: 'Paçoca',
        gender: { code: 'M', label: 'Macho' },
        size: { code: 'small', label: 'Pequeno' },
        characteristics: 'Vira-lata caramelo, muito dócil',
        photo: '',
      },
    ],
    devices: [
      {
        id_device: 1,
        app: 'Condomínio',
        manufacturer: 'Samsung',
        model: 'Galaxy A54',
        platform: 'Android',
        version: '15',
        created: '2026-02-10 09:12:00',
      },
    ],
  });
  change('manager', {
    app_settings: {
      colors: {
        primary: '#1f6f5c',
        secondary: '#d9822b',
        meeting: { open: '#2e8b57', to_open: '#d9822b', closed: '#7d8590' },
        menu: ['#1f6f5c', '#d9822b', '#35607f', '#8a4f7d', '#5b7f2b', '#a8483f'],
      },
    },
  });
  change('gatekeeper', { facial_entry_image: portrait('João Batista Lima') });
  change('owner', { has_real_estate: true });
  change('newcomer', { photo: '', phones: [], documents: {} });
  return users;
}

/** A user as the app receives its own record. */
export const ownRecord = ({ password: _, ...user }: User) => user;
