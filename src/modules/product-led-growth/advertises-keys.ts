import type { Portal } from '@/app/records';

/** Whether a portal without access control wants its users to see what virtual keys could do for them. */
export const advertisesKeys = (portal?: Portal): boolean =>
  !portal?.modules?.['access_control']?.show && !!portal?.product_led_growth?.access_key;
