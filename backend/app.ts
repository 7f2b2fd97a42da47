import { type Context, Hono, type Next } from "hono";
import { cors } from "hono/cors";
import { type AccountOptions, authRoutes, type Peer } from "./auth";
import { readCaller } from "./caller";
import type { Caller, Database } from "./database";
import type { HasRoom } from "./disk-full";
import { type AskOutside, askNobody } from "./outside";
import { createRealtime } from "./realtime";
import { restRoutes } from "./rest";
import type { CatalogRecord } from "./rest/catalog";
import { errorResponse, RestError } from "./rest/errors";
import { scriptRoutes } from "./scripts";
import { createShares } from "./shares";
import { storageRoutes } from "./storage";
import type { FileStore } from "./storage/files";
import { createTokens, InvalidToken } from "./tokens";

export type BackendOptions = {
  database: Database;
  /** Signs the keys and tokens of this environment. */
  jwtSecret: string;
  /** The environment's name; a sign-in to one is none to another. */
  issuer: string;
  maxRows?: number;
  accounts?: AccountOptions;
  /** Where uploaded files live; in the database unless the host has a better place. */
  files?: FileStore;
  /** Where the disk can be seen: what no order needs is refused while it is nearly full. */
  hasRoom?: HasRoom;
  /** Sends what server functions ask of services outside; without it no request leaves. */
  outside?: AskOutside;
  /** What the schema offers, where that was written down: reading it takes the first request a while. */
  catalog?: CatalogRecord;
};

export type Backend = ReturnType<typeof createBackend>;

/** The back end of one environment: a function from a request to a response, for any host. */
export function createBackend({
  database,
  jwtSecret,
  issuer,
  maxRows = 1000,
  accounts,
  files,
  hasRoom = () => true,
  outside = askNobody,
  catalog,
}: BackendOptions) {
  const tokens = createTokens(jwtSecret, issuer);
  const shares = createShares(database);
  const app = new Hono<{ Variables: { caller: Caller }; Bindings: Peer }>();

  const allowAllPages = cors({ origin: "*", exposeHeaders: ["content-range"], maxAge: 86_400 });
  app.use("/auth/v1/*", allowAllPages);
  app.use("/storage/v1/*", allowAllPages);
  const keepNothing = async (context: Context, next: Next) => {
    await next();
    const { headers } = context.res;
    if (!headers.has("cache-control")) headers.set("cache-control", "no-store");
  };
  app.use("/auth/v1/*", keepNothing);
  app.use("/storage/v1/*", keepNothing);
  // Answers to tables and functions carry the headers from the start; only the browser's question is left.
  app.options("/rest/v1/*", allowAllPages);
  app.use("/rest/v1/*", async (context, next) => {
    try {
      context.set("caller", readCaller(tokens, context.req.raw.headers, context.env?.address));
    } catch (error) {
      if (!(error instanceof InvalidToken)) throw error;
      const code = error.message === "JWT expired" ? "PGRST303" : "PGRST301";
      return errorResponse(new RestError(401, code, error.message), true);
    }
    return next();
  });
  // The health probe asks for this.
  app.get("/rest/v1/", (context) => context.json({}));
  app.route("/rest/v1", restRoutes({ database, shares, maxRows, hasRoom, outside, catalog }));
  app.route("/auth/v1", authRoutes({ database: shares.forAccounts, tokens, ...accounts }));
  app.route("/storage/v1", storageRoutes({ shares, tokens, files, hasRoom }));
  app.route("/pg", scriptRoutes({ database, tokens }));

  return {
    fetch: (request: Request, peer?: Peer) => Promise.resolve(app.fetch(request, peer)),
    /** Serves a client of `/realtime/v1/websocket`; the address carries its key. */
    connectRealtime: createRealtime({ database, tokens }).connect,
    tokens,
  };
}
