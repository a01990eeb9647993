// Polls, in messages and in assemblies: who may vote, the votes, and what came out.
import { term } from './about.ts';
import { memberOf, refusal, signedIn, type Api } from './api.ts';
import { userUnits, type Member } from './members.ts';
import type { Data, Platform } from './platform.ts';

export interface Poll {
  id_survey: number;
  uuid: string;
  id_portal: number;
  /** The assembly that the poll belongs to, and the item of its agenda; none for the polls of messages. */
  id_meeting?: number;
  id_agenda_meeting?: number;
  subject: string;
  description?: string;
  type: 'single' | 'multiple';
  /** The most options of one vote. */
  maximum_options?: number;
  change_vote: boolean;
  /**
   * Both times are UTC strings as `toISOString` writes them, since `statusOf` compares them as
   * text. Another format or offset would sort wrongly.
   */
  begin: string;
  end: string;
  canceled?: boolean;
  /** Waits for the assembly's operator. */
  locked?: boolean;
  /**
   * Votes and item ids name an option by its place here, so reordering or removing one would give
   * votes already cast another meaning.
   */
  options: string[];
  /** One for each unit. */
  votes: Vote[];
}

interface Vote {
  id_unit: number;
  id_user: number;
  date_time: string;
  /** The chosen options by their place. */
  options: number[];
}

const HOUR = 60 * 60 * 1000;
/**
 * Negative hours lie in the past, and fractions are fine: -0.3 is 18 minutes ago.
 */
export const inHours = (hours: number) => new Date(Date.now() + hours * HOUR).toISOString();

/** The votes of a portal's units, one letter for each: the chosen option, or a point for none. */
const votesOf = (units: [id_unit: number, id_user: number][], letters: string, hoursAgo = 1): Vote[] =>
  units.flatMap(([id_unit, id_user], i) => {
    // 'a' gives 0 and 'b' 1, while the point comes before the letters and gives a negative number,
    // which drops the unit. Units beyond the last letter count as points. In 'abba.ab..b' the
    // fifth unit has no vote and the tenth has option 1.
    const option = (letters[i] ?? '.').charCodeAt(0) - 'a'.charCodeAt(0);
    return option < 0 ? [] : [{ id_unit, id_user, date_time: inHours(-hoursAgo - i / 60), options: [option] }];
  });

/** Units of the first portal, and who answers for them. */
const neighbours: [number, number][] = [
  ...[7, 8, 9, 10, 11].map((id_user, i): [number, number] => [1101 + i, id_user]),
  ...[12, 13, 14, 15, 16, 17, 18, 19, 20, 21].map((id_user, i): [number, number] => [1201 + i, id_user]),
];

/** A poll that is open now and whose votes may be changed, with what differs. */
const poll = (id_survey: number, subject: string, options: string[], fields: Partial<Poll> = {}): Poll => ({
  id_survey,
  uuid: `votacao-${id_survey}`,
  id_portal: 1,
  subject,
  type: 'single',
  change_vote: true,
  begin: inHours(-24),
  end: inHours(72),
  options,
  votes: [],
  ...fields,
});

/** The polls of messages. */
const inMessages = () => [
  poll(1, 'Qual deve ser o horário da piscina no verão?', ['Das 8h às 20h', 'Das 9h às 21h', 'Das 10h às 22h'], {
    description: 'O novo horário vale de dezembro a março.',
    votes: votesOf(neighbours, 'abba.ab..b'),
  }),
  poll(2, 'O que falta na academia?', ['Esteira', 'Bicicleta', 'Remo', 'Halteres', 'Colchonetes'], {
    description: 'Escolha quantos aparelhos quiser. Os modelos estão em www.example.com/academia',
    type: 'multiple',
    votes: votesOf(neighbours, 'aacde'),
  }),
  poll(3, 'Devemos trocar a iluminação da garagem por LED?', ['Sim', 'Não', 'Me abstenho'], {
    begin: inHours(-700),
    end: inHours(-500),
    votes: votesOf(neighbours, 'aaabaacaa.ab', 510),
  }),
  poll(4, 'Que nome damos ao novo jardim?', ['Jardim das Acácias', 'Jardim do Ipê', 'Praça da Torre'], {
    begin: inHours(48),
    end: inHours(240),
  }),
  poll(5, 'Festa junina no sábado ou no domingo?', ['Sábado', 'Domingo'], { canceled: true }),
];

const motion = ['Aprovo', 'Não aprovo', 'Me abstenho'];
const today = () => ({ id_meeting: 1, begin: inHours(-0.3), end: inHours(3) });
/**
 * Three hours, long over, so these polls are closed and show their results.
 */
const lastTime = () => ({ id_meeting: 3, begin: inHours(-1499), end: inHours(-1496) });

