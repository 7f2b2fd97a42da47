import { join } from "node:path";
import { type Backend, createBackend } from "../backend/app";
import type { AccountOptions } from "../backend/auth";
import type { Database } from "../backend/database";
import { isDiskFull } from "../backend/disk-full";
import type { AskOutside } from "../backend/outside";
import { isAway, openPostgres } from "../backend/postgres";
import type { FileStore } from "../backend/storage/files";
import { folderFiles } from "../backend/storage/folder-files";
import { createTokens } from "../backend/tokens";
import { applyMigrations, ForeignDatabase, SmallRole } from "../database/apply";
import { readSchema } from "../database/files";
import { seedDemo, seedLive } from "../database/seed";
import { watchClock } from "./clock";
import { foldersOfServer, watchRoom } from "./disk";
import { createMailer } from "./mail";
import { provideDatabase } from "./new-database";
import { findForeign, NotOurs } from "./ownership";
import { introduceRelays } from "./relays";
import { type Environment, SettingsError } from "./settings";
import { takeSnapshots } from "./snapshots";
import { openThreadedDatabase } from "./threaded-database";
import { keepTidy } from "./tidying";
import { wayOut } from "./way-out";

export type LocalEnvironment = {
  name: Environment;
  backend: Backend;
  anonKey: string;
  /** What its first accounts sign in with, as long as nobody has. */
  firstPassword?: string;
  close(): Promise<void>;
};

/** What a back end needs beside its database. */
export type BackendSettings = {
  name: Environment;
  jwtSecret: string;
  publicAppUrl?: string;
  outside: AskOutside;
};

type Options = BackendSettings & {
  dataDir: string;
  databaseUrl?: string;
  password: string;
  /** What it was in case it has been set since the first start. */
  generatedPassword: string;
  adminPassword: string;
  staffLoginDomain: string;
  relays: Parameters<typeof introduceRelays>[1];
};

/** Stands for an environment whose database is still being made. Requests wait for it. */
export function awaitEnvironment(
  { name, jwtSecret }: BackendSettings,
  coming: Promise<LocalEnvironment>,
): LocalEnvironment {
  const tokens = createTokens(jwtSecret, name);
  let environment: LocalEnvironment | undefined;
  coming.then(
    (it) => {
      environment = it;
    },
    () => {},
  );
  return {
    name,
    backend: {
      tokens,
      fetch: async (...request) => (await coming).backend.fetch(...request),
      // Who wants to hear of changes connects anew after a moment.
      connectRealtime: (socket, address) =>
        environment ? environment.backend.connectRealtime(socket, address) : socket.close(),
    },
    anonKey: tokens.sign({ role: "anon" }),
    close: async () => environment?.close(),
  };
}

/** Stands for a demo that can't be opened. Its pages say so, and the restaurant works. */
export function closedEnvironment({ name, jwtSecret }: BackendSettings): LocalEnvironment {
  const tokens = createTokens(jwtSecret, name);
  const message = "The demo can't be opened. The server says why where it was started.";
  return {
    name,
    backend: {
      tokens,
      fetch: async () => Response.json({ message, msg: message }, { status: 500 }),
      connectRealtime: (socket) => socket.close(),
    },
    anonKey: tokens.sign({ role: "anon" }),
    close: async () => {},
  };
}

/** Opens the database of an environment, brings it up to date and puts the back end before it. */
export async function startEnvironment(options: Options): Promise<LocalEnvironment> {
  const { name, dataDir, databaseUrl, password, adminPassword, staffLoginDomain: domain } = options;
  const database = await openDatabase(options);
  try {
    await applyMigrations(database, readSchema()).catch((error: Error) => {
      const reason = error.message.replace(/[.;]?$/, (end) => end || ".");
      throw new SettingsError(
        error instanceof ForeignDatabase || error instanceof SmallRole
          ? `The ${name} database can't be used and stays as it was. ${reason}`
          : `The ${name} database could not be brought up to date. It stays as it was, for the version that you had. The reason: ${reason}`,
      );
    });
    if (databaseUrl) await watchTables(database);
    const seed = name === "live" ? seedLive : seedDemo;
    await seed(database, { password, adminPassword, domain });
    await tellOtherDomain(database, options);
    const owner = name === "live" ? "owner" : "demo.owner";
    const passwords = [password, options.generatedPassword];
    const firstPassword = await findFirstPassword(database, `${owner}@${domain}`, passwords);
    await introduceRelays(database, options.relays);
    takeSnapshots({ database, name, folder: join(dataDir, "backups") });
    // Pictures would make the embedded database large and slow; a server's backup should have them.
    const files = databaseUrl ? undefined : folderFiles(join(dataDir, "files", name));
    const backend = openBackend(database, options, files && { files, folder: dataDir });
    // Without an end: the clock may stand at 2010 now, and be set right while pages are open.
    const anonKey = backend.tokens.sign({ role: "anon" });
    return { name, backend, anonKey, firstPassword, close: () => database.close() };
  } catch (error) {
    await database.close();
    throw error;
  }
}

