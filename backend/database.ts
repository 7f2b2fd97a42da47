export type Row = Record<string, unknown>;
export type Result = { rows: Row[]; affectedRows: number };
export type Query = (sql: string, params?: unknown[]) => Promise<Result>;

/** What the back end needs of PostgreSQL; one implementation for a server, one for the embedded database. */
export interface Database {
  /** Runs `work` in one transaction of its own; an exception rolls back. */
  transaction<T>(work: (query: Query) => Promise<T>): Promise<T>;
  /** Runs a script of several statements, outside any transaction of `transaction`. */
  exec(script: string): Promise<void>;
  /** Hears `notify channel, 'payload'`; the answer stops listening. */
  listen(channel: string, onMessage: (payload: string) => void): Promise<() => Promise<void>>;
  close(): Promise<void>;
}
