import type { ListItemConfig } from '@/components/list/list.component';

/** How the lists about a message show a person. */
export const personRow: ListItemConfig<{ name?: string; photo?: string }> = {
  title: 'name',
  avatar: 'photo',
  textWrap: true,
};
