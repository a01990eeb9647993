import { BulkPairing, type BulkRecord } from './bulk-pairing';

describe('a bulk pairing', () => {
  const vendor = Object.fromEntries([7, 8, 9].map(id => [id, { id_user_unit: id }]));
  const lists = (rows: BulkRecord[]) => ({ vendor, gateway: Object.fromEntries(rows.map((row, i) => [i, row])) });
  const paired = (id: number, id_vendor: number) => ({ id_user_unit: id, is_linked: true, link: { id_vendor } });

  it('keeps what the user has decided when the lists come anew, unless others have paired it meanwhile', () => {
    const pairing = new BulkPairing({ side: 'gateway', id: 'id_user_unit', choiceId: 'id_user_unit', oneToOne: true });
    pairing.load(lists([1, 2, 3, 4].map(id => ({ id_user_unit: id }))));
    const [one, two, three, four] = pairing.rows() as [BulkRecord, BulkRecord, BulkRecord, BulkRecord];
    pairing.choose([one], 'new');
    pairing.choose([two], vendor[7]!);
    pairing.choose([three], vendor[8]!);
    pairing.choose([four], 'new');

    // The first has a partner by now, who is the one that was to be the second's.
    pairing.load(lists([paired(1, 7), { id_user_unit: 2 }, { id_user_unit: 3 }, { id_user_unit: 4 }]));
    expect(pairing.body()).toEqual({
      '3-8': { id_vendor: 8, id_gateway: 3 },
      '4--1': { id_vendor: '-1', id_gateway: 4 },
    });
  });
});
