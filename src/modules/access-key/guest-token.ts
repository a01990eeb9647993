// The platform ties the link of an invitation to the first browser that opens it, by a token that the browser keeps.

const nameOf = (link: string) => `access-key-guest-token:${link}`;
const cookieOf = (link: string) => nameOf(encodeURIComponent(link));

/** Null in a browser that has not been given one. */
export function readGuestToken(link: string): string | null {
  const start = `${cookieOf(link)}=`;
  const cookie = document.cookie.split('; ').find(text => text.startsWith(start));
  return localStorage.getItem(nameOf(link)) || (cookie ? decodeURIComponent(cookie.slice(start.length)) : null);
}

/** The cookie stands in for the local storage where a browser empties that. */
export function keepGuestToken(link: string, token: string): void {
  localStorage.setItem(nameOf(link), token);
  const secure = location.protocol === 'https:' ? '; Secure' : '';
  document.cookie = `${cookieOf(link)}=${encodeURIComponent(token)}; path=/; SameSite=Strict${secure}`;
}
