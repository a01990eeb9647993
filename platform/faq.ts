// A portal's questions and answers.
import { term } from './about.ts';
import { paged, portalOf, type Api } from './api.ts';
import type { Platform } from './platform.ts';

/**
 * The order matters, because `data` gives each portal a run from the top. An entry added at the
 * end, after these 22, reaches no portal unless the slice grows too; one inserted higher up pushes
 * the last entry out of each portal's run. The text with `term` is put together once, when the
 * module loads.
 */
const entries: [question: string, answer: string][] = [
  [
    'Como reservo o salão de festas?',
    'Abra Reservas, escolha o salão e um dia livre no calendário.\nA taxa vem no boleto do mês seguinte.',
  ],
  ['Até que horas posso fazer barulho?', 'Das 8h às 22h. Aos domingos e feriados, a partir das 9h.'],
  [
    'Quando posso fazer obras no apartamento?',
    'De segunda a sexta, das 9h às 17h.\nEnvie antes o projeto e a ART pelo app, em Mensagens.',
  ],
  ['Como recebo a segunda via do boleto?', 'Em Boletos, toque no mês e em "Baixar".'],
  ['Posso entrar na piscina com visitas?', 'Sim, com até duas por apartamento, nos dias de semana.'],
  ['Onde deixo o lixo reciclável?', 'Nos contêineres azuis da garagem, ao lado do elevador de serviço.'],
  ['Como autorizo a entrada de um visitante?', 'Em Portaria, toque em "+" e informe o nome e o dia da visita.'],
  ['Minha encomenda chegou?', 'O app avisa assim que a portaria a recebe. Retire-a até as 22h.'],
  ['Quem cuida dos elevadores?', 'A manutenção é mensal. Em uma parada, ligue para a portaria: ramal 9.'],
  ['Posso ter animais de estimação?', 'Sim. Nas áreas comuns, sempre na guia e pelo elevador de serviço.'],
  [
    'Como troco a minha vaga de garagem?',
    'As vagas são sorteadas a cada dois anos. Trocas entre vizinhos são livres: avise a administração.',
  ],
  ['Onde encontro a convenção e o regimento?', 'Em Documentos, na pasta "Convenção e regimento".'],
  ['Como peço uma nova tag do portão?', 'Em Solicitação de Tags. Ela fica pronta em três dias úteis.'],
  ['Quando é a próxima assembleia?', 'A data e a pauta ficam em Assembleia, com dez dias de antecedência.'],
  ['Posso votar sem ir à assembleia?', 'Sim, pelo app, enquanto a votação do item estiver aberta.'],
  ['Quem é o síndico?', `Carlos Eduardo Ferreira, eleito até ${term}.`],
  ['Como aviso sobre um vazamento?', 'Ligue para a portaria na hora e registre uma mensagem com fotos.'],
  ['A academia tem professor?', 'Às terças e quintas, das 18h às 21h.'],
  ['Posso carregar o carro elétrico?', 'Há duas tomadas no subsolo 1. O consumo é medido e vem no boleto.'],
  ['Como cadastro quem mora comigo?', 'No menu, em "Outros usuários", escolha o apartamento e toque em "+".'],
  ['Onde ficam os achados e perdidos?', 'Na portaria, por noventa dias.'],
  ['Há Wi-Fi nas áreas comuns?', 'Sim, no salão, na academia e na piscina. A senha está no mural do elevador.'],
];

/**
 * Portal 1 gets 24 - 2 = 22 entries, the whole list; portal 2 gets 20 and portal 3 gets 18, which
 * makes 60 rows in one flat array. Each row is a new object carrying its `id_portal`, so changing
 * one portal's answer leaves the others and `entries` alone.
 */
export const data = () =>
  [1, 2, 3].flatMap(id_portal =>
    entries.slice(0, 24 - 2 * id_portal).map(([question, answer]) => ({ id_portal, question, answer })),
  );

export function routes(api: Api, { data }: Platform) {
  // The rows of all portals share one array, so the filter is what keeps a portal to its own
  // questions. `paged` is given question and answer joined as the text of an entry, so words from
  // either part count.
  api.get('/faq', c => {
    const { id_portal } = portalOf(c);
    return paged(
      c,
      data.faq.filter(entry => entry.id_portal === id_portal),
      ({ question, answer }) => `${question} ${answer}`,
    );
  });
}
