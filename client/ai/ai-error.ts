/*
 * Turns a provider's failure into an `AiError` that carries a code, a sentence for the user, a
 * detail and sometimes a billing page. The code is settled first, and the sentence and the billing
 * page follow from it. Replies already parsed go through `miniMaxError`, failed HTTP responses
 * through `classifyProviderResponseError`; both read MiniMax's own status with the same helper and
 * table. Where that table has no answer for a response, `codeFor` judges by the words and the HTTP
 * status.
 */
import type { AiProviderId } from "../../relays/ai/providers";
import { isPlainObject } from "../core/plain-object";
import { AI_PROVIDERS, PLAN_BILLING_URLS } from "./providers";

export type AiErrorCode =
  | "invalid_key"
  | "no_credit"
  | "rate_limit"
  | "plan"
  | "model"
  | "policy"
  | "bad_request"
  | "timeout"
  | "no_output"
  | "failed"
  /** Neither the provider nor our relay was reached. */
  | "network"
  /** The provider refuses browsers, and there is no relay. */
  | "proxy_missing"
  | "not_configured";

type More = { provider?: AiProviderId; detail?: string; billingUrl?: string };

/** What went wrong with a provider, in a sentence for the user. */
export class AiError extends Error {
  override name = "AiError";
  readonly provider?: AiProviderId;
  readonly detail?: string;
  readonly billingUrl?: string;

  constructor(
    readonly code: AiErrorCode,
    message: string,
    { provider, detail, billingUrl }: More = {},
  ) {
    super(message);
    this.provider = provider;
    this.detail = detail;
    // A page that was passed in wins. Otherwise one is looked up, which takes a provider and one
    // of the codes "plan" or "no_credit"; all other errors stay without a link.
    this.billingUrl = billingUrl ?? (provider && billingPageFor(code, provider));
  }
}

function billingPageFor(code: AiErrorCode, provider: AiProviderId): string | undefined {
  const page = AI_PROVIDERS[provider].billingUrl;
  // A provider without a page of its own for plans gets its general billing page.
  if (code === "plan") return PLAN_BILLING_URLS[provider] ?? page;
  return code === "no_credit" ? page : undefined;
}

/**
 * The codes without a case, such as "network" or "not_configured", end in the general sentence at
 * the bottom, so code that raises them has to bring its own words. An empty `model` reads like a
 * missing one.
 */
export function aiErrorMessage(code: AiErrorCode, provider: AiProviderId, model?: string): string {
  const { name } = AI_PROVIDERS[provider];
  switch (code) {
    case "invalid_key":
      return `${name} rejected the API key. Check that it is copied correctly and still active.`;
    case "no_credit":
      return `Your ${name} account has no credit or quota left for this. Add credit, then try again.`;
    case "rate_limit":
      return `${name} is limiting requests right now. Wait a minute and try again.`;
    case "plan":
      return provider === "gemini"
        ? `This Gemini key belongs to a Google Cloud project on the Free Tier, which does not include ${model || "this model"}. Open AI Studio → API keys, check the plan shown next to this key and click “Set up billing” for that project — or create a new key inside the project that already has billing.`
        : `Your ${name} plan does not include ${model || "this model"}. Upgrade the plan for this key.`;
    case "model":
      return `This ${name} key can't use the model${model ? ` "${model}"` : ""}. Pick another model in AI settings.`;
    case "policy":
      return `${name} refused the request (safety filter). Try different wording or another photo.`;
    case "bad_request":
      return `${name} did not accept the request.`;
    case "timeout":
      return `${name} took too long to answer. Please try again.`;
    case "no_output":
      return `${name} finished but returned no result. Please try again.`;
    default:
      return `${name} could not complete the request.`;
  }
}

/**
 * A status that is not listed becomes "failed" in `miniMaxError`, but in
 * `classifyProviderResponseError` it leaves the decision to `codeFor`. There must be no entry for
 * 0, which stands for "no status found".
 */
const MINIMAX_STATUS_CODES: Record<number, AiErrorCode> = {
  1004: "invalid_key",
  2049: "invalid_key",
  1008: "no_credit",
  1002: "rate_limit",
  1039: "rate_limit",
  1026: "policy",
  1027: "policy",
  2013: "bad_request",
  1013: "failed",
};

function miniMaxStatusOf(reply: Record<string, unknown>) {
  const base = isPlainObject(reply.base_resp) ? reply.base_resp : {};
  // A missing or unreadable status becomes 0, and one sent as text still counts: "1008" gives
  // 1008.
  return { status: Number(base.status_code) || 0, message: base.status_msg };
}

