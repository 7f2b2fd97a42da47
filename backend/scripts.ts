import { Hono } from "hono";
import { readCaller } from "./caller";
import type { Database } from "./database";
import { LARGEST, readJson, Unacceptable } from "./incoming";
import { InvalidToken, type Tokens } from "./tokens";

type Options = { database: Database; tokens: Tokens };

/** Runs SQL as the owner of the database, for whoever holds the service key: so a whole installation moves here. */
export function scriptRoutes({ database, tokens }: Options) {
  const app = new Hono();
  app.onError((error, context) => {
    if (error instanceof InvalidToken) return context.json({ error: error.message }, 401);
    return context.json(
      { error: error.message },
      error instanceof Unacceptable ? error.status : 400,
    );
  });

  app.post("/query", async (context) => {
    const { role } = readCaller(tokens, context.req.raw.headers);
    if (role !== "service_role") return context.json({ error: "This needs the service key" }, 403);
    const body = await readJson(context.req.raw, LARGEST.script);
    const { query } = (body ?? {}) as { query?: unknown };
    if (typeof query !== "string") return context.json({ error: "There is no query" }, 400);
    if (isFirstRelease(query)) return context.json({ error: UPDATE_FIRST }, 409);
    const rows = await database.exec(query);
    return context.body(JSON.stringify(rows, withoutBigNumbers), 200, {
      "content-type": "application/json",
    });
  });
  return app;
}

/**
 * The first release begins to move here with this script; later ones also take the comment off. Its rows don't fit any
 * more, and it would find that out when this database is empty. Later releases are told by `database_release`.
 */
const isFirstRelease = (query: string) =>
  /^CREATE TABLE IF NOT EXISTS public\._migrations\b/.test(query) &&
  !query.includes("COMMENT ON TABLE public._migrations");
const UPDATE_FIRST =
  "This server has a newer version than the one that you are moving. Update the old server first, then move it. Nothing was changed here.";

const withoutBigNumbers = (_key: string, value: unknown) =>
  typeof value === "bigint" ? Number(value) : value;
