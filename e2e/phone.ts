// Makes the browser a phone, as far as the app's plugins go.
import type { Page } from '@playwright/test';
import { expect } from './fixtures.ts';

interface Phone {
  calls: string[];
  failing: string[];
  listeners: Record<string, (event?: object) => void>;
}

/** An Android phone with its back button and notifications, and with further plugins, given with their methods. */
export const playPhone = (page: Page, plugins: Record<string, string[]> = {}) =>
  page.addInitScript(plugins => {
    const phone: Phone = { calls: [], failing: [], listeners: {} };
    const permitted = ['requestPermissions', 'register', 'unregister', 'removeAllDeliveredNotifications'];
    const all = { App: ['minimizeApp'], Device: ['getId', 'getInfo'], PushNotifications: permitted, ...plugins };
    Object.assign(window, {
      phone,
      androidBridge: {},
      Capacitor: {
        isNativePlatform: () => true,
        getPlatform: () => 'android',
        isPluginAvailable: () => false,
        PluginHeaders: Object.entries(all).map(([name, methods]) => ({
          name,
          methods: [
            ...methods.map(method => ({ name: method, rtype: 'promise' })),
            { name: 'addListener', rtype: 'callback' },
          ],
        })),
        nativePromise: (_plugin: string, method: string) => {
          phone.calls.push(method);
          if (phone.failing.includes(method)) return Promise.reject(new Error(`${method} failed`));
          return Promise.resolve({ receive: 'granted' });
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
  }, plugins);

/** The plugins' methods that the app has called, in order. */
export const calls = (page: Page) => page.evaluate(() => (window as unknown as { phone: Phone }).phone.calls);

/** Has a method of the plugins fail from now on. */
export const failCall = (page: Page, method: string) =>
  page.evaluate(method => (window as unknown as { phone: Phone }).phone.failing.push(method), method);

/** Something that happens on the phone, several times at once. */
export const happen = async (page: Page, name: string, event?: object, times = 1) => {
  const listens = () => page.evaluate(name => name in (window as unknown as { phone: Phone }).phone.listeners, name);
  await expect.poll(listens).toBe(true);
  await page.evaluate(
    ([name, event, times]) => {
      for (let i = 0; i < times; i++) (window as unknown as { phone: Phone }).phone.listeners[name](event);
    },
    [name, event, times] as const,
  );
};
