export type Row = Record<string, unknown>;
export type Result = { rows: Row[]; affectedRows: number };
export type Query = (sql: string, params?: unknown[]) => Promise<Result>;

/** Whom a request's statement runs as. `claims` and `headers` are JSON texts that SQL reads as settings. */
export type Caller = { role: string; claims: string; headers: string; readOnly: boolean };
export type Text = string | null;

/** What the back end needs of PostgreSQL; one implementation for a server, one for the embedded database. */
export interface Database {
  /** Runs `work` in one transaction of its own; an exception rolls back. */
  transaction<T>(work: (query: Query) => Promise<T>): Promise<T>;
  /**
   * Runs one statement in a transaction of its own under the caller's role, in one round trip.
   * Parameters go in and values come back as PostgreSQL's text.
   */
  run(caller: Caller, sql: string, params: Text[]): Promise<Text[][]>;
  /** Runs a script of several statements, outside any transaction of `transaction`. */
  exec(script: string): Promise<void>;
  /**
   * Hears `notify channel, 'payload'`; the answer stops listening. An empty payload may also say that the
   * connection broke and that something was missed.
   */
  listen(channel: string, onMessage: (payload: string) => void): Promise<() => Promise<void>>;
  close(): Promise<void>;
}

/** Puts the caller's identity into effect until the transaction ends. */
export const ENTER_ROLE = `select set_config('request.jwt.claims', $1, true),
  set_config('request.headers', $2, true), set_config('transaction_read_only', $3, true),
  set_config('role', $4, true)`;

export function roleSettings(caller: Caller): string[] {
  return [caller.claims, caller.headers, caller.readOnly ? "on" : "off", caller.role];
}
