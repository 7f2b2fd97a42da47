import { type Context, Hono } from "hono";
import type { Peer } from "../auth";
import type { Caller, Database } from "../database";
import { type AskOutside, runAsking } from "../outside";
import type { Shares } from "../shares";
import type { CatalogRecord } from "./catalog";
import { errorResponse } from "./errors";
import { callFunction } from "./functions";
import { createNews } from "./news";
import { readRequest, respond } from "./request";
import { Schema } from "./schema";
import { askTable } from "./tables";

export type RestOptions = {
  database: Database;
  shares: Shares;
  /** No answer has more rows; what a client must see whole is paged or summed. */
  maxRows: number;
  /** Carries the questions of server functions to services outside. */
  outside: AskOutside;
  /** What the schema offers, where that was written down. */
  catalog?: CatalogRecord;
};
type Variables = { Variables: { caller: Caller }; Bindings: Peer };

/** Tables and functions of the schema `public`, as the ordinary client library asks for them. */
export function restRoutes({ database, shares, maxRows, outside, catalog }: RestOptions) {
  const schema = new Schema(database, catalog);
  const untilNews = createNews(database);
  const app = new Hono<Variables>();
  database.listen("pgrst", () => schema.reload());

  app.onError((error, context) => errorResponse(error, context.var.caller.role === "anon"));
  app.on(["GET", "POST"], "/rpc/:name", (context) => answer(context, callFunction));
  app.all("/:name", (context) => answer(context, askTable));
  return app;

  async function answer(context: Context<Variables>, write: typeof askTable) {
    const request = await readRequest(context, context.var.caller);
    const name = context.req.param("name") ?? "";
    await untilNews(name, request);
    const plan = await schema.use((catalog) => write(catalog, name, request, maxRows));
    const caller = { ...context.var.caller, readOnly: request.isRead };
    const share = caller.role === "anon" ? shares.forGuests : shares.forStaff;
    const fair = share(context.env?.address);
    const [row] = await runAsking(fair, caller, plan.sql, plan.statement.params, outside);
    return respond(request, plan, row ?? []);
  }
}
