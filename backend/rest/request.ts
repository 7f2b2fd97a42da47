import type { Context } from "hono";
import type { Text } from "../database";
import { notSingular, RestError } from "./errors";
import type { Statement } from "./statement";

/** What the client library says in method, address and headers. */
export type Request = {
  method: string;
  isRead: boolean;
  search: URLSearchParams;
  body: string;
  prefer: Map<string, string>;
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
};

export async function readRequest(context: Context): Promise<Request> {
  const { method } = context.req;
  const isRead = method === "GET" || method === "HEAD";
  const preferences = (context.req.header("prefer") ?? "")
    .split(",")
    .map((one) => one.trim().split("="));
  return {
    method,
    isRead,
    search: new URL(context.req.url).searchParams,
    body: isRead ? "" : await context.req.text(),
    prefer: new Map(preferences.map(([name = "", value = ""]) => [name, value])),
    wantsObject: (context.req.header("accept") ?? "").includes("vnd.pgrst.object"),
  };
}

/** Wraps the rows of an answer up in the one row of a `Plan`. */
export function packRows(
  { method, wantsObject }: Request,
  rows: string,
  total: string | null,
): string {
  const count = total ? `${total}::text` : "null";
  if (method === "HEAD") return `select null, null, ${count}`;
  const body = wantsObject ? "json_agg(r.*) -> 0" : "coalesce(json_agg(r.*), '[]')";
  return `select (${body})::text, count(*)::text, ${count} from (${rows}) r`;
}

export function respond(request: Request, plan: Plan, [body, rows, total]: Text[]): Response {
  if (plan.status === 204)
    return new Response(null, { status: 204, headers: rangeHeader(0, 0, total) });
  if (plan.isValue) return jsonResponse(request, body ?? "null", plan.status);

  const count = Number(rows ?? 0);
  if (request.wantsObject && request.method !== "HEAD" && count !== 1) throw notSingular(count);
  const offset = plan.offset ?? 0;
  if (total && offset > Number(total)) {
    const details = `An offset of ${offset} was requested, but there are only ${total} rows.`;
    throw new RestError(416, "PGRST103", "Requested range not satisfiable", details);
  }
  const isPart = request.isRead && total && count < Number(total) && request.method !== "HEAD";
  const status = isPart ? 206 : plan.status;
  return jsonResponse(request, body ?? "", status, rangeHeader(offset, count, total));
}

function jsonResponse(request: Request, body: string, status: number, headers = {}): Response {
  const type = request.wantsObject ? "application/vnd.pgrst.object+json" : "application/json";
  return new Response(request.method === "HEAD" ? null : body, {
    status,
    headers: { "content-type": `${type}; charset=utf-8`, ...headers },
  });
}

function rangeHeader(offset: number, count: number, total: Text | undefined) {
  const range = count ? `${offset}-${offset + count - 1}` : "*";
  return { "content-range": `${range}/${total ?? "*"}` };
}
