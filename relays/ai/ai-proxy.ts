/*
 * Passes a browser's request on to the https address in its `url` parameter, provided that the
 * host belongs to a known provider. The address is checked before the body is read, and the body
 * is held whole, up to 40 MiB, before the provider is asked. The answer's body goes back with its
 * own status, but with only two of its headers beside the fixed ones. Refusals come as JSON whose
 * message begins with "AI relay".
 */
import { type Holding, NoRoom } from "../../backend/memory";
import { json } from "../back-end";
import { type AskProvider, followProvider, HostNotAllowed, providerHostOf } from "./provider-hosts";

const LARGEST = 40 * 1024 * 1024;
const FORWARDED = ["authorization", "content-type", "x-goog-api-key", "accept"];

const HEADERS = {
  "x-ai-proxy": "1",
  "cache-control": "no-store",
  // Anybody can keep files at some of these hosts. Opened from here, a page among them would be one of ours.
  "x-content-type-options": "nosniff",
  "content-security-policy": "sandbox; default-src 'none'",
};

const refuse = (status: number, message: string) =>
  json(status, { error: { message: `AI relay: ${message}` } }, HEADERS);

/** For browsers that a provider refuses: passes a request on to one of the providers, and to nobody else. */
export function aiProxy(ask: AskProvider) {
  return async (request: Request, holding?: Holding): Promise<Response> => {
    if (request.method === "OPTIONS") return new Response(null, { status: 204, headers: HEADERS });
    const given = new URL(request.url).searchParams.get("url") ?? "";
    const target = URL.canParse(given) ? new URL(given) : undefined;
    if (target?.protocol !== "https:" || !target.hostname)
      return refuse(400, "invalid target URL.");
    if (!providerHostOf(target.hostname)) return refuse(400, "target host is not allowed.");
    // Too little memory is made a value here, so that it gets 429 while a body that is too large,
    // which is null, gets 413. An empty body is an empty array and passes.
    const body = await readBytes(request, holding).catch((error) => {
      if (error instanceof NoRoom) return error;
      throw error;
    });
    if (body instanceof NoRoom) return refuse(429, body.message);
    if (!body) return refuse(413, "request too large.");

    const headers: Record<string, string> = {};
    for (const name of FORWARDED) {
      const value = request.headers.get(name);
      if (value) headers[name] = value;
    }
    const hasBody = request.method !== "GET" && request.method !== "HEAD" && body.length > 0;
    try {
      const answer = await followProvider(ask, {
        method: request.method,
        url: target.href,
        headers,
        body: hasBody ? body : undefined,
        connectWait: 20_000,
        wait: 300_000,
      });
      // Status 0 means that no answer came, and a Response can't be built with it.
      if (!answer.status) {
        const message = `AI relay could not reach ${target.hostname}: ${answer.error}`;
        return json(502, { error: { message } }, HEADERS);
      }
      const { "content-type": type, "content-disposition": name } = answer.headers;
      // Nobody will read this body, so it is given up rather than left open.
      if (request.method === "HEAD") await answer.body?.cancel();
      return new Response(request.method === "HEAD" ? null : answer.body, {
        status: answer.status,
        headers: {
          ...HEADERS,
          ...(type && { "content-type": type }),
          ...(name && { "content-disposition": name }),
        },
      });
    } catch (error) {
      // The check above saw only the first address; a redirect may lead elsewhere.
      if (error instanceof HostNotAllowed) return refuse(400, "target host is not allowed.");
      throw error;
    }
  };
}

/** Nothing when there is too much. */
async function readBytes(
  request: Request,
  holding?: Holding,
): Promise<Uint8Array<ArrayBuffer> | null> {
  // Spares reading what declares itself too large. A missing header counts as 0, so the loop
  // counts the true bytes as well.
  if (Number(request.headers.get("content-length")) > LARGEST) return null;
  const parts: Uint8Array[] = [];
  let size = 0;
  for await (const part of (request.body ?? []) as AsyncIterable<Uint8Array>) {
    size += part.length;
    if (size > LARGEST) return null;
    // Twice: a redirect may ask for it again.
    holding?.take(2 * part.length);
    parts.push(part);
  }
  const whole = new Uint8Array(size);
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}