/** The polls of assemblies. */
const inAssemblies = () => [
  poll(
    121,
    'Qual empresa fará a reforma?',
    ['Construtora Horizonte: R$ 184.000,00', 'Pinturas Lima: R$ 171.500,00', 'Nenhuma das duas'],
    {
      ...today(),
      id_agenda_meeting: 12,
      description: 'Os preços incluem o material.\nDetalhes: https://example.com/fachada/precos',
      votes: votesOf(neighbours, 'ab.a.baab', 0.2),
    },
  ),
  poll(122, 'Quais cores devem ser testadas?', ['Areia', 'Cinza-claro', 'Verde-oliva', 'Terracota'], {
    ...today(),
    id_agenda_meeting: 12,
    type: 'multiple',
    maximum_options: 2,
    votes: votesOf(neighbours, 'ab.a', 0.2),
  }),
  poll(131, 'Aprova a taxa extra em dez parcelas?', motion, {
    ...today(),
    id_agenda_meeting: 13,
    change_vote: false,
    votes: votesOf(neighbours, 'aab.a', 0.1),
  }),
  poll(141, 'Aprova as novas regras?', motion, { ...today(), id_agenda_meeting: 14, locked: true }),
  poll(311, `Quem será o síndico até ${term}?`, ['Carlos Eduardo Ferreira', 'Sônia Moraes', 'Em branco'], {
    ...lastTime(),
    id_agenda_meeting: 31,
    votes: votesOf([[1106, 1], ...neighbours], 'aabaacaabaa.a', 1497),
  }),
  poll(321, 'Aprova a chapa única para o conselho?', motion, { ...lastTime(), id_agenda_meeting: 32 }),
  poll(411, 'Como distribuir as sobras?', ['Em dinheiro', 'Em cotas'], {
    id_portal: 4,
    id_meeting: 4,
    id_agenda_meeting: 41,
    begin: inHours(0.1),
    end: inHours(0.2),
  }),
];

export const data = (): Poll[] => [...inMessages(), ...inAssemblies()];

/** Every unit of a portal with its ideal fraction. Together they make one. */
function fractions({ portals }: Data, id_portal: number) {
  const { divisions } = portals.find(portal => portal.id_portal === id_portal)!;
  // The sizes rise by one after every second unit and start again in each division: four units
  // have 10, 10, 11 and 11. Were they the whole portal, the sum would be 42 and the first unit's
  // fraction 10/42, about 0.24.
  const units = divisions.flatMap(({ name, units }) =>
    units.map((unit, i) => ({ id_unit: unit.id_unit, name: `${unit.name} - ${name}`, size: 10 + Math.floor(i / 2) })),
  );
  const whole = units.reduce((sum, { size }) => sum + size, 0);
  return new Map(units.map(({ id_unit, name, size }) => [id_unit, { name, fraction: size / whole }]));
}

/**
 * Cancellation wins over the dates. `begin` belongs to the open time and `end` no longer does: at
 * exactly `end` the poll is closed. `locked` has no status of its own, so whoever accepts votes
 * has to test it as well.
 */
const statusOf = ({ canceled, begin, end }: Poll, now = new Date().toISOString()) =>
  canceled ? 'canceled' : now < begin ? 'scheduled' : now < end ? 'ongoing' : 'closed';

/** The units for which a member votes. */
export const votingUnits = (data: Data, { id_portal, id_user }: Member) =>
  userUnits(data, id_portal).filter(home => home.id_user === id_user && home.responsible);

