// What users register as theirs: vehicles, pets, and the phones on which they use the app.
import { refusal, signedIn, type Api, type Call } from './api.ts';
import type { Platform } from './platform.ts';
import type { Pet, User, Vehicle } from './users.ts';

const options = (labels: Record<string, string>) => Object.entries(labels).map(([code, label]) => ({ code, label }));
const brands =
  'BMW, BYD, Chevrolet, Fiat, Ford, Honda, Hyundai, Jeep, Nissan, Renault, Toyota, Volkswagen, Yamaha'.split(', ');

export const vehicleOptions = {
  types: options({ Automobile: 'Automóvel', Motorcycle: 'Motocicleta', Bicycle: 'Bicicleta', Other: 'Outro' }),
  brands: brands.map((brand, i) => ({ id_vehicle_brand: i + 1, brand })),
  colors: options({
    white: 'Branco',
    silver: 'Prata',
    gray: 'Cinza',
    black: 'Preto',
    red: 'Vermelho',
    blue: 'Azul',
    green: 'Verde',
  }),
};

export const petOptions = {
  types: ['Cachorro', 'Gato', 'Pássaro', 'Peixe', 'Outro'].map((type, i) => ({ id_pet_type: i + 1, type })),
  genders: options({ M: 'Macho', F: 'Fêmea' }),
  sizes: options({ small: 'Pequeno', medium: 'Médio', large: 'Grande' }),
};

interface VehicleForm extends Pick<Vehicle, 'model' | 'license_plate' | 'additional_information'> {
  type: string;
  id_vehicle_brand: number | '';
  color: string;
  armored: boolean | '';
}

interface PetForm extends Pick<Pet, 'name' | 'characteristics'> {
  id_pet_type: number | '';
  gender: string;
  size: string;
  /** The uuids of the uploaded pictures. */
  file: string[] | '' | null;
}

function toVehicle({
  model,
  license_plate,
  additional_information,
  ...form
}: VehicleForm): Omit<Vehicle, 'id_vehicle'> {
  const type = vehicleOptions.types.find(({ code }) => code === form.type);
  if (!type || !model) throw refusal(422, 'Informe o tipo e o modelo do veículo.');
  return {
    type,
    brand: vehicleOptions.brands.find(({ id_vehicle_brand }) => id_vehicle_brand === form.id_vehicle_brand) ?? null,
    color: vehicleOptions.colors.find(({ code }) => code === form.color) ?? null,
    model,
    license_plate,
    additional_information,
    armored: !!form.armored,
  };
}

function toPet({ name, characteristics, file, ...form }: PetForm, { data }: Platform): Omit<Pet, 'id_pet' | 'photo'> {
  const type = petOptions.types.find(({ id_pet_type }) => id_pet_type === form.id_pet_type);
  if (!type || !name) throw refusal(422, 'Informe o animal e o nome.');
  const picture = data.files.find(({ uuid }) => uuid === file?.[0]);
  return {
    type,
    name,
    gender: petOptions.genders.find(({ code }) => code === form.gender) ?? null,
    size: petOptions.sizes.find(({ code }) => code === form.size) ?? null,
    characteristics,
    ...(picture && { photo: picture.url }),
  };
}

export function routes(api: Api, platform: Platform) {
  let last = 100;

  function register(name: string, key: keyof User, id: string, read?: (form: never, platform: Platform) => object) {
    const list = (c: Call) => signedIn(c)[key] as object[];
    const find = (c: Call) => {
      const found = list(c).find(record => (record as Record<string, unknown>)[id] === Number(c.req.param('id')));
      if (!found) throw refusal(404, 'Este cadastro não existe mais.');
      return found;
    };
    if (read) {
      api.post(`/me/${name}`, async c => {
        const record = { [id]: ++last, photo: '', ...read(await c.req.json<never>(), platform) };
        list(c).push(record);
        return c.json(record);
      });
      api.put(`/me/${name}/:id`, async c => c.json(Object.assign(find(c), read(await c.req.json<never>(), platform))));
    }
    api.delete(`/me/${name}/:id`, c => {
      list(c).splice(list(c).indexOf(find(c)), 1);
      return c.body(null, 204);
    });
  }
  register('vehicle', 'vehicles', 'id_vehicle', toVehicle);
  register('pet', 'pets', 'id_pet', toPet);
  register('device', 'devices', 'id_device');
}
