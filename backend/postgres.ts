import { connect } from "node:net";
import pg from "pg";
import { serialize } from "pg-protocol";
import { type Caller, type Database, entrance, type Text } from "./database";
import { createLockWaits } from "./lock-waits";
import { PreparedStatements } from "./prepared";
import { hungUp } from "./turns";

export type PostgresOptions = { connections?: number };

/** A PostgreSQL server that answers now. */
export async function openPostgres(url: string, options?: PostgresOptions): Promise<Database> {
  const database = connectPostgres(url, options);
  try {
    await database.transaction((query) => query("select 1"));
    return database;
  } catch (error) {
    await database.close();
    throw error;
  }
}

/**
 * A PostgreSQL server, which may be away for now: requests say so until it is back. Connections that break are replaced;
 * nobody need restart the service for it.
 */
export function connectPostgres(url: string, { connections = 16 }: PostgresOptions = {}): Database {
  const settings = {
    connectionString: url,
    // A request that takes longer holds up others. PostgreSQL would translate a large statement into machine code at each call,
    // which takes longer than nearly all of ours.
    options: "-c timezone=UTC -c statement_timeout=30s -c lock_timeout=4s -c jit=off",
    // A server that never answers is one that cannot be reached.
    connectionTimeoutMillis: 30_000,
  };
  // A new connection reads the schema and plans everything anew, which takes a waiter's tap thirty times as long. In a
  // quiet hour there are minutes between two taps.
  const pool = new pg.Pool({ ...settings, max: connections, idleTimeoutMillis: 15 * 60_000 });
  // An idle connection that breaks is no request's problem: the pool opens another when it needs one.
  pool.on("error", () => {});
  // One in use fails its request, which says so; without this it would end the whole process.
  pool.on("connect", (client) => client.on("error", () => {}));
  const listener = new Listener(settings);
  const aroundLocks = createLockWaits(connections);

  return {
    places: connections,
    async transaction(work) {
      const client = await pool.connect();
      let failure: Error | undefined;
      try {
        await client.query("begin; set local statement_timeout = 0");
        const result = await work(async (sql, params) => {
          const { rows, rowCount } = await client.query(sql, params);
          return { rows, affectedRows: rowCount ?? 0 };
        });
        await client.query("commit");
        return result;
      } catch (error) {
        await client.query("rollback").catch((reason) => {
          failure = reason;
        });
        throw error;
      } finally {
        client.release(failure);
      }
    },

    async run(caller, sql, params, gone) {
      // A late request at the end of the program is no fault.
      if (pool.ending) throw Object.assign(new Error("The database is closed"), { code: "57P01" });
      const client = await pool.connect();
      let failure: Error | undefined;
      let stopping: Promise<boolean> | undefined;
      const stop = () => {
        stopping = cancel(client);
      };
      try {
        if (gone?.aborted) throw hungUp();
        gone?.addEventListener("abort", stop);
        // Asked only now: what has waited for its place until here may be known to wait in vain.
        return await aroundLocks(
          sql,
          caller.sender ?? "",
          () =>
            new Promise<Text[][]>((resolve, reject) => {
              const finish = (error: Error | undefined, rows: Text[][]) =>
                error ? reject(error) : resolve(rows);
              client.query(new CallerStatement(caller, sql, params, finish));
            }),
        );
      } catch (error) {
        failure = error as Error;
        throw error;
      } finally {
        gone?.removeEventListener("abort", stop);
        // Until the word has arrived it could stop the next request on this connection.
        const hasArrived = (await stopping) ?? true;
        client.release(!hasArrived || (failure && isLost(failure)));
      }
    },

    async exec(script) {
      const client = await pool.connect();
      try {
        await client.query("set statement_timeout = 0; set lock_timeout = 0");
        const results = [await client.query(script)].flat();
        await client.query("rollback");
        await client.query("reset statement_timeout; reset lock_timeout");
        client.release();
        return results.findLast(({ rows }) => rows?.length)?.rows ?? [];
      } catch (error) {
        // Nobody knows in which state the script has left it.
        client.release(true);
        throw error;
      }
    },
    listen: (channel, onMessage) => listener.add(channel, onMessage),
    async close() {
      await listener.close();
      await pool.end();
    },
  };
}

/** Whether a server isn't up yet, or can't be reached at the moment. A wrong password or name won't mend itself. */
export function isAway({ code = "", message }: Error & { code?: string }): boolean {
  return /^(57P0[1-3]|53300|E[A-Z_]+)$/.test(code) || /timeout|terminated/i.test(message);
}

/** Whether the connection is gone with this error: the server is stopping, or the driver itself reports it. */
function isLost(error: Error & { code?: string }): boolean {
  return !/^(?!57P)[0-9A-Z]{5}$/.test(error.code ?? "");
}

