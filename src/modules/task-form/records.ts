/** A form that a manager has drawn for the tasks of a workflow. */
export interface CustomForm {
  id_form: number;
  id_flow: number;
  /** JSON text: the nodes by their keys. "ROOT" names the top ones. */
  data: string;
  form_logic?: FormLogicRule[] | null;
}

export interface CustomFormNode {
  type: { resolvedName: string };
  props: CustomFormProps;
  /** The keys of the nodes inside it. */
  nodes?: string[] | null;
}

/** The settings of a node. Which of them count depends on its type. */
export interface CustomFormProps {
  label?: string;
  helperText?: string;
  description?: string;
  placeholder?: string;
  labelLeft?: boolean;
  required?: boolean;
  visible?: boolean;
  readonly?: boolean;
  /** What is typed, or the kind of a document's number. */
  type?: string;
  rows?: number;
  options?: CustomFormOption[];
  /** "quorvi": the platform has the options. */
  sourceType?: string;
  multiple?: boolean;
  /** Of the options, beside each other or not. */
  position?: string;
  /** Of a group: "horizontal" has its fields side by side. */
  align?: string;
  allowNegative?: boolean;
  decimalScale?: number;
  decimalSeparator?: string;
  thousandSeparator?: string;
  text?: string;
  color?: string;
  fontSize?: number;
  fontWeight?: string | number;
  textAlign?: string;
  variant?: string;
  action?: string;
  idStep?: number;
  idFlow?: number;
  idForm?: number;
}

/** A choice: the key is stored, the value shown. */
export interface CustomFormOption {
  key: string;
  value: string;
}

/** A choice as the platform lists it. */
export interface FieldSourceOption {
  uuid: string;
  label?: string;
}

/** A file of a task: one that was uploaded for it, or one of the condominium's documents. */
export interface CustomFormFileValue {
  type: 'file' | 'client_document';
  /** The upload's uuid or the document's id. */
  value: string | number;
  file: { uuid: string; name?: string; type?: string; url?: string };
}

/** What a form does by itself as it is filled in. */
export interface FormLogicRule {
  active?: boolean;
  id_form: number;
  /** A JSON-logic expression over the values, which are named "form_7.key". */
  condition: unknown;
  then_true?: FormLogicAction[] | null;
  then_false?: FormLogicAction[] | null;
}

export interface FormLogicAction {
  /** "show" or "message"; anything else hides. */
  type: string;
  /** The keys of the fields that it is about. */
  fields: string[];
  message_type?: string;
  message?: string;
}
