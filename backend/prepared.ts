import { type Caller, entrance, type Text } from "./database";

/** The messages of PostgreSQL's protocol, as both drivers write them. */
export type Serializer = {
  parse(message: { name: string; text: string }): Uint8Array;
  bind(message: { statement: string; values: Text[] }): Uint8Array;
  execute(message: object): Uint8Array;
  close(message: { type: "S"; name: string }): Uint8Array;
  sync(): Uint8Array;
};

/** A connection plans a statement once and knows it by name from then on. More than these would only fill its memory. */
const MOST = 400;

/** The statements that one connection has prepared. */
export class PreparedStatements {
  private readonly names = new Map<string, string>();
  private outdated: string[] = [];
  private made = 0;

  constructor(private readonly serialize: Serializer) {}

  /**
   * Takes on the caller's role and runs a statement, all in one message. PostgreSQL treats what comes
   * before a `sync` as one transaction, so there is no `begin` and no `commit` to wait for.
   */
  message(caller: Caller, sql: string, params: Text[]): Uint8Array {
    // The drivers would leave half a message behind, and send it with the next person's.
    if (params.some((value) => value !== null && typeof value !== "string")) {
      throw new TypeError("A parameter is no text");
    }
    const closed = this.outdated.map((name) => this.serialize.close({ type: "S", name }));
    this.outdated = [];
    return join([
      ...closed,
      ...this.steps("", ...entrance(caller)),
      ...this.steps(caller.role, sql, params),
      this.serialize.sync(),
    ]);
  }

  private steps(role: string, sql: string, values: Text[]): Uint8Array[] {
    const { parse, bind, execute } = this.serialize;
    const { name, isNew } = this.find(role, sql);
    const steps = [bind({ statement: name, values }), execute({})];
    return isNew ? [parse({ name, text: sql }), ...steps] : steps;
  }

  /** Row rules make plans differ between roles, so each role has its own. */
  private find(role: string, sql: string): { name: string; isNew: boolean } {
    const key = `${role} ${sql}`;
    const known = this.names.get(key);
    if (known) return { name: known, isNew: false };

    const [oldest] = this.names.keys();
    if (oldest !== undefined && this.names.size >= MOST) this.drop(oldest);
    this.made += 1;
    const name = `s${this.made}`;
    this.names.set(key, name);
    return { name, isNew: true };
  }

  /** After an error the statement may never have been prepared, or not fit the schema any more. */
  forget(role: string, sql: string) {
    this.drop(`${role} ${sql}`);
  }

  private drop(key: string) {
    const name = this.names.get(key);
    if (name) this.outdated.push(name);
    this.names.delete(key);
  }
}

function join(parts: Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let offset = 0;
  for (const part of parts) {
    whole.set(part, offset);
    offset += part.length;
  }
  return whole;
}
