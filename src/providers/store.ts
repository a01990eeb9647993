import { type UseStore, clear, createStore, del, entries, get, keys, set, update } from 'idb-keyval';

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
    if (database) return get<T>(key, database);
    if (this.volatile) return this.memory.get(key) as T | undefined;
    const text = localStorage.getItem(`${this.name}/${key}`);
    return text === null ? undefined : (JSON.parse(text) as T);
  }

  async set(key: string, value: unknown): Promise<void> {
    const database = await this.database;
    if (database) await set(key, value, database);
    else if (this.volatile) this.memory.set(key, value);
    else localStorage.setItem(`${this.name}/${key}`, JSON.stringify(value));
  }

  /** Changes a value in one step, whatever the browser's other tabs do meanwhile. */
  async update<T>(key: string, change: (value?: T | null) => T | null): Promise<void> {
    const database = await this.database;
    if (database) await update<T | null>(key, change, database);
    else await this.set(key, change(await this.get<T>(key)));
  }

  async clear(): Promise<void> {
    const database = await this.database;
    if (database) await clear(database);
    this.memory.clear();
    for (const key of Object.keys(localStorage)) if (key.startsWith(`${this.name}/`)) localStorage.removeItem(key);
  }

  async entries<T>(): Promise<[string, T][]> {
    const database = await this.database;
    return database ? entries<string, T>(database) : ([...this.memory] as [string, T][]);
  }

  async delete(key: string): Promise<void> {
    const database = await this.database;
    if (database) await del(key, database);
    else this.memory.delete(key);
  }
}

async function open(name: string): Promise<UseStore | undefined> {
  try {
    const database = createStore(name, 'keyvalue');
    await keys(database);
    return database;
  } catch {
    return undefined;
  }
}
