/*
 * Turns a failed gateway reply into one AiFailure with a reason, a message for the user and a hint
 * on what helps. A reply without a JSON object is judged by its HTTP status alone. Otherwise the
 * gateway's own reason and message win if they are specific and readable; if not, the message text
 * is matched against known provider phrases, and a general message is the last resort. Secrets are
 * removed from the message before it is matched or shown.
 */
import {
  AI_PROVIDER_BILLING_PAGES,
  AI_PROVIDER_NAMES,
  isAiProvider,
  redactKeys,
} from "../../relays/ai/providers";
import { isPlainObject } from "../core/plain-object";

/**
 * One list serves both as the source of the type and as the runtime check on the reason a reply
 * names, so a new reason has to be added here to be accepted.
 */
export const AI_FAILURE_REASONS = [
  "not_configured",
  "quota",
  "no_credit",
  "invalid_key",
  "model_unavailable",
  "vision_unsupported",
  "rate_limited",
  "timeout",
  "provider_down",
  "policy",
  "error",
] as const;
export type AiFailureReason = (typeof AI_FAILURE_REASONS)[number];
/** What helps: the provider's billing page, our own AI settings, or another try. */
export type AiActionHint = "billing" | "settings" | "retry";

export type AiFailure = {
  ok: false;
  reason: AiFailureReason;
  /** For the user, as it stands. */
  message: string;
  provider?: string;
  providerName?: string;
  model?: string;
  billingUrl?: string;
  actionHint?: AiActionHint;
};

/**
 * Null and undefined become an empty string, so a missing message can be passed straight in.
 * Bearer tokens are replaced in a second step, after the provider keys.
 */
export function redactSecrets(text: string | null | undefined): string {
  return redactKeys(text ?? "").replace(/bearer\s+[\w.-]+/gi, "Bearer [REDACTED]");
}

type Verdict = Pick<AiFailure, "reason" | "message" | "actionHint">;

/**
 * The end of a sentence, not a whole one: both timeout messages put it right after "a faster
 * model".
 */
const FASTER =
  "(like gemini-3.5-flash-lite or gpt-6.1-terra) in Settings → AI assistant, or scan one clear photo at a time.";

/** The answer of a web server on the way, which knows nothing of AI. */
function classifyStatus(status: number): Verdict {
  if (status === 504 || status === 524) {
    return {
      reason: "timeout",
      actionHint: "retry",
      message: `Your AI service took too long to respond. Try switching to a faster model ${FASTER}`,
    };
  }
  if (status === 500 || status === 502 || status === 503) {
    return {
      reason: "provider_down",
      actionHint: "retry",
      message:
        "The AI service is temporarily busy right now. Your AI key is fine — please wait a minute and try again.",
    };
  }
  if (status === 413) {
    return {
      reason: "error",
      actionHint: "retry",
      message:
        "The uploaded menu photo is too large. Please try a smaller photo or scan one page at a time.",
    };
  }
  if (status === 401 || status === 403) {
    return {
      reason: "invalid_key",
      actionHint: "settings",
      message:
        "Your session or AI access could not be verified. Please refresh the page or check Settings → AI assistant.",
    };
  }
  // Any other status ends here, for example a 404 page from a server that is not the gateway.
  return {
    reason: "error",
    actionHint: "retry",
    message:
      "Could not get a clear response from the AI service. Please check your internet connection and try again, or verify your AI key in Settings → AI assistant.",
  };
}

/** The gateway's own words are kept, except where they are a provider's, which help nobody in a restaurant. */
const RAW_MESSAGE =
  /^(http \d|operation timed out|you exceeded your current quota|incorrect api key|models\/.*not found)/i;

/**
 * Used when the gateway gives no valid hint of its own. A reason not listed here, such as
 * "timeout", then gets no actionHint at all.
 */
const DEFAULT_HINTS: Partial<Record<AiFailureReason, AiActionHint>> = {
  no_credit: "billing",
  invalid_key: "settings",
  model_unavailable: "settings",
  vision_unsupported: "settings",
};

