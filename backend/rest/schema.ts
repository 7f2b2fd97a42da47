import type { Database } from "../database";
import { type Catalog, type CatalogRecord, catalogOf, readCatalog } from "./catalog";
import { RestError } from "./errors";

/** What a request may ask for in vain because the schema has changed since it was read. */
const MISSING = new Set(["PGRST200", "PGRST202", "PGRST204", "PGRST205", "42703"]);

/** Keeps the catalogue at hand. While a changed one is read, requests go by the one before. */
export class Schema {
  private inUse: Catalog | undefined;
  private reading: Promise<Catalog> | undefined;
  private readAt = Number.NEGATIVE_INFINITY;

  constructor(
    private readonly database: Database,
    known?: CatalogRecord,
  ) {
    this.inUse = known && catalogOf(known);
  }

  /** Reads the catalogue anew, because the schema has changed. */
  reload(): Promise<Catalog> {
    this.readAt = performance.now();
    const reading = readCatalog(this.database);
    this.reading = reading;
    const end = (found?: Catalog) => {
      // A later one knows more.
      if (this.reading !== reading) return;
      this.inUse = found ?? this.inUse;
      this.reading = undefined;
    };
    reading.then(end, () => end());
    return reading;
  }

  async use<T>(work: (catalog: Catalog) => T): Promise<T> {
    const next = () => this.reading ?? this.reload();
    try {
      return work(this.inUse ?? (await next()));
    } catch (error) {
      const isMissing = error instanceof RestError && MISSING.has(error.code);
      // At most once a second, or asking for nonsense would keep the database busy.
      const isNews = this.reading !== undefined || performance.now() - this.readAt > 1000;
      if (!isMissing || !isNews) throw error;
      return work(await next());
    }
  }
}
