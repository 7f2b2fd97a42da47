import { once } from "node:events";
import { createWriteStream } from "node:fs";
import { mkdir, readdir, rm, stat, statfs } from "node:fs/promises";
import { join } from "node:path";
import type { Writable } from "node:stream";
import { pipeline } from "node:stream/promises";
import { setTimeout as rest } from "node:timers/promises";
import { createGzip } from "node:zlib";
import type { Database } from "../backend/database";
import { moveFile } from "../backend/keep-file";
import { backupFileName, type CallSource, writeBackup } from "../database/backup";
import { readSchema } from "../database/files";
import { migrationsBundle } from "../database/migrations-bundle";
import type { Environment } from "./settings";

type Options = { database: Database; name: Environment; folder: string };
type Due = { administrator: string | null; retention_days: number; copies_in_that_time: number };

const EVERY_MS = 600_000;
const DAY_MS = 86_400_000;

/** Writes a copy of the database to a file as often as the platform's operators have chosen. */
export function takeSnapshots(options: Options) {
  const look = async () => {
    await takeDueSnapshot(options).catch((error) =>
      console.error(`The snapshot of the ${options.name} database failed:`, error.message),
    );
    setTimeout(look, EVERY_MS).unref();
  };
  setTimeout(look, EVERY_MS).unref();
}

/** The file, when a copy was due. Of several hosts before one database one makes it. */
export async function takeDueSnapshot({ database, name, folder }: Options) {
  const { rows } = await database.transaction((query) =>
    query("select * from claim_database_snapshot()"),
  );
  const [due] = rows as Due[];
  if (!due?.administrator) return undefined;
  try {
    return await writeSnapshot({ database, name, folder }, due.administrator, due);
  } catch (error) {
    // The console tells the operator, who would otherwise learn it when he needs the copy.
    const reason = error instanceof Error ? error.message : String(error);
    await database
      .transaction((query) =>
        query("select write_audit(null, 'snapshot_failed', 'platform_database', null, $1)", [
          reason,
        ]),
      )
      .catch(() => undefined);
    throw error;
  }
}

async function writeSnapshot(
  { database, name, folder }: Options,
  administrator: string,
  { retention_days, copies_in_that_time }: Due,
) {
  await mkdir(folder, { recursive: true, mode: 0o700 });
  // What a power cut has left of one.
  await removeDrafts(name, folder);
  const kept = await copiesOf(name, folder);
  const oldest = Date.now() - retention_days * DAY_MS;
  // Where the clock is wrong, all seem to be old. So the newest stay: as many as are made in the time for which they are kept.
  const removeOld = async (staying: number) => {
    for (const { path, time } of kept.slice(0, Math.max(kept.length - staying, 0))) {
      if (time < oldest) await rm(path, { force: true });
    }
  };
  // A full disk would stop the restaurant; the last copy tells how large this one will be.
  const needed = 500_000_000 + 2 * (kept.at(-1)?.size ?? 0);
  const hasRoom = async () => {
    const { bavail, bsize } = await statfs(folder);
    return bavail * bsize >= needed;
  };
  // They would keep the room that this one needs. The last one stays until there is another.
  await removeOld(Math.max(copies_in_that_time - 1, 1));
  if (!(await hasRoom())) await removeOld(1);
  if (!(await hasRoom())) throw new Error("there is too little room on the disk");

  const number = (kept.at(-1)?.number ?? 0) + 1;
  const file = join(folder, backupFileName(name, "sql").replace(/sql$/, `${number}.sql.gz`));
  const draft = `${file}.new`;
  try {
    const script = createGzip({ level: 3 });
    const written = pipeline(script, createWriteStream(draft, { mode: 0o600, flush: true }));
    await Promise.all([written, writeScript(name, callAs(database, administrator), script)]);
    await moveFile(draft, file);
    await database.transaction((query) =>
      query("select write_audit(null, 'snapshot', 'platform_database', null)"),
    );
  } catch (error) {
    await rm(draft, { force: true });
    throw error;
  }
  await removeOld(copies_in_that_time - 1);
  return file;
}

/** Reads no faster than the file is written. */
async function writeScript(name: Environment, call: CallSource, script: Writable) {
  try {
    await writeBackup({
      environment: name,
      url: `/backend/${name}`,
      format: "sql",
      components: { schema: true, auth: true, tables: true, sequences: true },
      call,
      loadMigrations: async () => migrationsBundle(readSchema(), "").migrations,
      rowsAtOnce: 250,
      write: (text) => script.write(text) || once(script, "drain"),
    });
    script.end();
  } catch (error) {
    script.destroy(error as Error);
  }
}

/**
 * In an administrator's name, but beside whatever that person is copying at the moment. After each piece it rests for as
 * long as that took: somewhere restaurants are selling.
 */
function callAs(database: Database, administrator: string): CallSource {
  const claims = { role: "authenticated", sub: administrator, session_id: crypto.randomUUID() };
  return async <T>(name: string, args: Record<string, unknown> = {}) => {
    const start = performance.now();
    const answer = await database.transaction(async (query) => {
      await query("select set_config('request.jwt.claims', $1, true)", [JSON.stringify(claims)]);
      const names = Object.keys(args).map((argument, index) => `${argument} := $${index + 1}`);
      const call = `select to_json(${name}(${names.join(", ")})) as answer`;
      const { rows } = await query(call, Object.values(args));
      return rows[0]?.answer as T;
    });
    await rest(performance.now() - start);
    return answer;
  };
}

const filesOf = async (name: Environment, folder: string, end: string) =>
  (await readdir(folder)).filter(
    (file) => file.startsWith(`dizodad-${name}-backup-`) && file.endsWith(end),
  );

async function removeDrafts(name: Environment, folder: string) {
  for (const file of await filesOf(name, folder, ".sql.gz.new")) await rm(join(folder, file));
}

/**
 * The copies that were made of a database, the newest last. Their numbers tell: the times in their names are those of a
 * clock that may have been wrong. Earlier versions gave them none.
 */
export async function copiesOf(name: Environment, folder: string) {
  const names = await filesOf(name, folder, ".sql.gz");
  const copies = await Promise.all(
    names.sort().map(async (file) => {
      const path = join(folder, file);
      const { size, mtimeMs: time } = await stat(path);
      const number = Number(/\.(\d+)\.sql\.gz$/.exec(file)?.[1] ?? 0);
      return { path, size, time, number };
    }),
  );
  const isAhead = ({ time }: { time: number }) => Number(time > Date.now() + 60_000);
  return copies.sort((a, b) => a.number - b.number || (a.number ? 0 : isAhead(b) - isAhead(a)));
}
