/*
 * Sends requests to AI providers and turns what comes back, including failures, into plain values.
 * `callProvider` writes the body, adds the key's headers and reads the reply as JSON, while
 * `downloadFrom` fetches a file as base64. Both go through `fetchProvider`, which turns a thrown
 * error into status 0. While a body is read, NoRoom alone is thrown on, since it concerns this
 * host's memory and not the provider. The small readers take apart JSON whose shape nobody vouches
 * for.
 */
import { NoRoom } from "../../backend/memory";
import { toBase64 } from "./base64";
import {
  type AskProvider,
  followProvider,
  HostNotAllowed,
  type ProviderAnswer,
  providerHostOf,
} from "./provider-hosts";
import { type AiProviderId, providerAuthHeaders } from "./providers";

type Json = Record<string, unknown>;
export type ProviderReply = {
  isOk: boolean;
  /** 0 when no answer came. */
  status: number;
  /** The body as an object; empty when it is none. */
  json: Json;
  /** The body of a refusal, in lower case: for looking for words. */
  text: string;
  transportError?: string;
};

export const isObject = (value: unknown): value is Json =>
  typeof value === "object" && value !== null && !Array.isArray(value);
export const objectIn = (value: unknown): Json => (isObject(value) ? value : {});
export const listIn = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
/**
 * Anything but a string gives "", and so does a string of blanks: one test covers both.
 */
export const textIn = (value: unknown): string => (typeof value === "string" ? value.trim() : "");

type Call = {
  provider: AiProviderId;
  key: string;
  url: string;
  /** Sent as JSON; without it the call only reads. */
  body?: Json | FormData;
  headers?: Record<string, string>;
  seconds: number;
  connectSeconds?: number;
};

/** Talks with a provider in its own terms. What failed stands in the reply. */
export async function callProvider(ask: AskProvider, call: Call): Promise<ProviderReply> {
  const { provider, key, url, body, headers, seconds, connectSeconds = 15 } = call;
  const sent = body instanceof FormData ? await formBody(body) : jsonBody(body);
  // Later headers win: a call's own can replace the content type or the key's.
  const answer = await fetchProvider(ask, {
    method: body ? "POST" : "GET",
    url,
    headers: {
      accept: "application/json",
      ...sent.headers,
      ...providerAuthHeaders(provider, key),
      ...headers,
    },
    body: sent.body,
    wait: seconds * 1000,
    connectWait: connectSeconds * 1000,
  });
  const { status, error } = answer;
  // A body can break off after a good status. Such a reply counts as no answer, with status 0.
  try {
    const text = await new Response(answer.body).text();
    const isOk = status >= 200 && status < 300;
    const words = isOk ? "" : text.toLowerCase();
    return { isOk, status, json: readObject(text), text: words, transportError: error };
  } catch (error) {
    if (error instanceof NoRoom) throw error;
    const transportError = (error as Error).message || "No answer";
    return { isOk: false, status: 0, json: {}, text: "", transportError };
  }
}

export const isHostOf = (provider: AiProviderId, url: string) =>
  URL.canParse(url) && providerHostOf(new URL(url).hostname)?.provider === provider;

/**
 * What a provider made and laid down somewhere; null when it isn't there. A key goes along only where the place
 * is that provider's own.
 */
export async function downloadFrom(
  ask: AskProvider,
  url: string,
  seconds: number,
  own?: { provider: AiProviderId; key: string },
): Promise<{ base64: string; type: string } | null> {
  // Checked before the request, since the key goes out with it.
  if (!URL.canParse(url) || (own && !isHostOf(own.provider, url))) return null;
  const answer = await fetchProvider(ask, {
    method: "GET",
    url,
    headers: own && providerAuthHeaders(own.provider, own.key),
    wait: seconds * 1000,
    connectWait: 15_000,
  });
  if (answer.status < 200 || answer.status > 299) {
    await answer.body?.cancel();
    return null;
  }
  // "image/png; charset=binary" becomes "image/png"; a missing type becomes "".
  const [type = ""] = (answer.headers["content-type"] ?? "").split(";");
  try {
    const bytes = new Uint8Array(await new Response(answer.body).arrayBuffer());
    return bytes.length ? { base64: toBase64(bytes), type: type.trim() } : null;
  } catch (error) {
    if (error instanceof NoRoom) throw error;
    return null;
  }
}

async function fetchProvider(...[ask, request]: Parameters<typeof followProvider>) {
  const nothing: ProviderAnswer = { status: 0, headers: {}, body: null };
  try {
    return await followProvider(ask, request);
  } catch (error) {
    if (error instanceof HostNotAllowed) return { ...nothing, error: "It points to another host" };
    return { ...nothing, error: (error as Error).message || "No answer" };
  }
}

type Sent = { headers: Record<string, string>; body?: string | Uint8Array<ArrayBuffer> };

function jsonBody(body: Json | undefined): Sent {
  if (!body) return { headers: {} };
  return { headers: { "content-type": "application/json" }, body: JSON.stringify(body) };
}

async function formBody(form: FormData): Promise<Sent> {
  // The type names the boundary between the fields, which is made up for this one Response; type
  // and bytes must come from the same one.
  const written = new Response(form);
  const type = written.headers.get("content-type") ?? "";
  return {
    headers: { "content-type": type },
    body: new Uint8Array(await written.arrayBuffer()),
  };
}

/** Some providers wrap their errors into a list. */
function readObject(text: string): Json {
  try {
    const parsed = JSON.parse(text);
    // An empty list has no first entry and gives {}, as does text that isn't JSON.
    return objectIn(Array.isArray(parsed) ? parsed[0] : parsed);
  } catch {
    return {};
  }
}

/** What a failed reply says about itself. */
export function failureText({ json, transportError, status }: ProviderReply): string {
  const { error, message } = json;
  // Takes the first that says something: {"error":{"code":5}} gives the text {"code":5}, and a
  // reply with an empty body and status 502 gives "HTTP 502".
  const said = isObject(error) ? textIn(error.message) || JSON.stringify(error) : textIn(error);
  return said || textIn(message) || transportError || `HTTP ${status}`;
}

/**
 * A missing or unreadable code becomes 0, the same as a code of 0, so callers can't tell the two
 * apart.
 */
export function miniMaxStatus({ json }: ProviderReply) {
  const { status_code, status_msg } = objectIn(json.base_resp);
  return { code: Math.trunc(Number(status_code)) || 0, message: textIn(status_msg) };
}
