import { Injectable } from '@angular/core';
import { Forms } from './page/forms';

export { type FileItem, FormLeft } from './page/body';
export type { Action, Loading } from './page/dialogs';
export {
  type ApiError,
  getErrorCode,
  getErrorMessage,
  isRefusal,
  isSessionRefused,
  isUnanswered,
  lookFirst,
} from './page/errors';
export type { SendButton, SendOptions } from './page/forms';

/**
 * How pages ask and tell, report errors and send their forms. Each file in `page/` adds some of it to what
 * the one below it does: dialogs, errors, forms.
 */
@Injectable({ providedIn: 'root' })
export class PageProvider extends Forms {}