/**
 * The first device that follows a table has its changes written down, for which nobody may be writing there. So it is done
 * before anybody sells; where another host is at work, it waits for nobody and is left to that device.
 */
async function watchTables(database: Database) {
  await database
    .transaction(async (query) => {
      await query("set local lock_timeout = '1s'");
      await query("select realtime.watch_published_tables()");
    })
    .catch(() => undefined);
}

/** The accounts keep the addresses that they were made with, and whoever types a username is looked for under the one that is set. */
async function tellOtherDomain(database: Database, { name, staffLoginDomain }: Options) {
  const { rows } = await database.transaction((query) =>
    query(
      `select split_part(email, '@', 2) as domain from auth.users join profiles using (id)
      where split_part(email, '@', 1) = username and deleted_at is null
      group by 1 order by split_part(email, '@', 2) = $1 desc, count(*) desc limit 1`,
      [staffLoginDomain],
    ),
  );
  const domain = rows[0]?.domain;
  if (!domain || domain === staffLoginDomain) return;
  console.error(
    `Nobody can sign in to ${name} with a username: STAFF_LOGIN_DOMAIN is ${staffLoginDomain}, and the accounts were made with ${domain}. It is chosen before the first start: set it to ${domain}, and start again.`,
  );
}

/** A first start may end before it has told anybody. */
async function findFirstPassword(database: Database, account: string, passwords: string[]) {
  const { rows } = await database.transaction((query) =>
    query(
      `select password from unnest($1::text[]) password join auth.users on email = $2
      where not exists (select from auth.users where last_sign_in_at is not null)
        and encrypted_password = extensions.crypt(password, encrypted_password) limit 1`,
      [passwords, account],
    ),
  );
  return rows[0]?.password as string | undefined;
}

/** Links in mails need an address that leads here from anywhere. */
function accountsOf(database: Database, { name, publicAppUrl }: BackendSettings): AccountOptions {
  const mail = publicAppUrl && {
    ...createMailer(database, new URL(publicAppUrl).hostname),
    backendUrl: `${publicAppUrl}/backend/${name}`,
  };
  return { appUrl: publicAppUrl, mail: mail || undefined };
}

/** `here`: what lies in a folder of this computer, and not in a server's database. */
export function openBackend(
  database: Database,
  settings: BackendSettings,
  here?: { files: FileStore; folder: string },
) {
  const { name, jwtSecret, outside } = settings;
  const accounts = accountsOf(database, settings);
  const hasRoom = watchRoom(
    here
      ? [here.folder, join(here.folder, name), join(here.folder, "files")]
      : foldersOfServer(database),
  );
  const files = here?.files;
  return createBackend({ database, jwtSecret, issuer: name, accounts, files, hasRoom, outside });
}

async function openDatabase({ name, dataDir, databaseUrl }: Options): Promise<Database> {
  if (databaseUrl) return awaitServer(databaseUrl, `${name.toUpperCase()}_DATABASE_URL`);
  const folder = join(dataDir, name);
  const foreign = findForeign(folder) ?? findForeign(`${folder}.new`);
  if (foreign) throw new NotOurs(foreign, dataDir);
  await provideDatabase(folder, name);
  const database = await openThreadedDatabase(folder).catch(async (error: Error) => {
    if (isDiskFull(error)) throw error;
    throw new SettingsError(
      name === "live"
        ? await wayOut(dataDir, error.message)
        : `The demo database in ${folder} can't be opened and stays as it was: ${error.message}`,
    );
  });
  const stopTidying = keepTidy(database);
  const stopWatching = watchClock((seconds) =>
    database
      .transaction((query) =>
        query("insert into clock_steps (forward) values ($1 * interval '1 second')", [seconds]),
      )
      .catch((error) => console.error("The clock was set:", error.message)),
  );
  return {
    ...database,
    close() {
      stopTidying();
      stopWatching();
      return database.close();
    },
  };
}

/** After a power cut everything starts at once, and the database may be the last. */
async function awaitServer(url: string, setting: string): Promise<Database> {
  for (let isFirst = true; ; isFirst = false) {
    try {
      return await openPostgres(url);
    } catch (error) {
      const { message, code } = error as Error & { code?: string };
      const sentence = `The database of ${setting} cannot be reached: ${message || code}`;
      if (!isAway(error as Error)) throw new SettingsError(sentence);
      if (isFirst) console.log(`${sentence}. Waiting for it.`);
      await new Promise((resolve) => setTimeout(resolve, 1000));
    }
  }
}
