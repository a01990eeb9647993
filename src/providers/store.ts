import { type UseStore, clear, createStore, del, entries, get, keys, promisifyRequest, set } from 'idb-keyval';

/**
 * A key-value store on the phone. Without a database (some private windows have none) the values live in the browser's
 * local storage, or, for a `volatile` store, only as long as the app runs.
 */
export class Store {
  private readonly database: Promise<UseStore | undefined>;
  private readonly memory = new Map<string, unknown>();

  constructor(
    private readonly name: string,
    private readonly volatile = false,
  ) {
    this.database = open(name);
  }

  async get<T>(key: string): Promise<T | undefined> {
    const database = await this.database;
    if (database) return get<T>(key, atOnce(database));
    if (this.volatile) return this.memory.get(key) as T | undefined;
    const text = localStorage.getItem(`${this.name}/${key}`);
    return text === null ? undefined : (JSON.parse(text) as T);
  }

  async set(key: string, value: unknown): Promise<void> {
    const database = await this.database;
    if (database) await set(key, value, atOnce(database));
    else if (this.volatile) this.memory.set(key, value);
    else localStorage.setItem(`${this.name}/${key}`, JSON.stringify(value));
  }

  /** Changes a value in one step, whatever the browser's other tabs do meanwhile. */
  async update<T>(key: string, change: (value?: T | null) => T | null): Promise<void> {
    const database = await this.database;
    if (!database) return this.set(key, change(await this.get<T>(key)));
    await database('readwrite', async store => {
      const { transaction } = store;
      // See `atOnce`: this step can't end before it has the old value.
      const giveUp = () => transaction.abort();
      addEventListener('pagehide', giveUp);
      const value = await promisifyRequest<T>(store.get(key)).finally(() => removeEventListener('pagehide', giveUp));
      store.put(change(value), key);
      transaction.commit();
      await promisifyRequest(transaction);
    });
  }

  async clear(): Promise<void> {
    const database = await this.database;
    if (database) await clear(atOnce(database));
    this.memory.clear();
    for (const key of Object.keys(localStorage)) if (key.startsWith(`${this.name}/`)) localStorage.removeItem(key);
  }

  async entries<T>(): Promise<[string, T][]> {
    const database = await this.database;
    return database ? entries<string, T>(atOnce(database)) : ([...this.memory] as [string, T][]);
  }

  async delete(key: string): Promise<void> {
    const database = await this.database;
    if (database) await del(key, atOnce(database));
    else this.memory.delete(key);
  }
}

/**
 * Ends each step once all of it has been asked for. Safari keeps a page that the user has left, with the steps that it had
 * not ended, and the next one would wait for these for ever.
 */
const atOnce =
  (database: UseStore): UseStore =>
  (mode, use) =>
    database(mode, store => {
      const done = use(store);
      store.transaction.commit();
      return done;
    });

async function open(name: string): Promise<UseStore | undefined> {
  try {
    const database = createStore(name, 'keyvalue');
    await keys(atOnce(database));
    return database;
  } catch {
    return undefined;
  }
}
