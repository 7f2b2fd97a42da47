import type { Database } from "../database";
import { type Catalog, type CatalogRecord, catalogOf, readCatalog } from "./catalog";
import { RestError } from "./errors";

/** What a request may ask for in vain because the schema has changed since it was read. */
const MISSING = new Set(["PGRST200", "PGRST202", "PGRST204", "PGRST205", "42703"]);

/** Keeps the catalogue at hand and reads it again when the schema changes. */
export class Schema {
  private catalog: Promise<Catalog> | null;
  private readAt = 0;

  constructor(
    private readonly database: Database,
    known?: CatalogRecord,
  ) {
    this.catalog = known ? Promise.resolve(catalogOf(known)) : null;
  }

  /** Forgets the catalogue; the next request reads it. */
  reload() {
    this.catalog = null;
  }

  async use<T>(work: (catalog: Catalog) => T): Promise<T> {
    try {
      return work(await this.current());
    } catch (error) {
      // At most once a second, or asking for nonsense would keep the database busy.
      const isStale =
        error instanceof RestError &&
        MISSING.has(error.code) &&
        performance.now() - this.readAt > 1000;
      if (!isStale) throw error;
      this.reload();
      return work(await this.current());
    }
  }

  private current(): Promise<Catalog> {
    if (!this.catalog) {
      this.readAt = performance.now();
      this.catalog = readCatalog(this.database);
      this.catalog.catch(() => this.reload());
    }
    return this.catalog;
  }
}
