/*
 * Takes what payment gateways send and passes it to the back end. `gatewayAt` turns a path into a
 * gateway; the handler from `paymentWebhooks` reads environment and restaurant from the address
 * and branches by method: POST hands over the raw body with the signature headers, GET tells about
 * the address. The body isn't parsed here, since a signature covers its exact text, and the back
 * end's reply settles the answer.
 */
import { LARGEST } from "../backend/incoming";
import type { Listed } from "../backend/schema";
import { asEnvironment, type CallFunction, json } from "./back-end";
import { asObject, asRestaurantId, handOn, readDelivery } from "./deliveries";
import { infoPage } from "./webhook-page";

export type Gateway = Listed["payment_gateways"];

/** The headers that a gateway signs with, by the argument that takes them. */
const SIGNATURES: Record<Gateway, Record<string, string>> = {
  cashfree: { p_signature: "x-webhook-signature", p_timestamp: "x-webhook-timestamp" },
  razorpay: { p_signature: "x-razorpay-signature" },
  stripe: { p_signature: "stripe-signature" },
};

type Options = {
  call: CallFunction;
  /** Sends mail that a server function has queued. */
  sendMail: (relayToken: string, environment: "live" | "demo") => Promise<unknown>;
};

/** The gateway whose receiver answers at this path, if any does. */
export function gatewayAt(path: string): Gateway | undefined {
  // `/api/webhooks/payments/stripe/` fills the first group, `/stripe-webhook` the second; no match
  // leaves both undefined and the name empty.
  const [, inAddress, alone] =
    /^\/(?:api\/webhooks\/payments\/([a-z]+)(?:\/|$)|([a-z]+)-webhook$)/.exec(path) ?? [];
  const name = inAddress ?? alone ?? "";
  // An own key is asked for, so that inherited names such as `constructor` are no gateway.
  return Object.hasOwn(SIGNATURES, name) ? (name as Gateway) : undefined;
}

/** Hands what payment gateways report to the restaurant's back end, untouched: there it is checked and booked. */
export function paymentWebhooks({ call, sendMail }: Options) {
  return async (gateway: Gateway, request: Request, sender?: string): Promise<Response> => {
    const url = new URL(request.url);
    const environment = asEnvironment(url.searchParams.get("env"));
    const restaurant = restaurantIn(url, gateway);
    // The time starts with the call, so a body that is slow to arrive uses up none of it.
    const callWithin = (seconds: number, name: string, args: Record<string, unknown>) =>
      call(environment, name, args, { signal: AbortSignal.timeout(seconds * 1000), sender });

    switch (request.method) {
      case "OPTIONS":
        return new Response(null, { status: 204 });
      case "HEAD":
        return new Response(null, { headers: { "content-type": "application/json" } });
      case "GET":
        return showInfo();
      case "POST":
        return receive();
      default:
        return json(405, { ok: false, error: "Method not allowed" });
    }

    async function showInfo() {
      const args = { p_restaurant_id: restaurant, p_provider: gateway };
      // Failure, timeout and unreadable JSON all become null, and the description below then
      // answers with 200 instead of 404.
      const answer = await callWithin(10, "get_webhook_endpoint_info", args)
        .then((response) => response.json())
        .catch(() => null);
      const info = asObject(answer) ?? {
        ok: true,
        status: "ready",
        provider: gateway,
        restaurant_id: restaurant,
      };
      const status = info.ok ? 200 : 404;
      const wantsPage =
        /text\/html/i.test(request.headers.get("accept") ?? "") &&
        url.searchParams.get("format") !== "json";
      if (!wantsPage) return json(status, { endpoint: `dizodad-${gateway}-webhook`, ...info });
      const page = infoPage(gateway, info, restaurant, environment);
      return new Response(page, {
        status,
        headers: { "content-type": "text/html; charset=utf-8" },
      });
    }

    async function receive() {
      // Either the text or a finished refusal, such as 413 for a body that is too large.
      const body = await readDelivery(request, LARGEST.guest);
      if (body instanceof Response) return body;

      const args: Record<string, unknown> = { p_raw_body: body, p_restaurant_id: restaurant };
      for (const [argument, header] of Object.entries(SIGNATURES[gateway])) {
        // An absent header goes as empty text, so the back end's function gets each of its
        // arguments.
        args[argument] = request.headers.get(header) ?? "";
      }
      const { response, reply } = await handOn(() =>
        callWithin(15, `receive_${gateway}_webhook`, args),
      );
      if (reply?.relay_token) await sendMail(String(reply.relay_token), environment);
      return response;
    }
  };
}

function restaurantIn(url: URL, gateway: Gateway): string | null {
  const [, inPath] =
    new RegExp(`/api/webhooks/payments/${gateway}/([0-9a-f-]{36})`, "i").exec(url.pathname) ?? [];
  // `||` lets a blank `rest` give way to the path, while a wrong one still wins and ends as null.
  return asRestaurantId(url.searchParams.get("rest")?.trim() || inPath);
}
