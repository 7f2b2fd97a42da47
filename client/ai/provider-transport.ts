import type { AskProvider } from "../../relays/ai/provider-hosts";
import {
  AI_PROVIDER_BASE_URLS,
  type AiProviderId,
  providerAuthHeaders,
} from "../../relays/ai/providers";
import { isPlainObject } from "../core/plain-object";
import { toPublicAppUrl } from "../core/public-url";
import { AiError, classifyProviderResponseError, miniMaxError } from "./ai-error";

const AI_PROXY_PATH = "/ai-proxy";

/** Asks a provider from this browser, through our relay where it refuses browsers. Any reply is one, a refusal too. */
export async function fetchViaAiRelay(
  url: string,
  request: RequestInit,
  provider?: AiProviderId,
): Promise<Response> {
  const { host } = new URL(url);
  try {
    // A browser would take the key along wherever a redirect leads; our relay looks first.
    return await fetch(url, { ...request, redirect: "error" });
  } catch {
    // Browsers don't say whether the provider or the network refused.
  }
  let reply: Response;
  try {
    const relay = `${toPublicAppUrl(AI_PROXY_PATH)}?url=${encodeURIComponent(url)}`;
    reply = await fetch(relay, request);
  } catch (error) {
    throw new AiError("network", `Could not reach ${host}. Check your internet connection.`, {
      provider,
      detail: (error as Error).message,
    });
  }
  if (reply.headers.get("x-ai-proxy")) return reply;
  throw new AiError(
    "proxy_missing",
    `${host} can't be called directly from the browser, and the AI relay (ai-proxy) is not installed on this server yet.`,
    {
      provider,
      detail: `Relay ${AI_PROXY_PATH} answered HTTP ${reply.status} without the relay header.`,
    },
  );
}

export async function readReply(response: Response): Promise<Record<string, unknown>> {
  const parsed: unknown = await response.json().catch(() => null);
  return isPlainObject(parsed) ? parsed : {};
}

type Call = { provider: AiProviderId; key: string; path: string; model?: string; body?: object };

/** Without a body it only reads. */
export function askProvider({ provider, key, path, body }: Call): Promise<Response> {
  const headers = providerAuthHeaders(provider, key);
  const request = body && {
    method: "POST",
    headers: { ...headers, "content-type": "application/json" },
    body: JSON.stringify(body),
  };
  return fetchViaAiRelay(AI_PROVIDER_BASE_URLS[provider] + path, request ?? { headers }, provider);
}

/** MiniMax says in a successful answer that it failed. */
function checkMiniMaxStatus(reply: Record<string, unknown>, model?: string) {
  const error = miniMaxError(reply, model);
  if (error) throw error;
}

export async function providerGetJson(call: Call): Promise<Record<string, unknown>> {
  const { provider, model } = call;
  const response = await askProvider(call);
  if (!response.ok) throw await classifyProviderResponseError(provider, response, model);
  const reply = await readReply(response);
  if (provider === "minimax") checkMiniMaxStatus(reply, model);
  return reply;
}

/** Lets the code that the gateway makes photos and videos with work in a browser, for a demo's own key. */
export const askFromBrowser: AskProvider = async ({ method, url, headers, body, wait }) => {
  try {
    const signal = AbortSignal.timeout(wait);
    const reply = await fetchViaAiRelay(url, { method, headers, body, signal });
    const type = reply.headers.get("content-type") ?? undefined;
    return { status: reply.status, headers: { "content-type": type }, body: reply.body };
  } catch (error) {
    const { message } = error as Error;
    return { status: 0, headers: {}, body: null, error: message || "No answer" };
  }
};
