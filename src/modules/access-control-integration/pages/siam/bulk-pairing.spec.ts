import { BulkPairing, type BulkRecord } from './bulk-pairing';
import { peopleFromSiam, peopleToSiam } from './bulk-pairings';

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

  it('takes what is proposed for the partner of a pair of which no more is told', () => {
    const toSiam = new BulkPairing(peopleToSiam());
    toSiam.load(lists([{ id_user_unit: 1, is_linked: true, suggested: 7 }]));
    expect(toSiam.partnerOf(toSiam.rows()[0]!)).toBe(vendor[7]);
    expect(toSiam.body()).toEqual({});

    const fromSiam = new BulkPairing(peopleFromSiam());
    const units = { 5: { id_unit: 5 }, 6: { id_unit: 6, suggested: 9 } };
    const people = {
      7: { id_user_unit: 7, is_linked: true, id_gateway: 5 },
      8: { id_user_unit: 8, id_gateway: 5 },
      // That it is the second unit only the unit itself tells.
      9: { id_user_unit: 9, suggested: true },
      10: { id_user_unit: 10, suggested: 6 },
    };
    fromSiam.load({ vendor: people, gateway: units });
    expect(fromSiam.rows().map(row => [fromSiam.statusOf(row), fromSiam.partnerOf(row)])).toEqual([
      ['compatibilized', units[5]],
      ['suggested', units[5]],
      ['suggested', units[6]],
      ['suggested', units[6]],
    ]);
    expect(Object.keys(fromSiam.body())).toEqual(['8-5', '9-6', '10-6']);
  });

  it('leaves unassigned whose proposed partner the user has given to somebody else', () => {
    const pairing = new BulkPairing(peopleToSiam());
    pairing.load(lists([{ id_user_unit: 1, suggested: 7 }, { id_user_unit: 2 }]));
    const [one, two] = pairing.rows() as [BulkRecord, BulkRecord];
    expect([one, two].map(row => pairing.statusOf(row))).toEqual(['suggested', 'unassigned']);
    pairing.choose([two], vendor[7]!);
    expect([one, two].map(row => pairing.statusOf(row))).toEqual(['unassigned', 'compatibilized']);
  });
});
