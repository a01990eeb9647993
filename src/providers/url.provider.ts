import { Injectable } from '@angular/core';

export type UrlParams = Record<string, string | string[] | undefined>;

/** The parameters with which the platform's web application opens the app. */
@Injectable({ providedIn: 'root' })
export class UrlProvider {
  /** The query of the page's URL as it is now. `name[]=a&name[]=b` gives a list; `name[key]=a` a member of it. */
  getParams(): UrlParams {
    const params: UrlParams = {};
    for (const piece of location.search.slice(1).split('&').filter(Boolean)) {
      const [, name, value = ''] = /^([^=]*)=?(.*)$/s.exec(piece.replaceAll('+', ' '))!;
      const brackets = /^([^[]*)\[([^\]]*)/.exec(name);
      if (!brackets) {
        params[decode(name)] = decode(value);
        continue;
      }
      const base = decode(brackets[1]);
      const list = Array.isArray(params[base]) ? params[base] : [];
      const member = decode(brackets[2]);
      if (member) Object.assign(list, { [member]: decode(value) });
      else list.push(decode(value));
      params[base] = list;
    }
    return params;
  }

  /** One plain parameter; undefined when it is absent or empty. */
  get(name: string): string | undefined {
    const value = this.getParams()[name];
    return typeof value === 'string' && value ? value : undefined;
  }

  /** The same for the number of a record. */
  getId(name: string): number | undefined {
    return Number(this.get(name)) || undefined;
  }

  /** Takes them out of the page's URL: they belonged to the user whose session has ended. */
  forget(): void {
    history.replaceState(history.state, '', location.pathname + location.hash);
  }
}

/** A malformed escape stays as it is written: the start-up must not fail on it. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