export function classifyAiGatewayError(status: number, body?: unknown): AiFailure {
  // An HTML error page or an empty reply has no fields to read, so only the status is left to go
  // by.
  if (!isPlainObject(body)) return { ok: false, ...classifyStatus(status) };
  // Blank text and values that aren't strings count as missing, so the ?? fallbacks below take
  // over.
  const textOf = (name: string) =>
    typeof body[name] === "string" ? body[name].trim() || undefined : undefined;
  // Lowercased for the lookup: "OpenAI" finds the entry for "openai". An unknown provider is still
  // reported, but gets a name and billing page only if the reply brings them.
  const provider = textOf("provider")?.toLowerCase();
  const known = isAiProvider(provider) ? provider : undefined;
  const providerName = textOf("provider_name") ?? (known && AI_PROVIDER_NAMES[known]);
  const model = textOf("model");
  const billingPage = textOf("billing_url") ?? (known && AI_PROVIDER_BILLING_PAGES[known]);
  const message = redactSecrets(textOf("message"));
  // A reason outside the list becomes undefined instead of reaching the user interface.
  const reason = AI_FAILURE_REASONS.find((one) => one === body.reason);
  const hint = (["billing", "settings", "retry"] as const).find((one) => one === body.action_hint);

  // The reason "error" says too little, and a raw provider message isn't fit to show, so both send
  // the reply on to text matching. With reason "quota" and "You exceeded your current quota",
  // classifyText answers "no_credit" and its own wording replaces both.
  const isVerdict = reason && reason !== "error" && message && !RAW_MESSAGE.test(message);
  // When no phrase matches, a readable message is kept but a bare "HTTP 500" gives way to the
  // general text. "HTTP 504" doesn't get that far, since classifyText takes it for a timeout.
  const verdict: Verdict = isVerdict
    ? { reason, message, actionHint: hint ?? DEFAULT_HINTS[reason] }
    : (classifyText(message, providerName, model) ?? {
        reason: reason ?? "error",
        actionHint: hint ?? "settings",
        message:
          message && !/^http \d/i.test(message)
            ? message
            : "The AI service could not finish this request. Open Settings → AI assistant to check your AI key and selected model, then try again.",
      });
  // A rate limit carries the billing page too, although its own hint may be "retry".
  const needsBilling = verdict.reason === "no_credit" || verdict.reason === "rate_limited";
  return withoutEmpty({
    ok: false,
    ...verdict,
    provider,
    providerName,
    model,
    billingUrl: needsBilling ? billingPage : undefined,
  });
}

/**
 * The first match wins, so the order of the tests matters. "Too many requests, check your billing"
 * is reported as no_credit, because the billing test comes before the one for rate limits.
 */
function classifyText(text: string, providerName?: string, modelId?: string): Verdict | undefined {
  const provider = providerName ?? "AI provider";
  const model = modelId ? ` (${modelId})` : "";
  if (/timed out|timeout|504|524/i.test(text)) {
    return {
      reason: "timeout",
      actionHint: "retry",
      message: `Your AI service (${provider}) took too long to finish this request. Try switching to a faster model ${FASTER}`,
    };
  }
  // "limit: 0" means no allowance and matches; "limit: 20" doesn't, as the zero must follow the
  // colon directly, with only spaces between.
  if (
    /free.?tier|limit:\s*0(?!\w)|insufficient_quota|exceeded your current quota|billing|credit|balance|payment|resource.?exhausted/i.test(
      text,
    )
  ) {
    return {
      reason: "no_credit",
      actionHint: "billing",
      message: `Your ${provider} account has no balance left (or billing is not turned on yet). Open ${provider} Billing to add a small credit (e.g. $5), wait 1 minute, and try again.`,
    };
  }
  if (
    /invalid_api_key|incorrect api key|api_key_invalid|api key not valid|invalid api key|unauthorized|authentication/i.test(
      text,
    )
  ) {
    return {
      reason: "invalid_key",
      actionHint: "settings",
      message: `Your ${provider} AI key was not accepted (it may have a typo or was deleted). Open Settings → AI assistant to paste a working key, or click "How to get an AI Key?" for help.`,
    };
  }
  if (/not support image|(vision|multimodal).*not support|cannot read image/i.test(text)) {
    return {
      reason: "vision_unsupported",
      actionHint: "settings",
      message: `The selected model${model} cannot read menu photos. Open Settings → AI assistant and switch to gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI).`,
    };
  }
  if (
    /model_not_found|not found for api version|does not exist|not have access|unsupported model|unknown model|deprecated|permission.?denied/i.test(
      text,
    )
  ) {
    return {
      reason: "model_unavailable",
      actionHint: "settings",
      message: `Your ${provider} key is not compatible with the selected model${model}. Open Settings → AI assistant and pick a universal model like gemini-3.5-flash-lite or gpt-6.1-terra.`,
    };
  }
  if (/rate.?limit|too many requests/i.test(text)) {
    return {
      reason: "rate_limited",
      actionHint: "retry",
      message: `Your ${provider} account hit its temporary speed limit. Please wait 30–60 seconds and try again.`,
    };
  }
  // Undefined lets the caller fall back on the reason and hint it read from the reply.
  return undefined;
}

/**
 * Removes keys whose value is undefined, so that a failure without a billing page has no
 * billingUrl key. The test is for undefined only, which keeps "ok: false".
 */
function withoutEmpty(failure: AiFailure): AiFailure {
  const given = Object.entries(failure).filter(([, value]) => value !== undefined);
  return Object.fromEntries(given) as AiFailure;
}
