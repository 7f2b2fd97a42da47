import pg from "pg";
import { openPostgres } from "../backend/postgres";
import { applyMigrations } from "./apply";
import { readSchema } from "./files";

/** A PostgreSQL server for what the embedded one cannot show: many people at the same moment. */
export const serverUrl = process.env.TEST_DATABASE_URL;

type Person = { role: "authenticated" | "anon" | "postgres"; sub?: string };

/** A fresh database on that server, with every migration applied. */
export async function openRealDatabase(connections: number) {
  const name = `test_${Date.now().toString(36)}${process.pid}`;
  const server = new pg.Client(serverUrl);
  await server.connect();
  await server.query(`create database ${name}`);
  const url = new URL(serverUrl ?? "");
  url.pathname = name;
  const database = await openPostgres(url.href, { connections });
  await applyMigrations(database, readSchema());

  return {
    sql: <T = Record<string, unknown>>(text: string, params: unknown[] = []) =>
      database.transaction(async (query) => (await query(text, params)).rows as T[]),
    /** One statement as a request of this person runs it; the answer is the first value. */
    as: async (person: Person, text: string, params: unknown[] = []) => {
      const caller = {
        role: person.role,
        claims: JSON.stringify(person),
        headers: "{}",
        readOnly: false,
      };
      const [row] = await database.run(caller, text, params.map(asText));
      return row?.[0] ?? null;
    },
    close: async () => {
      await database.close();
      await server.query(`drop database ${name}`);
      await server.end();
    },
  };
}

export type RealDatabase = Awaited<ReturnType<typeof openRealDatabase>>;

function asText(value: unknown): string | null {
  if (value === null || value === undefined) return null;
  return Array.isArray(value) ? `{${value}}` : String(value);
}
