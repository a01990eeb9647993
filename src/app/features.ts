/** What features add to the core. Their code is loaded when it is needed. */
export const features = {
  /** What opens when a notification of the module is tapped. */
  push: {
    billing: () => import('../modules/billing/billing.push'),
    message: () => import('../modules/message/message.push'),
    provider_contract: () => import('../modules/contract/contract.push'),
    document: () => import('../modules/document/document.push'),
    maintenance: () => import('../modules/maintenance/maintenance.push'),
    gatekeeper: () => import('../modules/package/package.push'),
    helper: () => import('../modules/about/helper.push'),
    guest_list: () => import('../modules/booking/booking.push'),
    voice: () => import('../modules/voice-incoming/voice.push'),
  },
  /** What the app's icon offers when it is held down. */
  quickActions: () => import('../modules/access-key/quick-actions'),
  /** What runs for the signed-in user inside the native app: at its start and after each sign-in. Services can be injected. */
  nativeStart: [() => import('../modules/voice-incoming/voice.start')],
};
