import { Injectable } from '@angular/core';

export type UrlParams = Record<string, string | string[] | undefined>;

/** Secrets: whoever reads one of them has the user's account. */
interface Tokens {
  token?: string;
  app_token?: string;
}

const KEY = 'url-tokens';
/** Set in the tab's storage as long as the platform has not said whose the tokens are. */
const KEY_NEW = 'url-tokens-new';

/**
 * The parameters with which the platform's web application opens the app. Tokens leave the URL at once, before the
 * browser's history keeps them: they belong to this tab until the session ends, also after a reload.
 */
@Injectable({ providedIn: 'root' })
export class UrlProvider {
  /** Whether the app has been opened with a token that is still to be looked at: `settle` says that it has been. */
  readonly handsOver: boolean;

  private tokens: Tokens;

  constructor() {
    const query = parse(location.search);
    const [token, app_token] = [plain(query['token']), plain(query['app_token'])];
    if (token) sessionStorage.setItem(KEY_NEW, 'yes');
    this.handsOver = !!sessionStorage.getItem(KEY_NEW);
    this.tokens =
      token || app_token ? { token, app_token } : ((JSON.parse(sessionStorage.getItem(KEY)!) ?? {}) as Tokens);
    sessionStorage.setItem(KEY, JSON.stringify(this.tokens));
    this.drop('token', 'app_token');
  }

  /** The query of the page's URL as it is now. `name[]=a&name[]=b` gives a list; `name[key]=a` a member of it. */
  getParams(): UrlParams {
    return { ...parse(location.search), ...this.tokens };
  }

  /** One plain parameter; undefined when it is absent or empty. */
  get(name: string): string | undefined {
    return plain(this.getParams()[name]);
  }

  /** The same for the number of a record. */
  getId(name: string): number | undefined {
    return Number(this.get(name)) || undefined;
  }

  /** A reload goes on from here, and does not open the app with the token again. */
  settle(): void {
    sessionStorage.removeItem(KEY_NEW);
  }

  /** Forgets them all: they belonged to the user whose session has ended. */
  forget(): void {
    this.forgetTokens();
    this.replace('');
  }

  /** Forgets the tokens alone. What else the URL asks for is for whoever signs in next. */
  forgetTokens(): void {
    this.tokens = {};
    this.settle();
    sessionStorage.removeItem(KEY);
  }

  /** Takes parameters out of the URL. */
  drop(...names: string[]): void {
    const pieces = location.search.slice(1).split('&');
    this.replace(pieces.filter(piece => !names.includes(decode(piece).split('=')[0]!)).join('&'));
  }

  private replace(query: string) {
    history.replaceState(history.state, '', location.pathname + (query && `?${query}`) + location.hash);
  }
}

const plain = (value: UrlParams[string]) => (typeof value === 'string' && value ? value : undefined);

function parse(search: string): UrlParams {
  const params = Object.create(null) as UrlParams;
  for (const piece of search.slice(1).split('&').filter(Boolean)) {
    const [, name = '', value = ''] = /^([^=]*)=?(.*)$/s.exec(piece.replaceAll('+', ' '))!;
    const brackets = /^([^[]*)\[([^\]]*)/.exec(name);
    if (!brackets) {
      params[decode(name)] = decode(value);
      continue;
    }
    const base = decode(brackets[1]!);
    const list = Array.isArray(params[base]) ? params[base] : [];
    const member = decode(brackets[2]!);
    // `name[length]=9` must not change the list's own length.
    if (member && member !== 'length') Object.assign(list, { [member]: decode(value) });
    else if (!member) list.push(decode(value));
    params[base] = list;
  }
  return params;
}

/** A malformed escape stays as it is written: the start-up must not fail on it. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
