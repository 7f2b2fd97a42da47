import { LARGEST, readText, Unacceptable } from "../backend/incoming";
import { asEnvironment, type CallFunction, json } from "./back-end";
import { infoPage } from "./webhook-page";

export type Gateway = "cashfree" | "razorpay" | "stripe";

/** The headers that a gateway signs with, by the argument that takes them. */
const SIGNATURES: Record<Gateway, Record<string, string>> = {
  cashfree: { p_signature: "x-webhook-signature", p_timestamp: "x-webhook-timestamp" },
  razorpay: { p_signature: "x-razorpay-signature" },
  stripe: { p_signature: "stripe-signature" },
};

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

type Options = {
  call: CallFunction;
  /** Sends mail that a server function has queued. */
  sendMail: (relayToken: string, environment: "live" | "demo") => Promise<unknown>;
};

/** The gateway whose receiver answers at this path, if any does. */
export function gatewayAt(path: string): Gateway | undefined {
  const [, inAddress, alone] =
    /^\/(?:api\/webhooks\/payments\/([a-z]+)(?:\/|$)|([a-z]+)-webhook$)/.exec(path) ?? [];
  const name = inAddress ?? alone ?? "";
  return Object.hasOwn(SIGNATURES, name) ? (name as Gateway) : undefined;
}

/** Hands what payment gateways report to the restaurant's back end, untouched: there it is checked and booked. */
export function paymentWebhooks({ call, sendMail }: Options) {
  return async (gateway: Gateway, request: Request, sender?: string): Promise<Response> => {
    const url = new URL(request.url);
    const environment = asEnvironment(url.searchParams.get("env"));
    const restaurant = restaurantIn(url, gateway);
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
      let body: string;
      try {
        body = await readText(request, LARGEST.guest);
      } catch (error) {
        if (!(error instanceof Unacceptable)) throw error;
        return json(error.status, { ok: false, error: error.message });
      }
      if (!body.trim()) return json(400, { ok: false, error: "Empty webhook payload" });

      const args: Record<string, unknown> = { p_raw_body: body, p_restaurant_id: restaurant };
      for (const [argument, header] of Object.entries(SIGNATURES[gateway])) {
        args[argument] = request.headers.get(header) ?? "";
      }
      let answer: Response;
      let text: string;
      try {
        answer = await callWithin(15, `receive_${gateway}_webhook`, args);
        text = await answer.text();
      } catch (error) {
        const reason = (error as Error).message;
        return json(502, { ok: false, error: `Upstream database unreachable: ${reason}` });
      }
      const reply = asObject(parse(text));
      if (reply?.relay_token) await sendMail(String(reply.relay_token), environment);
      return new Response(text, {
        status: statusOf(reply?.http_status) ?? (answer.ok ? 200 : answer.status),
        headers: { "content-type": "application/json" },
      });
    }
  };
}

function restaurantIn(url: URL, gateway: Gateway): string | null {
  const [, inPath] =
    new RegExp(`/api/webhooks/payments/${gateway}/([0-9a-f-]{36})`, "i").exec(url.pathname) ?? [];
  const id = url.searchParams.get("rest")?.trim() || inPath || "";
  return UUID.test(id) ? id : null;
}

function statusOf(value: unknown) {
  const status = typeof value === "string" ? Number(value) : value;
  const isStatus = Number.isInteger(status) && Number(status) >= 200 && Number(status) <= 599;
  return isStatus ? Number(status) : undefined;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

const asObject = (value: unknown) =>
  value && typeof value === "object" && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : null;
