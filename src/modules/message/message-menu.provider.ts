import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { t } from '@/app/texts';
import { ApiProvider } from '@/providers/api.provider';
import { Answer } from '@/providers/cache.provider';
import type { CustomForm } from '../task-form/records';

/** A part of the inbox. Those with a message type are also what a user may write. */
export interface MessageBox {
  /** Entries without one are categories of the administration. */
  code?: string;
  title: string;
  icon?: string;
  id_message_type?: number;
  /** Of a box with the code "provider". */
  provider?: { id_provider: number };
  administrative_categories?: { id_message_administrative_category: number; name: string }[];
}

/** A topic of recommendations. Only the ones below another can be chosen. */
export interface IndicationTypeCategory {
  id: number | string;
  text: string;
  children?: IndicationTypeCategory[];
}

/** A topic that was chosen, as it is named on its own. */
export type IndicationSelection = Pick<IndicationTypeCategory, 'id' | 'text'>;

/** What the users of a portal may ask of one of its service providers. */
export interface ProviderCategoryGroup {
  id_provider: number;
  /** In the order in which they are shown. One with children is a heading for them. */
  ordened?: (Partial<ProviderCategory> & { title: string; children?: ProviderCategory[] })[];
  categories?: Record<string, ProviderCategory>;
}

export interface ProviderCategory {
  id_portal_provider_portal_box: number;
  title: string;
  /** What is started by it: the flow's name, and the form to fill in, if there is one. */
  category?: { flow?: string; form?: CustomForm | null };
}

/** What the inbox offers, and what a new message can be about. */
export interface MessageMenuData {
  menu: MessageBox[];
  categories: MessageBox[];
  indication_type_categories?: IndicationTypeCategory[];
  provider_categories?: ProviderCategoryGroup[];
  is_manager?: boolean;
}

/** A filter of the inbox: the state that the messages are in. */
export interface MessageStatusFilter {
  title: string;
  code: string;
}

export const statusFilters = (): MessageStatusFilter[] =>
  (['opened', 'in_progress', 'waiting', 'closed', 'all'] as const).map(code => ({
    title: t(`modules.message.index.status.${code}`),
    code,
  }));

const icons: Record<string, string> = {
  lost_and_found: 'help-buoy',
  administrative_issues: 'briefcase',
  warning: 'megaphone',
  groups: 'people',
  recommendations: 'happy',
  provider: 'contact',
  general: 'more',
  inbox: 'filing',
  favorites: 'star',
  snooze: 'clock',
  classifieds: 'paper',
};

/** The boxes of a portal's messages. */
@Injectable({ providedIn: 'root' })
export class MessageMenuProvider {
  private readonly api = inject(ApiProvider);

  /** The boxes as last time at once, and then as they are now. The lists are the caller's own. */
  load(id_portal: number): Observable<Answer<MessageMenuData>> {
    return this.api
      .getWithCache<Partial<MessageMenuData> | null>('message/boxes', { id_portal })
      .pipe(map(({ value, stored }) => new Answer(complete(value), stored)));
  }
}

function complete(answer: Partial<MessageMenuData> | null): MessageMenuData {
  const { menu, categories } = defaultMenu();
  return {
    ...answer,
    menu: answer?.menu?.length ? answer.menu.map(withIcon) : menu,
    categories: answer?.categories ?? categories,
  };
}

/** What there is in every portal, for as long as the platform has not said more. */
export function defaultMenu(): MessageMenuData {
  const box = (code: string, title: string, id_message_type?: number): MessageBox => ({ code, title, id_message_type });
  const boxes = () =>
    [
      box('inbox', t('modules.message.index.menu.inbox')),
      box('snooze', t('modules.message.index.menu.snoozed')),
      box('favorites', t('modules.message.index.menu.local_starred')),
      box('classifieds', t('modules.message.index.menu.classifieds'), 3),
    ].map(withIcon);
  return { menu: boxes(), categories: boxes() };
}

/** The boxes that a user may write to. Official notices are the managers'. */
export function writableBoxes(categories: MessageBox[], isManager: boolean): MessageBox[] {
  const readOnly = ['inbox', 'snooze', 'favorites', ...(isManager ? [] : ['warning'])];
  return categories.filter(({ code }) => code && !readOnly.includes(code));
}

function withIcon(box: MessageBox): MessageBox {
  return { ...box, icon: icons[box.code ?? ''] ?? box.icon };
}
