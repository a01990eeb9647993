import type { Observable } from 'rxjs';
import type { ApplicationCategory } from '@/app/records';
import type { VendorUser } from '@/modules/select-user/pages/index/select-user.page';
import type { Action } from '@/providers/page.provider';
import type { InputRequestEvent } from '@/providers/input-request.provider';
import type { Matching, PairingRow } from './pairing';
import type { Relay } from './relay';
import type { Commands } from './save';

/** A record of an external system. */
export interface VendorRecord extends VendorUser {
  /** Its name in the links. */
  unique_id?: string | number | null;
}

/** What a page pairs, and how. */
export interface PairingConfig<Own, Vendor extends VendorRecord> extends Matching<Own, Vendor> {
  /** The kind of the external system. */
  category: ApplicationCategory;
  /** Its commands go to the one installation, not just to the portal. */
  byInstall?: boolean;
  /** What it is called. Otherwise it has its application's name. */
  system?: string;
  /** The kind of the links. */
  group: string;

  /** Loads the platform's records, and what else the page needs. */
  load: (relay: Relay) => Observable<Own[] | null>;
  /** The commands that list and create the external records. */
  all: InputRequestEvent;
  create: InputRequestEvent;
  /** What this system does in its own way. */
  commands?: (relay: Relay) => Partial<Commands<Own, Vendor>>;

  ownText: (own: Own) => string;
  /** The name that stands above `ownText`, where that text does not begin with one. */
  ownName?: (own: Own) => string;
  /** The external record's name, unless it is called something else here. */
  vendorText?: (vendor: Vendor) => string;
  /** The picker shows what the rows show in place of the names. */
  choosesByText?: boolean;
  /** The external records are people: the picker shows their documents too. */
  ofPeople?: boolean;

  /** Which rows the page shows, and saves. All, unless it says otherwise. */
  shows?: (own: Own) => boolean;
  /** Why there are none, when the user can do something about it. */
  problem?: () => string | undefined;
  /** What else can be done with a row. */
  actions?: (row: PairingRow<Own, Vendor>) => Action[];

  /**
   * Has a switch with which every choice is saved at once. It may also plan to create what has no record: `creates`. Then
   * `undoes` takes that back when it is switched off. `hidesSave`: there is no button to save meanwhile.
   */
  automatic?: { creates?: boolean; undoes?: boolean; hidesSave?: boolean };
  /** Has a button that plans to create all that have no record. */
  createsAll?: boolean;

  texts: {
    help?: (system: string) => string;
    /** Stands where no external record has been chosen, and where one is to be created. */
    select: string;
    new: string;
    /** What the user is asked. With `removeAll` there is a button for it. */
    create: string;
    remove: string;
    removeAll?: string;
    /** What the user reads meanwhile. */
    creating: string;
    pairing: string;
  };
}
