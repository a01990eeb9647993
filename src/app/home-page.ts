import { environment } from './environment';
import type { PageName } from './pages';
import type { Portal } from './records';

/** Where a user begins: at the gate of a portal that still asks for something, else on the home page. */
export function homePage(portal?: Portal): PageName {
  const { need_to_complete_profile, supporting_document_status: status } = portal ?? {};
  const incomplete = need_to_complete_profile && status !== 'waiting' && status !== 'refused';
  return incomplete ? 'login-complete-profile' : environment.pages.home;
}
