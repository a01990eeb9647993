import { environment } from '@/app/environment';

/** Opens an address on the phone's map, or in a browser elsewhere. */
export function getMapAddress(address: string): string {
  const { userAgent } = navigator;
  if (/iPhone|iPad|iPod/i.test(userAgent)) return `maps://?address=${encodeURIComponent(address.replace(' - ', ', '))}`;
  const isPhone = /Android|webOS|BlackBerry|Windows Phone/i.test(userAgent);
  return `${isPhone ? 'geo:?q=' : environment.map}${encodeURIComponent(address)}`;
}
