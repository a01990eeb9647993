// What a new resident still owes the portal: profile data, declarations and supporting documents.
import { memberOf, refusal, signedIn, type Api } from './api.ts';
import { store, type FileRecord } from './files.ts';
import { userUnits, type Member } from './members.ts';
import type { Data, Platform } from './platform.ts';
import type { User } from './users.ts';

/** One kind of document that the portal asks for, or, without `id_configuration`, any other proof. */
export interface Slot {
  /**
   * The slot with null is matched by uploads that name no configuration, and never counts as a
   * missing document.
   */
  id_configuration: number | null;
  name: string;
  files: { id_file_user_unit_moderation: number; original_name: string; record: FileRecord }[];
}

/** Each thing a profile may lack: its name, and whether it is there. */
const requirements = {
  photo: ['Foto', user => user.photo],
  name: ['Nome', user => user.name],
  cpf: ['CPF', user => user.documents.cpf],
  rg: ['RG', user => user.documents.rg],
  email: ['E-mail', user => user.email],
  occupation: ['Profissão', user => user.occupation],
  date_of_birth: ['Data de nascimento', user => user.date_of_birth],
  phones: ['Telefone', user => user.phones.length],
  gender: ['Gênero', user => user.gender],
  other_users: [
    'Outros usuários',
    (user, member, data) =>
      user.other_users_ignore ||
      userUnits(data, member.id_portal).some(
        ({ id_user, id_unit }) => id_user !== user.id_user && member.homes.some(home => home.id_unit === id_unit),
      ),
  ],
  pets: ['Animais de estimação', user => user.pets_ignore || user.pets.length],
  vehicles: ['Veículos', user => user.vehicles_ignore || user.vehicles.length],
  request_access_device: [
    'Dispositivo de acesso',
    (user, { id_portal }, data) =>
      user.request_access_device_ignore ||
      data.accessDevices.some(request => request.id_owner === user.id_user && request.id_portal === id_portal),
  ],
  supporting_documents: [
    'Documentos comprobatórios',
    (_, { supporting_documents }) => supporting_documents.every(slot => !slot.id_configuration || slot.files.length),
  ],
} satisfies Record<string, [string, (user: User, member: Member, data: Data) => unknown]>;

/**
 * The keys follow from the table above, so a new requirement there becomes a valid key by itself.
 */
export type IssueKey = keyof typeof requirements;

/**
 * Lists what the member still lacks of what the portal requires, in the portal's own order. If
 * photo and phones are required and only the phones are missing, the result is one entry with key
 * phones and label Telefone. The member's user must exist.
 */
export function profileIssues(data: Data, member: Member) {
  const user = data.users.find(({ id_user }) => id_user === member.id_user)!;
  // Only residents owe a complete profile; for any other role the list is empty.
  const required =
    member.role === 'resident'
      ? data.portals.find(({ id_portal }) => id_portal === member.id_portal)!.required_profile
      : [];
  // A check may return any value and only its truthiness counts: an empty name or zero phones is
  // an issue. A declared "ignore" flag settles its requirement even with nothing registered.
  return required
    .filter(key => !requirements[key][1](user, member, data))
    .map(key => ({ key, label: requirements[key][0] }));
}

export function routes(api: Api, platform: Platform) {
  api.get('/me/moderation', c => {
    const member = memberOf(c);
    const issues = profileIssues(platform.data, member);
    // These flags belong to the user and so hold in each portal, while the documents and their
    // status belong to the membership.
    const { photo, other_users_ignore, pets_ignore, vehicles_ignore, request_access_device_ignore } = signedIn(c);
    // A complete profile is reported as null, not as an empty list. A member without a home has no
    // id_responsible_moderation in the answer.
    return c.json({
      moderated: member.moderated,
      profile_issues: issues.length ? issues : null,
      supporting_document_status: member.supporting_document_status,
      message_moderation: member.message_moderation,
      id_message: member.id_message,
      id_responsible_moderation: member.homes[0]?.id_user_unit,
      files_responsible: member.supporting_documents,
      user: { photo, other_users_ignore, pets_ignore, vehicles_ignore, request_access_device_ignore },
    });
  });

  // Maps the name in the path to the user's field. The const assertion keeps the field names as
  // literal types, which the assignment in the loop needs.
  const declarations = {
    'vehicle': 'vehicles_ignore',
    'pet': 'pets_ignore',
    'other-users': 'other_users_ignore',
    'request-access-device': 'request_access_device_ignore',
  } as const;
  for (const [name, field] of Object.entries(declarations)) {
    api.put(`/me/${name}/ignore/:flag`, c => {
      // Only 1 sets the declaration; any other value takes it back.
      signedIn(c)[field] = c.req.param('flag') === '1';
      return c.body(null, 204);
    });
  }

  api.post('/user_unit/file', async c => {
    const { file, file_user_unit_moderation } = await c.req.json<{
      file: { name: string; content: string }[];
      file_user_unit_moderation: Slot;
    }>();
    if (!file.length) throw refusal(422, 'Envie ao menos um documento.');
    const member = memberOf(c);
    // A missing id_configuration is read as null, so the upload lands in the slot for other proof
    // if the member has one.
    const slot = member.supporting_documents.find(
      ({ id_configuration }) => id_configuration === (file_user_unit_moderation.id_configuration ?? null),
    );
    if (!slot) throw refusal(422, 'O portal não pede este documento.');
    // The highest number among the files of all members, or 0 when there are none. Numbering
    // across members keeps a number from standing for two files: after 7, two new files get 8 and
    // 9.
    const last = Math.max(
      0,
      ...platform.data.members.flatMap(member =>
        member.supporting_documents.flatMap(({ files }) => files.map(sent => sent.id_file_user_unit_moderation)),
      ),
    );
    const sent = file.map(({ name, content }, i) => ({
      id_file_user_unit_moderation: last + i + 1,
      original_name: name,
      record: store(platform, name, content),
    }));
    // New files join those already in the slot. Only a refused status goes back to waiting; any
    // other stays as it is.
    slot.files.push(...sent);
    // The management looks at them again.
    if (member.supporting_document_status === 'refused') member.supporting_document_status = 'waiting';
    return c.json({ data: sent });
  });
  // Searches the member's own slots only, so the number of another member's file gets the same 404
  // as an unknown one.
  api.get('/user_unit/file/:id', c => {
    const sent = memberOf(c)
      .supporting_documents.flatMap(({ files }) => files)
      .find(file => file.id_file_user_unit_moderation === Number(c.req.param('id')));
    if (!sent) throw refusal(404, 'Documento não encontrado.');
    return c.json(sent.record);
  });
  // Filters each slot of the member, since the path doesn't say which one holds the file. An
  // unknown number changes nothing and still gets 204. The status of the documents isn't touched.
  api.delete('/user_unit/file/:id/remove', c => {
    for (const slot of memberOf(c).supporting_documents)
      slot.files = slot.files.filter(file => file.id_file_user_unit_moderation !== Number(c.req.param('id')));
    return c.body(null, 204);
  });
}