/** A poll as one of the portal's members sees it. */
export function pollRecord(data: Data, poll: Poll, member: Member) {
  // What is taken out here doesn't reach the client in raw form, above all the votes: until the
  // poll closes, a member learns from this record which of their own units have voted, not what
  // others chose.
  const { options, votes, begin: _, canceled: __, locked: ___, ...plainFields } = poll;
  const status = statusOf(poll);
  const units = fractions(data, poll.id_portal);
  const own = votingUnits(data, member).map(({ id_unit }) => id_unit);
  // By unit, not by person: a vote that somebody else cast for the unit counts as the unit's vote.
  const voted = votes.filter(({ id_unit }) => own.includes(id_unit));
  const show_result = status === 'closed';
  const nameOf = (id: number) => data.users.find(({ id_user }) => id_user === id)!.name;
  // Weighs votes by the ideal fractions of their units. A unit from outside the poll's portal has
  // no entry in `units` and would throw.
  const sum = (some: Vote[]) => some.reduce((sum, { id_unit }) => sum + units.get(id_unit)!.fraction, 0);
  const results = options.map((option, i) => {
    const chosen = votes.filter(vote => vote.options.includes(i));
    // Counts choices, not votes, so the shares add up to one even where several options are
    // allowed. Two votes, one for A and B and one for A alone, make three choices: A gets 2/3 and
    // B 1/3.
    const total = votes.reduce((sum, vote) => sum + vote.options.length, 0);
    // `pct_fraction` divides by the fractions of the units that voted, so with several options it
    // can add up to more than one: in the same example A gets 1. The `|| 1` turns 0/0 into 0 when
    // nobody has voted.
    return { option, chosen, pct: chosen.length / (total || 1), pct_fraction: sum(chosen) / (sum(votes) || 1) };
  });
  // `units` are the member's units still without a vote, `votedUnits` those with one. Item ids
  // hold the poll and the option's place, 12101 for the second option of poll 121, and the vote's
  // route takes them apart again. As all fractions together make one, `fraction_voted` serves as
  // the percentage too.
  return {
    ...plainFields,
    status,
    show_result,
    voting_rule: 'unit',
    voting_rule_label: 'Unidade',
    can_vote: status === 'ongoing' && own.length > 0,
    me_voted: voted.length > 0,
    can_manage: member.role === 'manager',
    can_comment: 1,
    units: own.filter(id => !voted.some(({ id_unit }) => id_unit === id)).map(id => units.get(id)!.name),
    votedUnits: voted.map(({ id_unit, id_user, date_time }) => ({
      unit: units.get(id_unit)!.name,
      name: nameOf(id_user),
      date_time: new Date(date_time).toLocaleString('pt-BR', { dateStyle: 'short', timeStyle: 'short' }),
    })),
    items: results.map(({ option, chosen, pct }, i) => ({
      id_survey_item: poll.id_survey * 100 + i,
      option,
      ...(show_result && { result: { pct, units: chosen.map(({ id_unit }) => units.get(id_unit)!) } }),
    })),
    ...(show_result && {
      result: {
        items: results.map(({ option, chosen, pct, pct_fraction }) => ({
          option,
          percent: pct,
          pct_fraction,
          votes: chosen.map(vote => ({
            nameWithUnit: `${nameOf(vote.id_user)} - ${units.get(vote.id_unit)!.name}`,
          })),
        })),
        amount_voted: votes.length,
        percent_voted: votes.length / units.size,
        amount_not_voted: units.size - votes.length,
        percent_not_voted: 1 - votes.length / units.size,
        fraction_voted: sum(votes),
        fraction_percent_voted: sum(votes),
      },
    }),
  };
}

/** All votes of an assembly. */
export const countVotes = ({ survey }: Data, id_meeting: number) =>
  survey.filter(poll => poll.id_meeting === id_meeting).reduce((sum, { votes }) => sum + votes.length, 0);

export function routes(api: Api, platform: Platform) {
  const { data } = platform;

  api.post('/survey/:id/vote', async c => {
    const member = memberOf(c);
    const poll = data.survey.find(({ id_survey }) => id_survey === Number(c.req.param('id')));
    if (poll?.id_portal !== member.id_portal) throw refusal(404, 'Enquete não encontrada.');
    const chosen = await c.req.json<{ id_survey_item: number }[]>();
    // Undoes the item ids of `pollRecord`: 12101 - 12100 is option 1.
    const options = chosen.map(({ id_survey_item }) => id_survey_item - poll.id_survey * 100);

    // Nothing is awaited from here on, so no other request can change the votes between these
    // checks and the replacement below.
    if (poll.locked || statusOf(poll) !== 'ongoing') throw refusal(403, 'Esta votação não está aberta.');
    const units = votingUnits(data, member).map(({ id_unit }) => id_unit);
    if (!units.length) throw refusal(403, 'Somente o responsável principal da unidade pode votar.');
    if (!options.length) throw refusal(422, 'Escolha ao menos uma opção.');
    if (options.some(option => !poll.options[option])) throw refusal(422, 'Opção desconhecida.');
    // Without a maximum, all options may be chosen: poll 122 allows 2 of its 4, poll 2 all 5.
    const most = poll.type === 'single' ? 1 : poll.maximum_options || poll.options.length;
    if (options.length > most) throw refusal(422, `Escolha no máximo ${most}.`);
    const earlier = poll.votes.filter(({ id_unit }) => units.includes(id_unit));
    if (earlier.length && !poll.change_vote) throw refusal(403, 'O voto desta votação não pode ser alterado.');

    const date_time = new Date().toISOString();
    const { id_user } = signedIn(c);
    // The old votes go before the new ones come, which keeps a unit at one vote; `percent_voted`
    // and `countVotes` count on that.
    poll.votes = poll.votes.filter(vote => !earlier.includes(vote));
    poll.votes.push(...units.map(id_unit => ({ id_unit, id_user, date_time, options })));
    // Subscribers get the total of the whole assembly, not of this poll, and nothing of who chose
    // what. Votes in message polls are not published.
    if (poll.id_meeting)
      platform.publish(`survey:${poll.uuid}`, 'vote_saved', { total_votes: countVotes(data, poll.id_meeting) });
    return c.body(null, 204);
  });
}