/** How long a server may take to hear that something is to be stopped. */
const CANCEL_MS = 5_000;

/**
 * Tells the server to stop what it does on this connection. It hangs up once it has passed that on to the process at work, which
 * hears of it before anything else that is sent to it. Answers whether it came to that.
 */
function cancel(client: pg.PoolClient): Promise<boolean> {
  const { host, port, processID, secretKey } = client as pg.PoolClient & Cancellable;
  const line = host.startsWith("/") ? connect(`${host}/.s.PGSQL.${port}`) : connect(port, host);
  return new Promise((resolve) => {
    line.setTimeout(CANCEL_MS, () => line.destroy(new Error("No answer")));
    line.on("error", () => resolve(false));
    line.on("close", () => resolve(true));
    line.resume().write(serialize.cancel(processID, secretKey));
  });
}

/** What the driver knows of its connection and doesn't tell in its types. */
type Cancellable = { host: string; port: number; processID: number; secretKey: number };

/** The part of the driver's connection that sends messages of the protocol. */
type Wire = { stream: { write(message: Uint8Array): void } };

const preparedOf = new WeakMap<Wire, PreparedStatements>();

/** A statement under a caller's role, in the form in which the driver takes queries of others' making. */
class CallerStatement implements pg.Submittable {
  private readonly rows: Text[][] = [];
  private isInRole = false;
  private prepared: PreparedStatements | undefined;

  constructor(
    private readonly caller: Caller,
    private readonly sql: string,
    private readonly params: Text[],
    private readonly finish: (error: Error | undefined, rows: Text[][]) => void,
  ) {}

  submit(connection: unknown) {
    const wire = connection as Wire;
    this.prepared = preparedOf.get(wire) ?? new PreparedStatements(serialize);
    preparedOf.set(wire, this.prepared);
    try {
      wire.stream.write(this.prepared.message(this.caller, this.sql, this.params));
    } catch (error) {
      // Nothing was sent. The driver passes on what is returned; what is thrown would keep the connection for ever.
      return Object.assign(error as Error, { code: "22P02" });
    }
  }

  handleDataRow({ fields }: { fields: Text[] }) {
    if (this.isInRole) this.rows.push(fields);
  }
  handleCommandComplete() {
    this.isInRole = true;
  }
  handleError(error: Error) {
    this.prepared?.forget(this.caller.role, this.sql);
    // What takes on the role may not have been prepared either.
    if (!this.isInRole) this.prepared?.forget("", entrance(this.caller)[0]);
    this.finish(error, []);
  }
  /** Only now is the transaction on disk. */
  handleReadyForQuery() {
    this.finish(undefined, this.rows);
  }
  handleRowDescription() {}
  handleEmptyQuery() {}
  handlePortalSuspended() {}
}

/** One connection that only listens, opened with the first listener and again whenever it breaks. */
class Listener {
  private readonly channels = new Map<string, Set<(payload: string) => void>>();
  private client: Promise<pg.Client> | null = null;
  private isClosed = false;

  constructor(private readonly settings: pg.ClientConfig) {}

  async add(channel: string, onMessage: (payload: string) => void) {
    const listeners = this.channels.get(channel) ?? new Set();
    this.channels.set(channel, listeners.add(onMessage));
    this.client ??= this.connect();
    await this.listen(channel);
    return async () => {
      listeners.delete(onMessage);
    };
  }

  async close() {
    this.isClosed = true;
    await (await this.client)?.end();
  }

  private async listen(channel: string): Promise<void> {
    try {
      await (await this.client)?.query(`listen ${pg.escapeIdentifier(channel)}`);
    } catch {
      // The connection broke under the question, or was closed: then there is nothing more to hear.
      if (this.isClosed) return;
      await new Promise((resolve) => setTimeout(resolve, 100));
      return this.listen(channel);
    }
  }

  private tellOfBreak(client: pg.Client) {
    for (const listeners of this.channels.values()) for (const tell of listeners) tell("");
    return client;
  }

  private async connect(): Promise<pg.Client> {
    while (true) {
      const client = new pg.Client(this.settings);
      client.on("notification", ({ channel, payload = "" }) => {
        for (const onMessage of this.channels.get(channel) ?? []) onMessage(payload);
      });
      client.on("error", () => {});
      try {
        await client.connect();
        for (const channel of this.channels.keys()) {
          await client.query(`listen ${pg.escapeIdentifier(channel)}`);
        }
        client.on("end", () => {
          if (!this.isClosed) this.client = this.connect().then((next) => this.tellOfBreak(next));
        });
        return client;
      } catch (error) {
        if (this.isClosed) throw error;
        await new Promise((resolve) => setTimeout(resolve, 1000));
      }
    }
  }
}
