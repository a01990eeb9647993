/** Ties a record of the platform, the "gateway", to one of an external system, the "vendor". */
export interface ConnectorLink {
  /** Names the stored link. */
  id?: number | string;
  /** What kind of records it ties: "division", "unit" and so on. */
  group: string;
  id_vendor: string;
  id_gateway: number;
  unique_id: string;
}

type Id = number | string | null | undefined;

/** A new link. Undefined when one of the records lacks what it takes. */
export function connectorLink(group: string, id_gateway: Id, id_vendor: Id, unique_id: Id): ConnectorLink | undefined {
  const [vendor, unique] = [id_vendor, unique_id].map(id => String(id ?? ''));
  if (!vendor || !unique || !(Number(id_gateway) > 0)) return undefined;
  return { group, id_vendor: vendor, id_gateway: Number(id_gateway), unique_id: unique };
}
