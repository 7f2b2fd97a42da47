import type { Context } from "hono";
import type { WriteText } from "../auth";
import type { Text } from "../database";
import { readText } from "../incoming";
import { ANSWER_HEADERS, notSingular, RestError } from "./errors";
import { asJson, listOf, type Statement } from "./statement";

/** What the client library says in method, address and headers. */
export type Request = {
  method: string;
  isRead: boolean;
  /** Of whoever asks: a guest is "anon". */
  role: string;
  search: URLSearchParams;
  body: string;
  prefer: Map<string, string>;
  /** False when the client only asks for a count, or that something be done. */
  wantsBody: boolean;
  /** One row as an object, and an error for any other number of rows. */
  wantsObject: boolean;
};

/** A statement whose only row holds: the body, the number of rows in it, the number there are in all. */
export type Plan = {
  statement: Statement;
  sql: string;
  status: number;
  offset?: number;
  /** The body is a single value: nothing to count. */
  isValue?: boolean;
  /** It changes nothing, however it is asked for. */
  onlyReads?: boolean;
  /** How many rows it brings. */
  rows?: number;
  /** Into how many rows its whole text may be written. */
  copies?: number;
};

export async function readRequest(context: Context, largest: number): Promise<Request> {
  const { method } = context.req;
  const isRead = method === "GET" || method === "HEAD";
  const header = context.req.header("prefer") ?? "";
  const preferences = header.split(",").map((one) => one.trim().split("="));
  const prefer = new Map(preferences.map(([name = "", value = ""]) => [name, value]));
  return {
    method,
    isRead,
    role: context.get("caller").role,
    search: new URL(context.req.url).searchParams,
    body: isRead ? "" : await readText(context.req.raw, largest),
    prefer,
    wantsBody: method !== "HEAD" && prefer.get("return") !== "minimal",
    wantsObject: (context.req.header("accept") ?? "").includes("vnd.pgrst.object"),
  };
}

/** Wraps the rows of an answer up in the one row of a `Plan`. */
export function packRows(rows: string | null, isObject: boolean, total: string | null): string {
  const count = total ? `${total}::text` : "null";
  if (rows === null) return `select null, null, ${count}`;
  const list = listOf("r");
  const body = isObject ? `${list} -> 0` : list;
  return `select (${body})::text, count(*)::text, ${count} from ${asJson(rows, "r")}`;
}

const asResponse: WriteText = (text, init) => new Response(text, init);

export function respond(
  request: Request,
  plan: Plan,
  row: Text[],
  write: WriteText = asResponse,
): Response {
  const [body = null, rows = null, total = null] = row;
  const offset = plan.offset ?? 0;
  const count = Number(rows ?? 0);
  if (plan.isValue) return answer(body ?? "null", plan.status);
  if (request.wantsObject && rows !== null && count !== 1) throw notSingular(count);
  if (total && offset > Number(total)) {
    const details = `An offset of ${offset} was requested, but there are only ${total} rows.`;
    throw new RestError(416, "PGRST103", "Requested range not satisfiable", details);
  }
  const isPart = request.isRead && rows !== null && total && count < Number(total);
  const range = count ? `${offset}-${offset + count - 1}` : "*";
  const headers = { "content-range": `${range}/${total ?? "*"}` };
  return answer(body, isPart ? 206 : plan.status, headers);

  function answer(text: Text, status: number, headers?: Record<string, string>) {
    const type = request.wantsObject ? "application/vnd.pgrst.object+json" : "application/json";
    return write(request.wantsBody && status !== 204 ? text : null, {
      status,
      headers: { "content-type": `${type}; charset=utf-8`, ...ANSWER_HEADERS, ...headers },
    });
  }
}
