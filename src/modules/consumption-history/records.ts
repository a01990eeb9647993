/** A unit whose meters the user may see. */
export interface ConsumptionUnit {
  id_unit: number;
  name?: string;
  division?: string;
}

/** What a meter has counted in a year: water, say, or gas. */
export interface ConsumptionHistoryEntry {
  title: string;
  /** Whether there is something of the year before. */
  has_previous?: boolean;
  graphic?: {
    /** From January on, beside the same months of the year before. */
    months?: { previous_quantity?: number | null; current_quantity?: number | null }[];
    average?: { previous?: string | null; current?: string | null };
  };
  list?: { months?: ConsumptionReading[] };
}

export interface ConsumptionReading {
  month: string;
  year: number | string;
  reading_previous: number;
  reading_current: number;
  quantity: number;
  reading_date: string;
  /** The address of a photo of the meter. */
  image?: string | null;
}
