import { createAllowance } from "../backend/allowance";
import { LARGEST, MOST_VALUES, parseJson, readText, Unacceptable } from "../backend/incoming";
import { json } from "./back-end";
import { asObject } from "./deliveries";

type Options = {
  /** The back ends whose administrators may copy to a new server. One of our own has this server's address. */
  sources: {
    url: string;
    askWhetherAdmin: (token: string, signal: AbortSignal) => Promise<Response>;
  }[];
};

/** Of whoever shows only within his request that he may: a page of the version before. */
const LARGEST_OF_STRANGERS = 4 * 1024 * 1024;
/** What an address may send in vain. */
const MOST_IN_VAIN = 40 * 1024 * 1024;

const CHECK_MS = 10_000;
const SCRIPT_MS = 120_000;
const LONGEST_ERROR = 800;

const NO_CACHE = { "cache-control": "no-cache, no-store, must-revalidate" };
const reply = (status: number, body: object) =>
  json(status, body, { ...NO_CACHE, "content-type": "application/json; charset=utf-8" });
const refuse = (status: number, error: string) => reply(status, { ok: false, error });

const withoutSlashes = (url: unknown) => textOf(url).replace(/\/+$/, "");
const textOf = (value: unknown) => (typeof value === "string" ? value.trim() : "");

/**
 * Brings one SQL text to a new server, in the name of a platform administrator who is signed in here. It keeps and
 * logs neither keys nor SQL.
 */
export function databaseTransfer({ sources }: Options) {
  const inVain = createAllowance(MOST_IN_VAIN);

  /** The header is read before anything else: with it, the request may be as long as a page of a database. */
  return async (request: Request, sender = "", hold = (_bytes: number) => {}) => {
    if (request.method === "OPTIONS") {
      return new Response(null, {
        status: 204,
        headers: {
          ...NO_CACHE,
          "access-control-allow-methods": "POST, OPTIONS",
          "access-control-allow-headers": "Content-Type, Authorization",
        },
      });
    }
    if (request.method !== "POST") return refuse(405, "Method not allowed");
    const [, token = ""] =
      /^bearer\s+(\S+)$/i.exec(request.headers.get("authorization") ?? "") ?? [];
    const administered = token ? await sourcesOf(token) : [];
    if (administered.length) {
      return answer(request, { token, administered, largest: LARGEST.script, hold });
    }
    if (inVain.isUsedUp(sender))
      return refuse(429, "Too much arrives at once. Wait a few minutes.");
    const largest = token ? LARGEST.guest : LARGEST_OF_STRANGERS;
    const response = await answer(request, { token, administered, largest, hold });
    const length = Number(request.headers.get("content-length") ?? largest);
    if (response.status >= 400) inVain.use(sender, Math.min(length, largest));
    return response;
  };

  async function sourcesOf(token: string) {
    const answers = await Promise.all(sources.map((source) => isAdministrator(source, token)));
    return sources.filter((_, n) => answers[n]);
  }

  async function answer(request: Request, { administered, largest, hold, ...known }: Known) {
    const size = Number(request.headers.get("content-length") ?? largest);
    if (size <= largest) hold(3 * size);
    const most = administered.length ? MOST_VALUES.staff : MOST_VALUES.guest;
    let body: Record<string, unknown> | null = null;
    try {
      body = asObject(parseJson(await readText(request, largest), most));
    } catch (error) {
      if (!(error instanceof Unacceptable)) throw error;
      if (error.status === 413) return refuse(413, error.message);
    }
    if (!body) return refuse(400, "Invalid JSON payload");
    const sourceUrl = withoutSlashes(body.source_url);
    const targetUrl = withoutSlashes(body.target_url);
    const token = textOf(body.admin_token);
    const key = textOf(body.target_service_role_key);
    const query = typeof body.query === "string" ? body.query : "";
    if (!sourceUrl || !textOf(body.source_anon_key) || !targetUrl || !token || !key || !query) {
      return refuse(400, "Missing required transfer parameters");
    }
    if (![sourceUrl, targetUrl].every((url) => /^https?:\/\//i.test(url))) {
      return refuse(400, "Source and target URLs must start with http:// or https://");
    }

    const { host } = new URL(request.url);
    const source = sources.find(({ url }) =>
      url.startsWith("/")
        ? // Whether it came over HTTPS only the proxy before this server knows.
          sourceUrl.replace(/^https?:/i, "") === `//${host}${url}`
        : withoutSlashes(url) === sourceUrl,
    );
    const isAdmin =
      source &&
      ((known.token === token && administered.includes(source)) ||
        (await isAdministrator(source, token)));
    if (!isAdmin) return refuse(403, "Forbidden: active platform_admin session required");

    const start = performance.now();
    const latency = () => Math.round(performance.now() - start);
    try {
      const answer = await fetch(`${targetUrl}/pg/query`, {
        method: "POST",
        headers: {
          "content-type": "application/json",
          apikey: key,
          authorization: `Bearer ${key}`,
        },
        body: JSON.stringify({ query }),
        // Whoever answers with another address would choose where the key goes.
        redirect: "manual",
        signal: AbortSignal.timeout(SCRIPT_MS),
      });
      const text = await answer.text();
      const about = { http_code: answer.status, latency_ms: latency() };
      if (!answer.ok) {
        return reply(200, { ok: false, ...about, error: text.slice(0, LONGEST_ERROR) });
      }
      return reply(200, { ok: true, ...about, data: parsed(text) });
    } catch (error) {
      const { message, cause } = error as Error;
      const reason = (cause as Error | undefined)?.message || message;
      const latency_ms = latency();
      return reply(502, { ok: false, latency_ms, error: `Target connection error: ${reason}` });
    }
  }
}

type Source = Options["sources"][number];
/** What is known before the request is read. */
type Known = {
  token: string;
  /** The back ends whose administrator sends it. */
  administered: Source[];
  largest: number;
  /** Keeps so many bytes free, or throws. */
  hold: (bytes: number) => void;
};

const isAdministrator = ({ askWhetherAdmin }: Source, token: string) =>
  askWhetherAdmin(token, AbortSignal.timeout(CHECK_MS))
    .then(async (answer) => answer.status === 200 && (await answer.text()).trim() === "true")
    .catch(() => false);

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