/** MiniMax reports failures inside replies that call themselves a success. */
export function miniMaxError(reply: Record<string, unknown>, model?: string): AiError | undefined {
  const { status, message } = miniMaxStatusOf(reply);
  // Zero means that nothing failed, so the caller may go on with the reply.
  if (!status) return undefined;
  const code = MINIMAX_STATUS_CODES[status] ?? "failed";
  const detail = `MiniMax ${status}: ${message ?? ""}`;
  return new AiError(code, aiErrorMessage(code, "minimax", model), { provider: "minimax", detail });
}

export async function classifyProviderResponseError(
  provider: AiProviderId,
  response: Response,
  model?: string,
): Promise<AiError> {
  // A body that breaks off counts as empty. `readFailure` then finds no text, and the bare status,
  // such as "HTTP 502", takes its place.
  const body = await response.text().catch(() => "");
  const { text, miniMaxStatus } = readFailure(body);
  // The cut comes before the judging, so `codeFor` sees no words beyond the first 600 characters.
  const said = (text || `HTTP ${response.status}`).slice(0, 600);
  // This lookup runs for each provider. A reply without `base_resp` has status 0, finds nothing in
  // the table and falls through to `codeFor`.
  const code = MINIMAX_STATUS_CODES[miniMaxStatus] ?? codeFor(said, response.status);
  return new AiError(code, aiErrorMessage(code, provider, model), {
    provider,
    detail: `HTTP ${response.status}: ${said}`,
  });
}

function readFailure(body: string): { text: string; miniMaxStatus: number } {
  try {
    const parsed: unknown = JSON.parse(body);
    // Some replies wrap the error in a list; its first entry is read. An empty list is treated
    // like any other body without an object: its raw text is kept.
    const reply = Array.isArray(parsed) ? parsed[0] : parsed;
    if (!isPlainObject(reply)) return { text: body, miniMaxStatus: 0 };
    const { error, detail } = reply;
    const { status, message } = miniMaxStatusOf(reply);
    const inError = isPlainObject(error) ? error.message : error;
    // The first text that isn't empty wins, so the order is one of preference. With
    // `{"error":{"message":"Bad key"},"message":"Oops"}` the result is "Bad key". If none of the
    // four is a text, the whole body is judged instead.
    const found = [inError, reply.message, message, detail].find(
      (text) => typeof text === "string" && text !== "",
    );
    return { text: String(found ?? body), miniMaxStatus: status };
  } catch {
    // Not JSON, such as an HTML page: its words may still tell `codeFor` what happened.
    return { text: body, miniMaxStatus: 0 };
  }
}

/**
 * The order of the tests decides, since one text often fits several of them. Particular words come
 * before the broad statuses 429, 404, 403 and 400, which only settle what the words left open.
 */
function codeFor(text: string, status: number): AiErrorCode {
  const has = (pattern: RegExp) => pattern.test(text);
  // Must come before the test for credit: "You exceeded your current quota, limit: 0" would fit
  // both, and here it means that the plan never included the model. "limit: 20" doesn't match.
  if (has(/free.tier|limit: 0(?!\w)|upgrade your tier/i)) return "plan";
  // A 429 that speaks of quota ends here and not as "rate_limit", because waiting a minute
  // wouldn't help. With a 400 these words don't count; a 402 needs no words at all.
  if (
    status === 402 ||
    (status !== 400 && has(/quota|credit|balance|billing|payment|exceeded your current/i))
  ) {
    return "no_credit";
  }
  // Words about the key count with any status, so a 400 saying "API key not valid" doesn't end as
  // "bad_request".
  if (
    status === 401 ||
    has(
      /api key not valid|incorrect api key|invalid api key|invalid_api_key|api_key_invalid|unauthorized|authentication/i,
    )
  ) {
    return "invalid_key";
  }
  if (status === 429) return "rate_limit";
  if (has(/safety|policy|moderation|blocked|sensitive|content_filter|not allowed to generate/i)) {
    return "policy";
  }
  // The pattern reaches across line breaks, so "model" and "not found" may stand in different
  // lines of the message.
  const speaksOfModel = has(
    /model[\s\S]*(not found|does not exist|not supported|not available|access)|unknown model|no access to model/i,
  );
  // Has to precede the test for 403: a key that merely lacks access to one model should lead to
  // another model, not to a new key.
  if (status === 404 || speaksOfModel) return "model";
  if (status === 403) return "invalid_key";
  return status === 400 || status === 422 ? "bad_request" : "failed";
}
