/*
 * Sets up the AI gateway for tests with a real test back end behind it and a played AI provider in
 * front. Requests sent as a person pass through the gateway, whose calls to the database and
 * storage go to the back end's own `fetch`, while those to a provider are recorded and answered by
 * the test. A shared `stage` holds the provider's part, the managed set-up and the clock; it is
 * read at each use, so a test can change it between requests.
 */
import { openTestBackend } from "../../backend/testing";
import { sampleRestaurant } from "../../database/sample-restaurant";
import type { ManagedAi } from "./action";
import { aiGateway } from "./gateway";
import type { ProviderRequest } from "./provider-hosts";

// biome-ignore lint/suspicious/noExplicitAny: tests look into whatever was sent and answered
type Anything = any;
/**
 * With neither `json` nor `bytes` the answer has no body; `bytes` win over `json`.
 */
type Reply = { status?: number; json?: unknown; bytes?: Uint8Array<ArrayBuffer>; type?: string };
/** What a fake provider does with a request; an error text means that no answer came. */
export type Provider = (asked: { url: string; body: Anything; seconds: number }) => Reply | string;

/** The gateway before a real back end, with a restaurant of its own and providers that play a part. */
export async function openTestGateway() {
  const back = await openTestBackend();
  // The gateway below is given the same secret; the two have to be changed together.
  await back.sql("insert into platform_secrets values ('ai_gateway', 'shared')");
  const place = await sampleRestaurant(back, "Corner");
  await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
    await back.userId("owner-corner"),
    place.id,
    "restaurant_admin",
  ]);
  // Requests to providers in the order they were made, with the body parsed where it was text.
  const asked: (ProviderRequest & { json: Anything })[] = [];
  const stage = {
    provider: (() => ({ json: {} })) as Provider,
    managed: { provider: "gemini", key: "managed-key", model: "" } as ManagedAi,
    /** Milliseconds; a provider may let them pass. */
    clock: 0,
  };

  const anonKey = back.backend.tokens.sign({ role: "anon" }, 3600);
  const gateway = aiGateway({
    secret: "shared",
    readManaged: async () => stage.managed,
    now: () => stage.clock,
    // Without a person's token the call goes out with the anonymous key.
    call: async (_environment, name, args, { token = anonKey }) =>
      back.backend.fetch(
        new Request(`http://backend/rest/v1/rpc/${name}`, {
          method: "POST",
          headers: { "content-type": "application/json", authorization: `Bearer ${token}` },
          body: JSON.stringify(args),
        }),
      ),
    // Also asks as an anonymous visitor, so the proof in the header is what sets this request
    // apart.
    readPicture: async (_environment, path, { proof }) =>
      back.backend.fetch(
        new Request(`http://backend/storage/v1/object/authenticated/upi-payment-proofs/${path}`, {
          headers: { authorization: `Bearer ${anonKey}`, "x-relay-hmac": proof },
        }),
      ),
    async ask(request) {
      const json = typeof request.body === "string" ? JSON.parse(request.body) : request.body;
      // Recorded before the provider plays its part, so requests that get no answer are listed
      // too.
      asked.push({ ...request, json });
      // The gateway counts in milliseconds and the played provider in seconds: a wait of 50000
      // arrives as 50.
      const reply = stage.provider({ url: request.url, body: json, seconds: request.wait / 1000 });
      if (typeof reply === "string") {
        return { status: 0, headers: {}, body: null, error: reply };
      }
      const { status = 200, bytes, type = "application/json" } = reply;
      // The `Response` serves only to turn bytes or text into the stream that an answer needs.
      const { body } = new Response(bytes ?? JSON.stringify(reply.json));
      return { status, headers: { "content-type": type }, body };
    },
  });

  // Sends as one of the restaurant's people, so "owner" becomes the account `owner-corner`; null
  // sends without a token.
  async function send(
    person: string | null,
    fields: Record<string, unknown>,
    headers = {},
  ): Promise<Record<string, Anything>> {
    const sub = person && (await back.userId(`${person}-corner`));
    const token = sub && back.backend.tokens.sign({ role: "authenticated", sub }, 3600);
    // The ID goes out in capitals, so each request also shows whether the gateway copes with that
    // spelling. `fields` come later and may replace it.
    const body = JSON.stringify({ restaurant_id: place.id.toUpperCase(), ...fields });
    // A `Request` made by hand gets no content length of its own, so it is counted here in bytes,
    // not characters. A test's own headers come last and can override it.
    const response = await gateway(
      new Request("http://host/ai-gateway", {
        method: "POST",
        headers: {
          "content-length": String(new TextEncoder().encode(body).length),
          ...(token && { authorization: `Bearer ${token}` }),
          ...headers,
        },
        body,
      }),
    );
    // A `status` field in the answer's JSON would replace the HTTP status, because it is spread
    // after it.
    return { status: response.status, ...((await response.json()) as Record<string, Anything>) };
  }

  return {
    back,
    place,
    stage,
    asked,
    gateway,
    send,
    /** Saves a choice of providers and keys, as the settings do. */
    async save(mode: string, text: object, media: object = { provider: "openai", apiKey: "" }) {
      const owner = await place.as("owner");
      return owner.rpc("save_restaurant_ai_config", {
        p_restaurant_id: place.id,
        p_mode: mode,
        p_text: text,
        p_media: media,
      });
    },
    // The newest entry comes first; the ID settles the order of entries made at the same moment.
    usage: () =>
      back.sql<{ task: string; units: number; status: string; provider: string | null }>(
        "select task, units, status, provider from ai_usage order by created_at desc, id",
      ),
  };
}
