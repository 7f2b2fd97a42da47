import { type Caller, entrance, type Text } from "./database";

/** The messages of PostgreSQL's protocol, as both drivers write them. */
export type Serializer = {
  parse(message: { name: string; text: string }): Uint8Array;
  bind(message: { statement: string; values: Text[] }): Uint8Array;
  execute(message: object): Uint8Array;
  close(message: { type: "S"; name: string }): Uint8Array;
  sync(): Uint8Array;
};

/**
 * A connection plans a statement once and knows it by name from then on. A plan takes over a hundred times the memory of its
 * text, so these are the characters that a connection keeps: some 20 MB for staff, who have hundreds of screens, and 4 MB for
 * guests, who have few.
 */
const MOST = { staff: 160_000, guests: 32_000 };
/** No screen sends a longer one. */
const LONGEST = 8_000;
/** Who asks for something else each time doesn't gain by a plan. It is made for what was among the last so many before. */
const REMEMBERED = 200;

/** The named statements of those who have the same share of the memory, the one asked for last at the end. */
class Kept {
  private readonly names = new Map<string, string>();
  private size = 0;

  constructor(private readonly most: number) {}

  find(key: string) {
    const name = this.names.get(key);
    // Where there is room for all, their order doesn't matter.
    if (name && this.size > this.most / 2) {
      this.names.delete(key);
      this.names.set(key, name);
    }
    return name;
  }
  /** Answers the names that have to make room. */
  add(key: string, name: string): string[] {
    this.names.set(key, name);
    this.size += key.length;
    const dropped: string[] = [];
    for (const oldest of this.names.keys()) {
      if (this.size <= this.most) break;
      dropped.push(...this.drop(oldest));
    }
    return dropped;
  }
  drop(key: string): string[] {
    const name = this.names.get(key);
    if (!name) return [];
    this.names.delete(key);
    this.size -= key.length;
    return [name];
  }
}

/** The statements that one connection has prepared. */
export class PreparedStatements {
  private readonly kept = { staff: new Kept(MOST.staff), guests: new Kept(MOST.guests) };
  private readonly askedOnce = new Set<string>();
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
    const kept = this.keptFor(role);
    const known = kept.find(key);
    if (known) return { name: known, isNew: false };
    // Without a name the next one takes its place.
    if (!this.isAskedAgain(key)) return { name: "", isNew: true };

    this.made += 1;
    const name = `s${this.made}`;
    this.outdated.push(...kept.add(key, name));
    return { name, isNew: true };
  }

  private isAskedAgain(key: string) {
    if (key.length > LONGEST) return false;
    if (this.askedOnce.delete(key)) return true;
    this.askedOnce.add(key);
    const [oldest = ""] = this.askedOnce;
    if (this.askedOnce.size > REMEMBERED) this.askedOnce.delete(oldest);
    return false;
  }

  private keptFor(role: string) {
    return role === "anon" ? this.kept.guests : this.kept.staff;
  }

  /** After an error the statement may never have been prepared, or not fit the schema any more. */
  forget(role: string, sql: string) {
    this.outdated.push(...this.keptFor(role).drop(`${role} ${sql}`));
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
