import { type Context, Hono } from "hono";
import type { Peer, WriteText } from "../auth";
import { createThrottle } from "../auth/throttle";
import { type Caller, claimsOf, type Database } from "../database";
import { type HasRoom, LITTLE_ROOM } from "../disk-full";
import { LARGEST } from "../incoming";
import { createMemory, untilTaken } from "../memory";
import { type AskOutside, runAsking } from "../outside";
import type { Shares } from "../shares";
import type { CatalogRecord } from "./catalog";
import { createDeliveryCount } from "./deliveries";
import { errorResponse, RestError } from "./errors";
import { callFunction } from "./functions";
import { createNews } from "./news";
import { readRequest, respond } from "./request";
import { Schema } from "./schema";
import { askTable } from "./tables";

const DELIVERY = /^receive_\w+_webhook$/;

export type RestOptions = {
  database: Database;
  shares: Shares;
  /** No answer has more rows; what a client must see whole is paged or summed. */
  maxRows: number;
  hasRoom: HasRoom;
  /** Carries the questions of server functions to services outside. */
  outside: AskOutside;
  /** What the schema offers, where that was written down. */
  catalog?: CatalogRecord;
};
/**
 * What large requests and answers hold in memory together, three times each. Slow devices may need minutes for them. Of the
 * usual ones only what isn't taken at once is counted.
 */
const MEMORY = 192 * 1024 * 1024;
const LARGE_ANSWER = 256 * 1024;
const COPIES = 3;

/**
 * What long texts may bring within a day, in kilobytes: pictures in comments, whole menus. What a till sends is too short to be
 * counted, and so costs nothing here. `person` is one account, `staff` and `guests` are all at one address, and `staff` also
 * all of one company.
 */
const MOST_A_DAY = { person: 300_000, staff: 1_000_000, guests: 200_000 };
/** With its indexes and what follows from it, a row takes as much as so long a text: a person adds 75,000 guests a day. */
const ROW = 4_000;
/** More than a till adds at once. */
const MANY_ROWS = 20;
const LONG_TEXT = 8 * 1024;
/** While the disk is nearly full, everybody has a tenth of his share, and what no order needs must wait. */
const SCARCE = { weight: 10, longest: LARGEST.guest, rows: 100 };
/** A few words to these fill many tables: a restaurant that opens, a chain's menu that goes to all outlets. */
const FILLS_TABLES =
  /^(create_restaurant|provision_franchise_outlet|open_outlet_from_lead|sync_master_menu_to_franchisees|deploy_franchise_pilot_rollout)$/;
/** Those of one account that are shorter are counted together, once they are many: the disk fills with them as well. */
const SHORT_TEXT = 1024;
const MANY_SHORT = 64 * 1024;

/** An administrator copies a whole database to another server, page by page. Nothing of it is stored here. */
const SENDS_PAGES = "platform_exec_remote_pg";

type Variables = { Variables: { caller: Caller }; Bindings: Peer };

