// The common areas that can be booked.
import { drawPlace } from './pictures.ts';

/**
 * Draws three pictures per place, labelled for example 'quadra 1' to 'quadra 3'. They are embedded
 * as data addresses, where a raw # in the SVG would cut the content short, hence the encoding.
 */
const photos = (name: string) =>
  [1, 2, 3].map(number => `data:image/svg+xml,${encodeURIComponent(drawPlace(`${name} ${number}`))}`);

/**
 * Names the fields that the server itself reads.
 */
export interface Resource {
  id_resource: number;
  id_portal: number;
  name: string;
  /**
   * An inactive area stays in the list, but booking it is refused.
   */
  active: boolean;
  capacity?: number;
  has_guest_list: boolean;
  /**
   * If set, a booking needs the terms accepted, and the rules can be fetched. An area without it
   * answers 404 there.
   */
  rules?: string;
  requester_required?: boolean;
  /** Its doors open for whoever has booked it. */
  access_control: boolean;
  /** What a booking costs. */
  fee: number;
  /**
   * Lets descriptive fields such as `description` or `reservation_type` travel to the client
   * without being declared here.
   */
  [field: string]: unknown;
}

/**
 * Spread first in each area, so that later fields can override it: 54 turns off access control,
 * and 55 also `active`.
 */
const usual = { id_portal: 1, active: true, access_control: true, can_book: true, number_simultaneous_booking: 1 };

/**
 * The fields for times follow `reservation_type`: 'scheduled_times' lists intervals, 'fixed_time'
 * has a duration within opening hours, 'free' has the hours alone, and 'all_day' has none. A fee
 * of 0 means that no fee information is sent.
 */
export const data = (): Resource[] => [
  {
    ...usual,
    id_resource: 51,
    name: 'Salão de festas',
    description: 'Com cozinha, som e mesas para 60 pessoas.\nA limpeza está incluída na taxa.',
    hint: 'O título aparece na portaria, para os seus convidados.',
    area: 140,
    capacity: 60,
    files: photos('salão'),
    cancel_limit: 2,
    limit_cancel_measure: 'dia',
    schedule_limit: 48,
    rules: 'regras-salao.pdf',
    has_guest_list: true,
    reservation_type: 'scheduled_times',
    duration_schedule: [
      { start: '10:00', end: '16:00' },
      { start: '18:00', end: '00:00' },
    ],
    fee: 250,
    fill_request_reservation: true,
    requester_required: true,
  },
  {
    ...usual,
    id_resource: 52,
    name: 'Churrasqueira',
    description: '',
    area: 35,
    capacity: 15,
    files: [],
    cancel_limit: 12,
    limit_cancel_measure: 'hora',
    schedule_limit: 2,
    has_guest_list: true,
    reservation_type: 'fixed_time',
    duration: '04:00',
    startAvailableTime: '09:00',
    endAvailableTime: '22:00',
    fee: 80,
  },
  {
    ...usual,
    id_resource: 53,
    name: 'Quadra de tênis',
    description: 'Traga a sua raquete. Solado claro, por favor.',
    files: photos('quadra'),
    has_guest_list: false,
    reservation_type: 'free',
    startAvailableTime: '07:00',
    endAvailableTime: '21:00',
    fee: 0,
  },
  {
    ...usual,
    id_resource: 54,
    access_control: false,
    name: 'Espaço de mudanças',
    description: 'Elevador de serviço reservado o dia todo.',
    files: [],
    has_guest_list: false,
    reservation_type: 'all_day',
    fee: 0,
  },
  {
    ...usual,
    id_resource: 55,
    access_control: false,
    name: 'Sauna',
    description: 'Em manutenção até janeiro.',
    active: false,
    files: [],
    has_guest_list: false,
    reservation_type: 'scheduled_times_per_day',
    duration_schedule_per_day: [{ day: 'Saturday', intervals: [{ inicio: '16:00', termino: '20:00' }] }],
    fee: 0,
  },
];
