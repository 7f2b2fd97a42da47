/*
 * Sorts a failed AI request into one reason, a hint for what to do next, and a message for the
 * restaurant. The tests look at the HTTP status, MiniMax's own code and the words of the answer,
 * and the first that fits wins. Their order is therefore part of the logic: many failures would
 * fit several, and the more telling reason has to be asked for first. Advice on models comes from
 * one table, by provider and kind of work.
 */
import {
  AI_PROVIDER_BILLING_PAGES,
  AI_PROVIDER_NAMES,
  type AiProviderId,
  GEMINI_KEY_PAGE,
  redactKeys,
} from "./providers";

export type ModelKind = "text" | "image" | "video";

/**
 * For providers that have no video model in the table below: the advice then names another
 * provider's.
 */
const OTHER_VIDEO = "gemini-omni-1.1-flash (Google Gemini)";
/**
 * These are words for messages, not identifiers to send: an entry may name two models, as in
 * "gpt-6.1-terra (or gpt-6-luna)".
 */
const RECOMMENDED: Record<AiProviderId, Record<ModelKind, string>> = {
  gemini: {
    text: "gemini-3.5-flash-lite (or gemini-3.8-flash)",
    image: "gemini-3.1-flash-image",
    video: "gemini-omni-1.1-flash",
  },
  openai: {
    text: "gpt-6.1-terra (or gpt-6-luna)",
    image: "gpt-image-2.6-sunburst",
    video: OTHER_VIDEO,
  },
  grok: { text: "grok-4", image: "grok-imagine-image", video: "grok-imagine-video-1.5-lite" },
  minimax: { text: "MiniMax-M2", image: "image-01", video: "MiniMax-Hailuo-02" },
  openrouter: { text: "openai/gpt-6.1-terra", image: "openai/gpt-6.1-terra", video: OTHER_VIDEO },
};

/**
 * Gives the wording from the table, alternatives in brackets included, so it suits a sentence and
 * not a request.
 */
export const recommendedTextModel = (provider: AiProviderId) => RECOMMENDED[provider].text;

export type ProviderFailure = {
  provider: AiProviderId;
  model: string;
  /** 0 when no answer came. */
  status: number;
  /**
   * The provider's own words. They are searched for known phrases but not repeated in the message.
   */
  text: string;
  transportError?: string;
  kind: ModelKind;
  miniMaxCode?: number;
};

