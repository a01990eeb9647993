import type { Division } from '@/providers/structure.provider';

/** Who may see a document: "all", "profile", "administration", "user", "division" or "manager", and how the platform names it. */
interface DocumentAccessLevel {
  code: string;
  label: string;
}

/** A file that the management has posted for the people of the portal. */
export interface PortalDocument {
  id_document: number;
  name: string;
  /** The name of its directory. */
  type?: string | null;
  id_document_type?: number;
  /** The day that it is about, as the platform writes it. */
  document_date?: string | null;
  /** When it was posted. */
  created?: string;
  description?: string | null;
  access_level?: DocumentAccessLevel | null;
  /** The people, groups or places that its level is about; there may be an empty text in place of the others. */
  profiles?: string[] | '' | null;
  groups?: DocumentGroup[] | '' | null;
  users?: DocumentUser[] | '' | null;
  divisions?: Division[] | '' | null;
  /** The platform's words for who may see it. */
  who_can_access?: string[] | null;
  /** The size is in kilobytes. The address comes on request. */
  file?: { uuid: string; type?: string; size?: number; url?: string } | null;
}

/** What the user has changed of a document. Without a record it has been removed. */
export interface DocumentChange {
  now?: PortalDocument;
}

export interface DocumentUser {
  id_user: number;
  name: string;
  photo?: string;
}

interface DocumentGroup {
  id_group: number;
  name: string;
}

/** A directory of documents, which the user knows as a category. */
export interface DocumentType {
  id_document_type: number;
  name: string;
  active: boolean;
  count_documents: number;
}

/** Whom a document may be meant for. */
export interface DocumentAccessOptions {
  profiles?: string[] | null;
  groups?: DocumentGroup[] | null;
  access_levels?: DocumentAccessLevel[] | null;
}

/** What the portal lets the user do with documents, and know of them. */
export interface DocumentConfiguration {
  has_manager_access: boolean;
  resident_hide_document_date: boolean;
}
