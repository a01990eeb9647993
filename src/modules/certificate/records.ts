/** What the platform certifies of a unit, in a file of its own. */
export interface Certificate {
  id_certificate: number;
  unit?: { nameWithDivision: string } | null;
  type: string;
  user?: { name: string } | null;
  emission_date: string;
}

export const titleOf = ({ unit, type }: Certificate) => unit?.nameWithDivision || type;
