import { joinTexts, unitLabel } from '@/app/format';
import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';
import type { MessageTask, TaskMember } from '../records';

/** Somebody who has to do with a task, or a whole group of people. */
export interface TaskPerson {
  /** What lists say of the person. */
  label: string;
  /** Without a photo the initial of the name stands in, for groups an icon. */
  name?: string;
  photo?: string;
  icon?: string;
  role: 'requesting' | 'responsible' | 'member' | 'other';
  /** Marks those with a part of their own. */
  badge?: string;
}

/** Everybody who has to do with a task, each of them once. Whoever has a part of their own comes first. */
export function peopleOf(task: MessageTask): TaskPerson[] {
  const { requesting, user_unit_requesting, responsible, flow, to } = task;
  const first: TaskPerson[] = [];
  if (flow.client_process && user_unit_requesting) {
    const { user, unit } = user_unit_requesting;
    first.push({
      label: joinTexts([unitLabel(unit), labelWithRole(user.name, 'requesting')]),
      name: user.name,
      role: 'requesting',
      badge: 'person',
    });
  } else if (!flow.client_process && requesting) {
    const { name } = requesting;
    first.push({ label: labelWithRole(name, 'requesting'), name, role: 'requesting', badge: 'people' });
  }
  if (responsible) {
    const { name, photo } = responsible;
    first.push({
      label: labelWithRole(name, 'responsible'),
      name,
      photo: ownPhoto(photo),
      role: 'responsible',
      badge: 'star',
    });
  }
  if (to?.all_users) {
    const label = t('modules.message.view.custom_form.task-participants-view.all_users');
    return [...first, { label, icon: 'people', role: 'other' }];
  }
  const others = (groups?: { name: string }[] | null, icon?: string) =>
    (groups ?? []).map(({ name }): TaskPerson => ({ label: name, ...(icon ? { icon } : { name }), role: 'other' }));
  return [
    ...first,
    ...membersOf(task).map(({ first_name, last_name, photo }): TaskPerson => ({
      label: joinTexts([first_name, last_name], ' '),
      name: first_name,
      photo: ownPhoto(photo),
      role: 'member',
    })),
    ...others(to?.providers_selecteds),
    ...others(to?.groups_selecteds, 'people'),
    ...others(to?.portal_groups_selecteds, 'settings'),
  ];
}

/** The chosen members without those who are named elsewhere: providers, and whoever asks for the task or answers for it. */
function membersOf({ to, responsible, requesting, user_unit_requesting }: MessageTask): TaskMember[] {
  const named = [responsible, requesting, user_unit_requesting?.user].map(person => person?.id_user);
  const elsewhere = [...named, ...(to?.providers ?? [])];
  return (to?.selecteds ?? []).filter(({ id_user }) => !elsewhere.some(id => isSameId(id, id_user)));
}

const labelWithRole = (name: string, role: 'requesting' | 'responsible') =>
  joinTexts([name, `(${t(`modules.message.view.custom_form.task-participants-view.${role}`).toLowerCase()})`], ' ');

/** The platform's picture for people without one says less than an initial. */
const ownPhoto = (photo?: string) => (photo?.includes('themes/intra/img/sf_') ? undefined : photo);
