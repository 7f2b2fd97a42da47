import type { Database } from "../database";

/** Where the bytes of uploaded files live. A `version` is an identifier that this service made up. */
export interface FileStore {
  write(version: string, bytes: Uint8Array<ArrayBuffer>): Promise<void>;
  /** The bytes from `start` up to and with `end`; nothing when there is no such file. */
  read(version: string, start: number, end: number): Promise<BodyInit | undefined>;
  remove(versions: string[]): Promise<void>;
}

/** Keeps files in the database: works everywhere, and a copy of the database has them all. */
export function databaseFiles(database: Database): FileStore {
  return {
    async write(version, bytes) {
      await database.transaction((query) =>
        query("insert into storage.blobs (version, bytes) values ($1, $2)", [version, bytes]),
      );
    },
    async read(version, start, end) {
      const { rows } = await database.transaction((query) =>
        query(
          "select substring(bytes from $2::integer for $3::integer) as part from storage.blobs where version = $1",
          [version, start + 1, end - start + 1],
        ),
      );
      return rows[0]?.part as Uint8Array<ArrayBuffer> | undefined;
    },
    async remove(versions) {
      await database.transaction((query) =>
        query("delete from storage.blobs where version = any($1)", [versions]),
      );
    },
  };
}