/** Tables and functions of the schema `public`, as the ordinary client library asks for them. */
export function restRoutes(options: RestOptions) {
  const { database, shares, maxRows, hasRoom, outside, catalog } = options;
  const schema = new Schema(database, catalog);
  const untilNews = createNews(database);
  const memory = createMemory(MEMORY);
  const texts = createThrottle(shares.forAccounts, "texts", 24 * 60, (wait) => {
    return new RestError(
      429,
      "54000",
      `Too much was stored today. Please wait ${wait} and try again.`,
    );
  });
  const shortTexts = new Map<string, number>();
  const deliveries = createDeliveryCount(texts.attempt, shares.forAccounts);
  const app = new Hono<Variables>();
  database.listen("pgrst", () => schema.reload().catch(() => {}));

  app.onError((error, context) => {
    // Whoever hangs up again and again would fill the log.
    if (context.req.raw.signal.aborted) return new Response(null, { status: 499 });
    return errorResponse(error, context.var.caller.role === "anon");
  });
  app.on(["GET", "POST"], "/rpc/:name", (context) => answer(context, callFunction));
  app.all("/:name", (context) => answer(context, askTable));
  return app;

  async function answer(context: Context<Variables>, write: typeof askTable) {
    const largest = await largestFor(context);
    const size = Math.min(sizeOf(context.req.raw.headers), largest);
    if (size <= LARGEST.guest) return work(context, write, { largest });
    const holding = holdFor(context);
    try {
      holding.take(COPIES * size);
      // What is refused afterwards has been read and taken apart all the same.
      const isCounted = isStored(context.req.param("name"));
      if (isCounted) await countText(context, size);
      return await work(context, write, { largest, counted: isCounted ? size : 0 });
    } finally {
      holding.free();
    }
  }

  async function largestFor(context: Context<Variables>) {
    const { caller } = context.var;
    const name = context.req.param("name") ?? "";
    // A delivery travels as a text within JSON, where each of its quotation marks takes two places.
    if (DELIVERY.test(name)) return 2 * LARGEST.delivery;
    if (caller.role === "anon") return LARGEST.guest;
    if (name !== SENDS_PAGES || sizeOf(context.req.raw.headers) <= LARGEST.staff) {
      return LARGEST.staff;
    }
    const ask = "select is_platform_admin()::text";
    const [row] = await shareFor(context).run({ ...caller, readOnly: true }, ask, []);
    return row?.[0] === "true" ? LARGEST.script : LARGEST.staff;
  }

  function holdFor({ var: { caller }, env }: Context<Variables>) {
    const { company } = claimsOf(caller);
    return memory.hold([`address ${env?.address}`, ...(company ? [`company ${company}`] : [])]);
  }

  function shareFor({ var: { caller }, env }: Context<Variables>, name = "", gone?: AbortSignal) {
    if (DELIVERY.test(name)) return shares.forDeliveries(env?.address);
    if (caller.role === "anon") return shares.forGuests(env?.address, gone);
    return shares.forStaff(env?.address, claimsOf(caller), gone);
  }

  /** In one place for all tables and functions. This server's own key copies whole databases. */
  async function countText(context: Context<Variables>, length: number) {
    const { caller } = context.var;
    const address = context.env?.address;
    if (caller.role === "service_role") return;
    const { sub, company } = claimsOf(caller);
    const weight = hasRoom() ? 1 : SCARCE.weight;
    const count = (limits: Record<string, number>, size: number) =>
      texts.attempt(limits, Math.ceil((weight * size) / 1000), shareFor(context));
    if (!sub) {
      if (length > LONG_TEXT) await count({ [`guests at ${address}`]: MOST_A_DAY.guests }, length);
      return;
    }
    const own = { [`person ${sub}`]: MOST_A_DAY.person };
    if (length > LONG_TEXT) {
      const groups = [`staff at ${address}`, ...(company ? [`company ${company}`] : [])];
      const together = Object.fromEntries(groups.map((group) => [group, MOST_A_DAY.staff]));
      return count({ ...own, ...together }, length);
    }
    const together = (shortTexts.get(sub) ?? 0) + length;
    shortTexts.set(sub, together);
    if (together < MANY_SHORT) return;
    shortTexts.delete(sub);
    await count(own, together).catch((error) => {
      // Who has used up his share is refused the next one, too.
      shortTexts.set(sub, together);
      throw error;
    });
  }

  async function work(
    context: Context<Variables>,
    write: typeof askTable,
    { largest, counted = 0 }: { largest: number; counted?: number },
  ) {
    const name = context.req.param("name") ?? "";
    const request = await readRequest(context, largest);
    const { length: text } = request.body;
    await untilNews(name, request, context.req.raw.signal);
    const plan = await schema
      .use((catalog) => write(catalog, name, request, maxRows))
      .catch(async (error) => {
        if (text > SHORT_TEXT && !counted) await countText(context, text);
        throw error;
      });
    const { rows = 0, copies = 1 } = plan;
    const stored = text * (text > SHORT_TEXT ? copies : 1) + (rows > MANY_ROWS ? rows * ROW : 0);
    const isMuch = text > SCARCE.longest || rows > SCARCE.rows || FILLS_TABLES.test(name);
    if (isMuch && !request.isRead && !hasRoom()) throw new RestError(503, "53100", LITTLE_ROOM);
    if (stored - counted > SHORT_TEXT && isStored(name)) {
      await countText(context, stored - counted);
    }
    if (DELIVERY.test(name)) deliveries.refuseFlood(request.body);
    const caller = { ...context.var.caller, readOnly: request.isRead };
    // What writes is finished all the same: an order counts, whether or not its answer arrives.
    const mayBeGivenUp = request.isRead || plan.onlyReads;
    const fair = shareFor(context, name, mayBeGivenUp ? context.req.raw.signal : undefined);
    const [row = []] = await runAsking(fair, caller, plan.sql, plan.statement.params, outside);
    if (DELIVERY.test(name)) await deliveries.count(request.body, row[0] ?? "");
    const length = row[0]?.length ?? 0;
    const holding = holdFor(context);
    if (length <= LARGE_ANSWER) {
      const shortWay = context.env?.write;
      const send: WriteText | undefined =
        shortWay && ((text, init) => shortWay(text, init, holding));
      return respond(request, plan, row, send);
    }
    holding.take(COPIES * length);
    return untilTaken(respond(request, plan, row), holding.free);
  }
}

/** What partners deliver is counted for whoever has signed it. */
const isStored = (name = "") => !DELIVERY.test(name) && name !== SENDS_PAGES;

/** Within a page nobody names a length, nor sends without end. */
function sizeOf(headers: Headers) {
  const isEndless = headers.has("transfer-encoding");
  return Number(headers.get("content-length") ?? (isEndless ? Number.POSITIVE_INFINITY : 0));
}
