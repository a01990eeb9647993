// Makes the browser a phone, as far as the app's plugins go.
import type { Page } from '@playwright/test';
import { expect } from './fixtures.ts';

interface Phone {
  calls: { plugin: string; method: string; options: unknown }[];
  /** What the plugins' methods answer. */
  answers: Record<string, object>;
  failing: string[];
  listeners: Record<string, (event?: object) => void>;
}

/** The page's phone, inside `page.evaluate`. */
declare const phone: Phone;

/** A phone with its back button and notifications, and with further plugins, given with their methods. */
export const playPhone = (
  page: Page,
  plugins: Record<string, string[]> = {},
  { system = 'android', answers = {} }: { system?: 'android' | 'ios'; answers?: Phone['answers'] } = {},
) =>
  page.addInitScript(
    ({ plugins, system, answers }) => {
      const phone: Phone = { calls: [], answers, failing: [], listeners: {} };
      const permitted = ['requestPermissions', 'register', 'unregister', 'removeAllDeliveredNotifications'];
      const all = { App: ['minimizeApp'], Device: ['getId', 'getInfo'], PushNotifications: permitted, ...plugins };
      Object.assign(window, {
        phone,
        ...(system === 'android' && { androidBridge: {} }),
        Capacitor: {
          isNativePlatform: () => true,
          getPlatform: () => system,
          isPluginAvailable: (name: string) => name in all,
          PluginHeaders: Object.entries(all).map(([name, methods]) => ({
            name,
            methods: [
              ...methods.map(method => ({ name: method, rtype: 'promise' })),
              { name: 'addListener', rtype: 'callback' },
            ],
          })),
          nativePromise: (plugin: string, method: string, options: unknown) => {
            phone.calls.push({ plugin, method, options });
            if (phone.failing.includes(method)) return Promise.reject(new Error(`${method} failed`));
            return Promise.resolve(phone.answers[method] ?? { receive: 'granted' });
          },
          nativeCallback: (
            _plugin: string,
            _method: string,
            { eventName }: { eventName: string },
            listener: Phone['listeners'][string],
          ) => {
            phone.listeners[eventName] = listener;
            return Promise.resolve('1');
          },
        },
      });
    },
    { plugins, system, answers },
  );

/** The plugins' methods that the app has called, in order. */
export const calls = (page: Page) => page.evaluate(() => phone.calls.map(({ method }) => method));

/** What the app has asked of one plugin, in order: the methods with their options. */
export const asked = (page: Page, name: string) =>
  page.evaluate(
    name => phone.calls.flatMap(({ plugin, method, options }) => (plugin === name ? [[method, options] as const] : [])),
    name,
  );

/** Has a plugin's method give another answer from now on. */
export const reply = (page: Page, method: string, answer: object) =>
  page.evaluate(([method, answer]) => void (phone.answers[method] = answer), [method, answer] as const);

/** Has a method of the plugins fail from now on. */
export const failCall = (page: Page, method: string) =>
  page.evaluate(method => void phone.failing.push(method), method);

/** Something that happens on the phone, several times at once. */
export const happen = async (page: Page, name: string, event?: object, times = 1) => {
  await expect.poll(() => page.evaluate(name => name in phone.listeners, name)).toBe(true);
  await page.evaluate(
    ([name, event, times]) => {
      for (let i = 0; i < times; i++) phone.listeners[name]!(event);
    },
    [name, event, times] as const,
  );
};
