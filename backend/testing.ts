import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import { applyMigrations, fingerprintOf } from "../database/apply";
import { emptyDatabase } from "../database/empty";
import { readSchema } from "../database/files";
import { createBackend } from "./app";
import type { Database } from "./database";
import { openEmbedded, openImage } from "./embedded";
import type { AskOutside } from "./outside";
import "./node-websocket";
import { openPostgres } from "./postgres";
import type { CatalogRecord } from "./rest/catalog";

const schema = readSchema();

/**
 * A back end of its own with every migration applied and no rows. Clients are ordinary supabase-js
 * clients, so grants and row rules are tested along with what a test is about. `outside` plays the
 * services that server functions ask, such as a payment gateway.
 */
export async function openTestBackend({ outside }: { outside?: AskOutside } = {}) {
  const { database, catalog } = await openTestDatabase();
  const backend = createBackend({
    database,
    jwtSecret: "only for tests",
    issuer: "test",
    outside,
    catalog,
  });
  const people = new Map<string, string>();

  async function sql<T = Record<string, unknown>>(
    text: string,
    params: unknown[] = [],
  ): Promise<T[]> {
    const { rows } = await database.transaction((query) => query(text, params));
    return rows as T[];
  }

  /** The person's id; who does not exist yet gets an account. */
  async function userId(username: string): Promise<string> {
    const known = people.get(username);
    if (known) return known;
    const email = `${username}@test.local`;
    const [found] = await sql<{ id: string }>(
      `with found as (select id from auth.users where lower(email) = $1),
        made as (
          insert into auth.users (id, email, raw_user_meta_data)
          select gen_random_uuid(), $1, jsonb_build_object('username', $2::text, 'full_name', $2::text)
          where not exists (select from found)
          returning id
        )
      select id from found union all select id from made`,
      [email, username],
    );
    if (!found) throw new Error(`No account for ${username}`);
    people.set(username, found.id);
    return found.id;
  }

  function client(token: string, address?: string): SupabaseClient {
    return createClient("http://backend.test", token, {
      auth: { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false },
      global: { fetch: (input, init) => backend.fetch(new Request(input, init), { address }) },
    });
  }
  const key = (role: string) => client(backend.tokens.sign({ role }));

  return {
    backend,
    database,
    /** An ordinary client, signed in as this person. */
    as: async (username: string) =>
      client(backend.tokens.sign({ role: "authenticated", sub: await userId(username) }, 3600)),
    /** An ordinary client with a token of the test's making. */
    client,
    /** Somebody who has not signed in: a guest's phone. */
    anon: key("anon"),
    /** Another phone, with an address by which the service tells it from others. */
    guestAt: (address: string) => client(backend.tokens.sign({ role: "anon" }), address),
    service: key("service_role"),
    userId,
    /** One statement as the owner of the database, past all rules. */
    sql,
    close: () => database.close(),
  };
}

/** How long this process has worked. A busy computer lends its processors out meanwhile, so its clock tells nothing. */
export function workedMs() {
  const { user, system } = process.cpuUsage();
  return (user + system) / 1000;
}

export type TestBackend = Awaited<ReturnType<typeof openTestBackend>>;

/** With `TEST_DATABASE_URL` the same tests run on a real server, each file in a database of its own. */
async function openTestDatabase(): Promise<{ database: Database; catalog?: CatalogRecord }> {
  const server = process.env.TEST_DATABASE_URL;
  return server ? { database: await openOnServer(server) } : openInMemory();
}

async function openInMemory() {
  const { about: catalog, files } = await emptyDatabase();
  return { database: await openImage(files), catalog };
}

/** A database in which nothing has happened yet, not even a migration. */
export async function openBareDatabase(): Promise<Database> {
  const server = process.env.TEST_DATABASE_URL;
  return server ? openOnServer(server, "template1") : openEmbedded();
}

async function openOnServer(server: string, template = `test_${fingerprintOf(schema)}`) {
  const addressOf = (name: string) => Object.assign(new URL(server), { pathname: `/${name}` }).href;
  const name = `test_${crypto.randomUUID().replaceAll("-", "")}`;
  const admin = await openPostgres(server, { connections: 1 });

  const existing = await admin.transaction((query) =>
    query("select from pg_database where datname = $1", [template]),
  );
  if (!existing.rows.length) {
    await admin.exec(`create database ${name}`);
    const draft = await openPostgres(addressOf(name), { connections: 1 });
    await applyMigrations(draft, schema);
    await draft.close();
    // Another test file may have been faster: then its template serves both.
    await admin
      .exec(`alter database ${name} rename to ${template}`)
      .catch(() => admin.exec(`drop database ${name}`));
  }
  await admin.exec(`create database ${name} template ${template}`);

  const database = await openPostgres(addressOf(name));
  return {
    ...database,
    async close() {
      await database.close();
      await admin.exec(`drop database ${name} with (force)`);
      await admin.close();
    },
  };
}
