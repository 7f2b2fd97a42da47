export type Row = Record<string, unknown>;
export type Result = { rows: Row[]; affectedRows: number };
export type Query = (sql: string, params?: unknown[]) => Promise<Result>;

/** Whom a request's statement runs as. `claims` and `headers` are JSON texts that SQL reads as settings. */
export type Caller = {
  role: string;
  claims: string;
  headers: string;
  readOnly: boolean;
  /** The sign-in that the request speaks for. Once that has ended, its statements are refused. */
  session?: string;
  /** The address that the request came from, where the host knows it. */
  sender?: string;
};
export type Text = string | null;

/** What a sign-in says of its person: the company is whose restaurants he works for. */
export const claimsOf = ({ claims }: Caller): { sub?: string; company?: string } =>
  JSON.parse(claims);

/** Hears for how long a request has kept an embedded database, and whether it had to be opened anew after it. */
export type Charge = (ms: number, hasBroken?: boolean) => void;

/** What the back end needs of PostgreSQL; one implementation for a server, one for the embedded database. */
export interface Database {
  /** How many statements it works on at the same time. */
  readonly places: number;
  /** Runs `work` in one transaction of its own; an exception rolls back. */
  transaction<T>(work: (query: Query) => Promise<T>, charge?: Charge): Promise<T>;
  /**
   * Runs one statement in a transaction of its own under the caller's role, in one round trip.
   * Parameters go in and values come back as PostgreSQL's text. Once `gone` says that nobody wants the answer any more, it
   * doesn't begin; a server also stops what it has begun.
   */
  run(
    caller: Caller,
    sql: string,
    params: Text[],
    gone?: AbortSignal,
    charge?: Charge,
  ): Promise<Text[][]>;
  /**
   * Runs a script of several statements, outside any transaction of `transaction`, and answers with the last rows
   * that one of them gave. A transaction that the script leaves open is rolled back.
   */
  exec(script: string): Promise<Row[]>;
  /**
   * Hears `notify channel, 'payload'`; the answer stops listening. An empty payload may also say that the
   * connection broke and that something was missed.
   */
  listen(channel: string, onMessage: (payload: string) => void): Promise<() => Promise<void>>;
  close(): Promise<void>;
}

/** In milliseconds: how long a statement may take. While one computes, others wait. */
export const LONGEST_STATEMENT = { guest: 5_000, staff: 30_000 };

export const longestFor = ({ role }: Caller) =>
  LONGEST_STATEMENT[role === "anon" ? "guest" : "staff"];

/** Whether a sign-in still stands: nobody has signed out of it, and its person isn't banned. Whoever asks uses it. */
export const isOpenSession = (id: string) => `exists (
  select from auth.sessions s join auth.users u on u.id = s.user_id
  where s.id = ${id}::uuid and coalesce(u.banned_until <= now(), true)
    and (s.refreshes >= 0 or auth.take_session(s.id))
)`;

const enter = (
  role: string,
) => `select set_config('role', ${role}, true), set_config('request.jwt.claims', $1, true),
  set_config('request.headers', $2, true), set_config('transaction_read_only', $3, true),
  set_config('statement_timeout', $4, true),
  set_config('lock_timeout', case $3 when 'on' then '1s' else '4s' end, true)`;
const ENTER = enter("$5");
// Asked at every request, for a token outlives its sign-in: whoever signs out everywhere means now, on all hosts.
const ENTER_SESSION = enter(
  `case when ${isOpenSession("$6")} then $5 else auth.refuse_session() end`,
);

/** The statement that puts a caller's identity into effect until the transaction ends, with its values. */
export function entrance(caller: Caller): [sql: string, params: string[]] {
  const { claims, headers, readOnly, role, session } = caller;
  const params = [claims, headers, readOnly ? "on" : "off", String(longestFor(caller)), role];
  return session ? [ENTER_SESSION, [...params, session]] : [ENTER, params];
}
