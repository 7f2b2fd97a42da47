/*
 * Receives deliveries from partners over HTTP and passes each one to a single database function,
 * with its raw body, headers and query. Provider and restaurant are worked out from the address;
 * methods other than POST are answered on the spot and don't reach the back end. A long delivery
 * is handed over in several calls, and the partner hears the answer to the last.
 */
import { LARGEST } from "../backend/incoming";
import { asEnvironment, type CallFunction, json } from "./back-end";
import { asRestaurantId, handOn, readDelivery } from "./deliveries";

/**
 * Provider and restaurant are both optional, and the pattern has no end: after aggregators/,
 * "swiggy/abc" gives swiggy and no restaurant, since an ID needs 36 characters.
 */
const ADDRESS = /^\/api\/webhooks\/aggregators\/(?:([\w-]+)(?:\/([0-9a-f-]{36}))?)?/i;
const OWN_PATH = "/aggregator-webhook";

export const isPartnerPath = (path: string) =>
  path === OWN_PATH || path.startsWith("/api/webhooks/aggregators/");

/** Hands what delivery partners send to the restaurant's back end, untouched: there it becomes orders and bookings. */
export function partnerWebhooks(call: CallFunction) {
  return async (request: Request, sender?: string): Promise<Response> => {
    const { pathname, searchParams } = new URL(request.url);
    const [, inPath, restaurantInPath] = ADDRESS.exec(pathname) ?? [];
    // With || a blank provider in the query counts as none, and the one in the path is taken.
    const named = searchParams.get("provider")?.trim() || inPath || "urbanpiper";
    const provider = named.toLowerCase();

    switch (request.method) {
      case "OPTIONS":
        return new Response(null, {
          status: 204,
          headers: { "content-type": "application/json" },
        });
      case "HEAD":
        return new Response(null, { headers: { "content-type": "application/json" } });
      case "GET":
        return json(200, {
          ok: true,
          endpoint: "dizodad-aggregator-webhook",
          provider,
          status: "ready",
        });
      case "POST":
        break;
      default:
        return json(405, { ok: false, error: "Method not allowed" });
    }

    const body = await readDelivery(request, LARGEST.delivery);
    // A Response here is a refusal, such as for an empty or too large body.
    if (body instanceof Response) return body;
    const args = {
      p_provider: provider,
      p_restaurant_id: asRestaurantId(searchParams.get("rest")?.trim() || restaurantInPath),
      p_raw_body: body,
      p_headers: headersOf(request),
      p_query: singleValues(searchParams),
    };
    const environment = asEnvironment(searchParams.get("env"));
    let p_after: unknown;
    // The first call goes without p_after; each later one repeats the whole delivery with the
    // number from the reply before. Every call gets its own ten seconds.
    while (true) {
      const next = p_after === undefined ? args : { ...args, p_after };
      const { response, reply } = await handOn(() =>
        call(environment, "receive_aggregator_webhook", next, {
          signal: AbortSignal.timeout(10_000),
          sender,
        }),
      );
      // Of many things in one delivery the back end takes in a few at a time.
      p_after = reply?.after;
      // Without a number there is no more to take in, also when the reply couldn't be read.
      if (typeof p_after !== "number") return response;
    }
  };
}

/** Under both spellings: some proxies rename headers such as `x_api_token`. */
function headersOf({ headers }: Request) {
  const found: Record<string, string> = Object.fromEntries(headers);
  // ??= keeps a header that really came under the other spelling; only a gap is filled.
  for (const [name, value] of headers) {
    found[name.replaceAll("_", "-")] ??= value;
    found[name.replaceAll("-", "_")] ??= value;
  }
  return found;
}

/**
 * The last value of a repeated name wins, and names ending in [] are left out: ?a=1&a=2&b[]=3
 * gives { a: "2" }.
 */
function singleValues(search: URLSearchParams) {
  const names = new Set([...search.keys()].filter((name) => !name.endsWith("[]")));
  return Object.fromEntries([...names].map((name) => [name, search.getAll(name).at(-1)]));
}
