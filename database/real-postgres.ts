import pg from "pg";
import { readSchema } from "./files";

/** A PostgreSQL server for what the embedded one cannot show: many people at the same moment. */
export const serverUrl = process.env.TEST_DATABASE_URL;

type Claims = { role: "authenticated" | "anon" | "service_role"; sub?: string };

/** A fresh database on that server, with every migration applied. */
export async function openRealDatabase(connections: number) {
  const name = `test_${Date.now().toString(36)}${process.pid}`;
  const server = new pg.Client(serverUrl);
  await server.connect();
  await server.query(`create database ${name}`);
  const url = new URL(serverUrl ?? "");
  url.pathname = name;
  const pool = new pg.Pool({ connectionString: url.href, max: connections });
  const { prelude, migrations } = readSchema();
  for (const script of [prelude, ...migrations.map(({ sql }) => sql)]) await pool.query(script);

  return {
    pool,
    sql: async <T = Record<string, unknown>>(text: string, params: unknown[] = []) =>
      (await pool.query(text, params)).rows as T[],
    /** One statement in a transaction of its own, as a request of this person would run. */
    as: async (claims: Claims, text: string, params: unknown[] = []) => {
      const client = await pool.connect();
      try {
        await client.query("begin");
        await client.query(
          "select set_config('request.jwt.claims', $1, true), set_config('role', $2, true)",
          [JSON.stringify(claims), claims.role],
        );
        const { rows } = await client.query(text, params);
        await client.query("commit");
        return rows as Record<string, unknown>[];
      } catch (error) {
        await client.query("rollback");
        throw error;
      } finally {
        client.release();
      }
    },
    close: async () => {
      await pool.end();
      await server.query(`drop database ${name}`);
      await server.end();
    },
  };
}

export type RealDatabase = Awaited<ReturnType<typeof openRealDatabase>>;
