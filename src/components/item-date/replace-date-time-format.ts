// Replaces the browser's `Intl.DateTimeFormat` for the whole app: formats with the same settings are one from now on. Ionic's
// calendar makes a new one for each of its days whenever it is drawn, which takes a phone half a second.
const formats = new Map<string, Intl.DateTimeFormat>();

Intl.DateTimeFormat = new Proxy(Intl.DateTimeFormat, {
  construct(Format, settings: unknown[]) {
    const key = JSON.stringify(settings);
    if (!formats.has(key)) formats.set(key, Reflect.construct(Format, settings) as Intl.DateTimeFormat);
    return formats.get(key)!;
  },
});
