import { readText, Unacceptable } from "../backend/incoming";
import { json } from "./back-end";

/** What all receivers of webhooks do with a delivery: read it, hand it on as it came, and pass back the answer. */

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;
export const asRestaurantId = (text = "") => (UUID.test(text) ? text : null);

/** The text of a delivery, or the answer where there is none to hand on. */
export async function readDelivery(request: Request, largest: number): Promise<string | Response> {
  try {
    const body = await readText(request, largest);
    return body.trim() ? body : json(400, { ok: false, error: "Empty webhook payload" });
  } catch (error) {
    if (!(error instanceof Unacceptable)) throw error;
    return json(error.status, { ok: false, error: error.message });
  }
}

/** The back end's answer decides what the sender hears. */
export async function handOn(call: () => Promise<Response>) {
  try {
    const answer = await call();
    const text = await answer.text();
    const reply = asObject(parse(text));
    const response = new Response(text, {
      status: statusOf(reply?.http_status) ?? (answer.ok ? 200 : answer.status),
      headers: { "content-type": "application/json" },
    });
    return { response, reply };
  } catch (error) {
    const reason = (error as Error).message;
    const response = json(502, { ok: false, error: `Upstream database unreachable: ${reason}` });
    return { response, reply: null };
  }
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

export const asObject = (value: unknown) =>
  value && typeof value === "object" && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : null;