/** What a provider or the way to it refused, in words for a restaurant and with what helps. */
export function describeProviderFailure(failure: ProviderFailure) {
  const { provider, status, transportError = "", kind, miniMaxCode: code = 0 } = failure;
  // Keys are replaced before the cut: a key cut in two at character 600 could be too short for the
  // pattern to recognise.
  const text = redactKeys(failure.text).slice(0, 600);
  const name = AI_PROVIDER_NAMES[provider];
  const billing = AI_PROVIDER_BILLING_PAGES[provider];
  const usual = RECOMMENDED[provider][kind];
  // Keeps the advice from naming the model that has just failed. With `gpt-6-luna` at OpenAI the
  // usual text contains it, so another model from the list is suggested. The empty name is
  // excluded because every string contains it.
  const isUsual = failure.model !== "" && usual.toLowerCase().includes(failure.model.toLowerCase());
  const recommended = isUsual ? 'another available model from "Refresh models from server"' : usual;
  const model = failure.model || recommended;
  const has = (pattern: RegExp) => pattern.test(text);
  const answer = (reason: string, action_hint: string, message: string, billing_url?: string) => ({
    reason,
    action_hint,
    message,
    ...(billing_url && { billing_url }),
    provider,
    provider_name: name,
    model,
  });

  // Stands before the test for a missing connection, because a time-out can also come with status
  // 0 and a transport error.
  if (
    status === 504 ||
    status === 524 ||
    /timed out|timeout/i.test(transportError) ||
    has(/timed out/i)
  ) {
    return answer(
      "timeout",
      "retry",
      `Your AI service (${name}) took too long to finish this request. Please try switching to a faster model like ${recommended} in Settings → AI assistant, or upload one clear photo at a time.`,
    );
  }
  if (status === 0 && transportError) {
    return answer(
      "provider_down",
      "retry",
      `Could not connect to ${name} right now. Your AI key is fine — please wait a moment and try again.`,
    );
  }

  // "limit: 0" means no allowance at all, while "limit: 10" doesn't match; the lookahead also
  // refuses a zero that runs on into more digits or letters.
  const isFreeTier = has(/free.?tier|limit:\s*0(?!\w)|upgrade your tier/i);
  // Status 400 covers many kinds of mistakes, so fewer words count as a matter of money there: a
  // bare "quota" or "payment" is not enough. With other statuses it is.
  const speaksOfMoney =
    status === 400
      ? has(/billing|credit|balance|insufficient_quota/i)
      : has(
          /insufficient_quota|exceeded your current quota|billing|credit|balance|payment|hard limit|resource.?exhausted|(?<!\w)quota(?!\w)/i,
        );
  // Comes before the speed limit, since providers use 429 for both: 429 with "RESOURCE_EXHAUSTED"
  // ends here as `no_credit`, while 429 with "Too many requests" passes on to `rate_limited`.
  if (code === 1008 || status === 402 || isFreeTier || speaksOfMoney) {
    // Links to the page of keys and not to the usual billing page, because it also shows which
    // plan a key's project has.
    if (kind === "video" && provider === "gemini") {
      return answer(
        "no_credit",
        "billing",
        "Your Google Gemini key belongs to a Free-Tier project, which has 0 quota for AI video generation. Open Google Gemini Billing to turn on Paid Tier 1 billing for that project (a small $5 balance unlocks video), or add an xAI Grok / MiniMax key in Settings → AI assistant.",
        GEMINI_KEY_PAGE,
      );
    }
    return answer(
      "no_credit",
      "billing",
      isFreeTier
        ? `Your ${name} account is on a Free plan that has reached its limit or does not allow the selected model (${model}). Add a small balance (e.g. $5) on ${name} Billing, or open Settings → AI assistant and switch the model to ${recommended}.`
        : `Your ${name} account has no balance left (or billing is not turned on yet). Open ${name} Billing to add a small credit (e.g. $5), wait 1 minute, and try again.`,
      billing,
    );
  }
  // The words matter beside status 401: "API key not valid" with status 400 is recognised here
  // too. "Expired" and "key" may stand in either order and with other text between them.
  if (
    [1004, 2049].includes(code) ||
    status === 401 ||
    has(
      /invalid_api_key|incorrect api key|api_key_invalid|api key not valid|invalid api key|invalid x-api-key|unauthorized|authentication|revoked|expired[\s\S]*key|key[\s\S]*expired/i,
    )
  ) {
    return answer(
      "invalid_key",
      "settings",
      `Your ${name} AI key was not accepted (it may have a typo, extra space, or was deleted). Open Settings → AI assistant to paste a working key, or click "How to get an AI Key?" for step-by-step help.`,
    );
  }
  // Asked before the unavailable model: a 404 that says "does not support image input" needs a
  // model that can see, not just another one.
  if (
    has(
      /not support image|(image_url|input_image|vision|multimodal)[\s\S]*not support|cannot read image|does not support[\s\S]*vision|image input[\s\S]*not supported/i,
    )
  ) {
    // MiniMax's own text model is not offered for reading photos, so the advice names models of
    // other providers.
    const reader =
      provider === "minimax"
        ? "gemini-3.5-flash-lite (Google Gemini) or gpt-6.1-terra (OpenAI)"
        : RECOMMENDED[provider].text;
    return answer(
      "vision_unsupported",
      "settings",
      `The selected model (${model}) on ${name} cannot read menu photos. Open Settings → AI assistant and change the model to ${reader}.`,
    );
  }
  // Status 403 counts as a model that the key may not use, unless the words have already pointed
  // to money, the key or pictures.
  if (
    status === 404 ||
    status === 403 ||
    has(
      /model_not_found|model[\s\S]*not found|not found for api version|does not exist|not have access|not supported for generatecontent|unsupported model|unknown model|invalid model|deprecated|model[\s\S]*not available|permission.?denied/i,
    )
  ) {
    return answer(
      "model_unavailable",
      "settings",
      `Your ${name} key is not compatible with the selected model (${model}). Open Settings → AI assistant and change the model to ${recommended}.`,
    );
  }
  if (
    [1002, 1039].includes(code) ||
    status === 429 ||
    has(/rate.?limit|too many requests|requests per minute/i)
  ) {
    return answer(
      "rate_limited",
      "retry",
      `Your ${name} account hit its temporary speed limit (too many requests at once). Please wait 30–60 seconds and try again, or add credit on ${name} for faster limits.`,
      billing,
    );
  }
  // Single words such as "policy" or "blocked" are enough here, which is why the narrower reasons
  // are tested before it.
  if (
    [1026, 1027].includes(code) ||
    has(/safety|policy|moderation|content_filter|sensitive|blocked/i)
  ) {
    return answer(
      "policy",
      "retry",
      `${name}'s safety filter blocked this request. Try a clearer photo or different wording and try again.`,
    );
  }
  if (
    [500, 502, 503, 529].includes(status) ||
    has(/overloaded|service unavailable|temporarily unavailable|bad gateway|internal error/i)
  ) {
    return answer(
      "provider_down",
      "retry",
      `${name}'s servers are temporarily busy right now. Your AI key is fine — please wait a minute and try again.`,
    );
  }
  // What no test recognised, such as a 400 with unfamiliar words, gets advice on both the key and
  // the model.
  return answer(
    "error",
    "settings",
    `${name} could not finish this request. Open Settings → AI assistant to check your AI key and selected model (${model}), or try switching to ${recommended}.`,
  );
}
