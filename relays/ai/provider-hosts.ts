import type { AiProviderId } from "./providers";

/** Where each provider answers and lays down what it made. A leading dot admits the domain and all below it. */
const HOSTS: { name: string; provider: AiProviderId; takesKey: boolean }[] = [
  { name: "api.openai.com", provider: "openai", takesKey: true },
  { name: ".oaiusercontent.com", provider: "openai", takesKey: false },
  { name: "generativelanguage.googleapis.com", provider: "gemini", takesKey: true },
  { name: ".googleusercontent.com", provider: "gemini", takesKey: true },
  { name: ".x.ai", provider: "grok", takesKey: true },
  { name: ".minimax.io", provider: "minimax", takesKey: true },
  { name: ".minimaxi.com", provider: "minimax", takesKey: true },
  { name: "api.minimax.chat", provider: "minimax", takesKey: true },
  // A public cloud's storage: anybody can keep files there.
  { name: ".aliyuncs.com", provider: "minimax", takesKey: false },
  { name: "openrouter.ai", provider: "openrouter", takesKey: true },
];

export function providerHostOf(host: string) {
  const wanted = host.toLowerCase();
  return HOSTS.find(({ name }) =>
    name.startsWith(".") ? `.${wanted}`.endsWith(name) : wanted === name,
  );
}

export type ProviderRequest = {
  method: string;
  url: string;
  headers?: Record<string, string>;
  body?: string | Uint8Array<ArrayBuffer>;
  /** In milliseconds: for a connection, and for everything. */
  connectWait: number;
  wait: number;
};
/** Status 0: no answer came, and `error` says why; after a time-out it says "timed out". */
export type ProviderAnswer = {
  status: number;
  headers: Record<string, string | undefined>;
  /** Comes while it is read; it fails where the provider stops in the middle. */
  body: ReadableStream<Uint8Array> | null;
  error?: string;
};
/** Makes one request and follows nothing. */
export type AskProvider = (request: ProviderRequest) => Promise<ProviderAnswer>;

export class HostNotAllowed extends Error {}

const MOST_REDIRECTS = 5;

/**
 * Asks a provider and follows where it points, but to providers' own hosts only. A key goes to the provider
 * that the request was for, and to no other.
 */
export async function followProvider(
  ask: AskProvider,
  request: ProviderRequest,
): Promise<ProviderAnswer> {
  const owner = providerHostOf(new URL(request.url).hostname)?.provider;
  let { method, url, headers = {}, body } = request;
  for (let redirects = 0; ; redirects++) {
    const { protocol, hostname, username } = new URL(url);
    const host = providerHostOf(hostname);
    if (protocol !== "https:" || username || !host) throw new HostNotAllowed();
    if (!host.takesKey || host.provider !== owner) headers = withoutKeys(headers);
    const answer = await ask({ ...request, method, url, headers, body });
    const { location } = answer.headers;
    const isRedirect = [301, 302, 303, 307, 308].includes(answer.status) && location;
    if (!isRedirect) return answer;
    await answer.body?.cancel();
    if (redirects === MOST_REDIRECTS || !URL.canParse(location, url)) throw new HostNotAllowed();
    url = new URL(location, url).href;
    if (answer.status === 303 || (answer.status < 303 && method === "POST")) {
      method = "GET";
      body = undefined;
    }
  }
}

function withoutKeys(headers: Record<string, string>) {
  const kept = Object.entries(headers).filter(
    ([name]) => !/^(authorization|x-goog-api-key)$/i.test(name),
  );
  return Object.fromEntries(kept);
}
