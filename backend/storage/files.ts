import type { Shares } from "../shares";

/** Where the bytes of uploaded files live. A `version` is an identifier that this service made up. */
export interface FileStore {
  write(version: string, bytes: Uint8Array<ArrayBuffer>): Promise<void>;
  /** The bytes from `start` up to and with `end`; nothing when there is no such file. */
  read(version: string, start: number, end: number): Promise<BodyInit | undefined>;
  remove(versions: string[]): Promise<void>;
}

/** So much is read at a time: of a film that somebody takes slowly, no more than this lies in memory. */
const PART = 128 * 1024;

/** Keeps files in the database: works everywhere, and a copy of the database has them all. */
export function databaseFiles(shares: Shares): FileStore {
  const forReading = shares.forGuests("files");
  const forWriting = shares.forStaff("files");

  async function readPart(version: string, start: number, end: number) {
    const length = Math.min(end - start + 1, PART);
    const { rows } = await forReading.transaction((query) =>
      query(
        "select substring(bytes from $2::integer for $3::integer) as part from storage.blobs where version = $1",
        [version, start + 1, length],
      ),
    );
    return rows[0]?.part as Uint8Array<ArrayBuffer> | undefined;
  }

  return {
    async write(version, bytes) {
      await forWriting.transaction((query) =>
        query("insert into storage.blobs (version, bytes) values ($1, $2)", [version, bytes]),
      );
    },
    async read(version, start, end) {
      let next = start;
      let part = await readPart(version, next, end);
      if (!part || end - start < PART) return part;
      return new ReadableStream(
        {
          async pull(controller) {
            part ??= await readPart(version, next, end);
            if (!part?.length) throw new Error("The file was removed while it was read");
            controller.enqueue(part);
            next += part.length;
            part = undefined;
            if (next > end) controller.close();
          },
        },
        { highWaterMark: 0 },
      );
    },
    async remove(versions) {
      await forWriting.transaction((query) =>
        query("delete from storage.blobs where version = any($1)", [versions]),
      );
    },
  };
}
