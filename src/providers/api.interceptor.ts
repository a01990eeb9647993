import { type HttpErrorResponse, HttpHeaders, type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, from, map, switchMap } from 'rxjs';
import { deviceInfo } from '@/app/device';
import { environment } from '@/app/environment';
import { GUEST, SessionEnded } from './api.provider';
import { cutMarks } from './cut-marks';
import { SessionProvider } from './session.provider';
import { UrlProvider } from './url.provider';

/**
 * Gives each request to the platform its headers, and keeps its answer from whoever uses the app after its user. Requests
 * to other hosts keep their own headers.
 */
export const apiInterceptor: HttpInterceptorFn = (request, next) => {
  const { url } = request;
  const toApi = url.startsWith(`${environment.api}/`);
  const toConsumption = url.startsWith(environment.consumption.api);
  if (hasMarker(url, 'without-interceptor') || !(toApi || toConsumption)) return next(request);

  const session = inject(SessionProvider);
  const params = inject(UrlProvider);
  const guest = request.context.get(GUEST);
  const isCurrent = session.watch();

  const headers = async (): Promise<Record<string, string>> => {
    const json = { 'Accept': 'application/json', 'Content-Type': 'application/json' };
    if (hasMarker(url, 'with-app')) {
      const own = request.headers.get('Authorization');
      return { ...json, ...authorization(own || (await session.getAppToken()) || params.get('app_token')) };
    }
    if (!toApi) {
      const token = params.get('token') ?? environment.consumption.authorization;
      return { ...json, 'app-version': environment.version, ...authorization(token) };
    }
    return {
      ...json,
      'Accept': request.headers.get('Accept') ?? json.Accept,
      'has-category': request.headers.get('has-category') ?? '',
      'app-version': environment.version,
      ...(!guest && authorization(params.get('token') ?? (await session.getToken()))),
      'device': await deviceHeader(),
    };
  };
  return from(headers()).pipe(
    switchMap(fields => next(request.clone({ headers: new HttpHeaders(fields) }))),
    map(event => {
      if (!(event instanceof HttpResponse)) return event;
      if (!guest && !isCurrent()) throw new SessionEnded();
      return event.clone({ body: cutMarks(event.body) });
    }),
    catchError((error: HttpErrorResponse) => {
      if (guest) throw Object.assign(error, { guest });
      throw isCurrent() ? error : new SessionEnded();
    }),
  );
};

/** Whether a URL carries a marker as a parameter. A value that holds the words, in the path or behind a name, is none. */
function hasMarker(url: string, marker: string): boolean {
  return new RegExp(`[?&]${marker}(?=[=&]|$)`).test(url);
}

/** Tokens are sent as they are stored, without a scheme. */
function authorization(token: string | null | undefined): Record<string, string> {
  return token ? { Authorization: token } : {};
}

async function deviceHeader() {
  // A header can't carry other characters than these.
  return JSON.stringify(await deviceInfo()).replace(
    /[^\x20-\x7e]/g,
    character => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
}
