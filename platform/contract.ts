// The condominium's contracts with its suppliers.
import { day, memberOf, paged, refusal, type Api, type Call } from './api.ts';
import { paper } from './files.ts';
import type { Platform } from './platform.ts';

/**
 * Lists a portal's contracts, running or closed, shows a single one and hands out its attachment.
 * The sample rows give their dates in months, which become calendar dates when the data is made.
 * Whether a contract is closed is stored nowhere: each listing compares its end with today.
 */
interface ProviderContract {
  id_provider_contract: number;
  id_portal: number;
  name: string;
  provider: string;
  start: string;
  /**
   * Null for a contract that goes on until somebody ends it; the list counts it as running.
   */
  end: string | null;
  value: number;
  contract_type: string;
  payment_type: string;
  description: string;
  /**
   * Null means no attachment, and the file route then answers 404.
   */
  id_file: number | null;
  show_lgpd_message: boolean;
}

/** Begun and ended so many months ago; those without an end go on until somebody ends them. */
const contracts: [name: string, provider: string, value: number, began: number, ended?: number][] = [
  ['Manutenção dos elevadores', 'Elevadores Primavera', 2890, 30],
  ['Portaria 24 horas', 'Guarda Serena Portarias', 31450.5, 14, -10],
  ['Jardinagem e poda', 'Verde Perto Paisagismo', 1180, 8, -4],
  ['Limpeza da caixa-d’água', 'Água Clara Higienização', 940, 5, -7],
  ['Seguro predial', 'Corretora Porto Manso', 18700, 9, -3],
  ['Internet das áreas comuns', 'Rede do Bairro', 219.9, 40],
  ['Administração do condomínio', 'Administradora Horizonte', 4350, 26],
  ['Piscineiro', 'Azul Piscinas', 860, 3, -9],
  ['Pintura da fachada', 'Irmãos Peixoto Pinturas', 148000, 29, 18],
  ['Portaria noturna', 'Vigia Noite Serviços', 17600, 52, 14],
  ['Dedetização', 'Lar Limpo Controle de Pragas', 780, 27, 15],
  ['Reforma do salão de festas', 'Construtora Pátio Novo', 62300, 22, 16],
];

/**
 * A month counts as 30 days, and a negative `ended` lies in the future. 'Portaria 24 horas', with
 * 14 and -10, begins 420 days ago and ends in 300 days.
 */
export const data = (): ProviderContract[] =>
  contracts.map(([name, provider, value, began, ended], i) => ({
    id_provider_contract: 510 + i,
    id_portal: 1,
    name,
    provider,
    start: day(-began * 30),
    end: ended === undefined ? null : day(-ended * 30),
    value,
    contract_type: i % 5 === 4 ? 'Obra ou serviço avulso' : 'Prestação de serviços',
    payment_type: ended === undefined ? 'Automática' : 'Com nova aprovação em assembleia',
    description: i % 3 ? '' : 'Atendimento em dias úteis, das 8h às 18h.\nEmergências a qualquer hora.',
    id_file: i % 4 === 2 ? null : 900 + i,
    show_lgpd_message: i % 2 === 1,
  }));

export function routes(api: Api, { data }: Platform) {
  // Looks for the contract first, because membership is checked in the contract's own portal and
  // not in one that the request names.
  const find = (c: Call) => {
    const contract = data.contract.find(found => found.id_provider_contract === Number(c.req.param('id')));
    if (!contract) throw refusal(404, 'Contrato não encontrado.');
    // Called only for its refusal; its result isn't needed.
    memberOf(c, contract.id_portal);
    return contract;
  };

  api.get('/provider-contract', c => {
    const { id_portal } = memberOf(c);
    const today = day(0);
    // Anything but 'closed', a missing status included, lists the running contracts.
    const closed = c.req.query('status') === 'closed';
    // Dates are compared as text, so this relies on `day` writing them in an order that sorts by
    // time. A contract that ends today is still running. The `!!` makes a missing end a real
    // false, which the strict comparison with `closed` needs.
    const rows = data.contract.filter(
      contract => contract.id_portal === id_portal && (!!contract.end && contract.end < today) === closed,
    );
    return paged(c, rows, ({ name, provider }) => `${name} ${provider}`);
  });
  api.get('/provider-contract/:id', c => c.json(find(c)));
  api.get('/provider-contract/:id/file', c => {
    // `id_file` only decides whether there is an attachment; the paper itself is made from the
    // contract's name.
    const { id_file, name } = find(c);
    if (!id_file) throw refusal(404, 'Este contrato não tem anexo.');
    return c.json(paper(name));
  });
}
