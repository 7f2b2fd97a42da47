/** A connection plans a statement once and knows it by name from then on. More than these would only fill its memory. */
const MOST = 400;

/** The statements that one connection has prepared. */
export class PreparedStatements {
  private readonly names = new Map<string, string>();
  private outdated: string[] = [];
  private made = 0;

  /** Row rules make plans differ between roles, so each role has its own. */
  find(role: string, sql: string): { name: string; isNew: boolean } {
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

  /** The names that the connection can close. */
  takeOutdated(): string[] {
    const names = this.outdated;
    if (names.length) this.outdated = [];
    return names;
  }

  private drop(key: string) {
    const name = this.names.get(key);
    if (name) this.outdated.push(name);
    this.names.delete(key);
  }
}
