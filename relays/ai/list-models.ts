/*
 * Asks a provider which models a key can use and answers with their ids alone. The key comes from
 * the request in demo mode and from the back end's claim otherwise, and nothing is sent until it
 * is there and doesn't look like another provider's. What `run` throws becomes the refusal that
 * the gateway sends.
 */
import { type Action, checkRestaurant, failedAt, nameOf, refusedBy } from "./action";
import { callProvider, failureText, isObject, listIn, textIn } from "./asking";
import { AI_PROVIDER_BASE_URLS, detectKeyProviderMismatch, isAiProvider } from "./providers";

/** The models that a restaurant's saved key can use. */
export const listModels: Action = {
  permission: "settings",
  check: checkRestaurant,
  async run({ body, isDemo, ask, claim }) {
    const named = textIn(body.provider).toLowerCase();
    const provider = isAiProvider(named) ? named : "openai";
    const key = isDemo ? textIn(body.demo_api_key) : (await claim(`provider:${provider}`)).key;
    if (!key) {
      throw refusedBy(provider, {
        reason: "not_configured",
        message: "No saved key found for this provider yet.",
      });
    }
    const owner = detectKeyProviderMismatch(provider, key);
    if (owner) {
      throw refusedBy(provider, {
        reason: "invalid_key",
        message: `The saved key looks like a ${nameOf(owner)} key, not ${nameOf(provider)}.`,
      });
    }
    // Answered with an empty list and no request, though only after the key has passed the checks
    // above.
    if (provider === "minimax") return { provider, reply: { provider, models: [] } };

    const read = (path: string) => {
      const url = AI_PROVIDER_BASE_URLS[provider] + path;
      return callProvider(ask, { provider, key, url, seconds: 20, connectSeconds: 10 });
    };
    const isGrok = provider === "grok";
    const [all, images, videos] = await Promise.all([
      read(provider === "gemini" ? "/models?pageSize=1000" : "/models"),
      isGrok ? read("/image-generation-models") : undefined,
      isGrok ? read("/video-generation-models") : undefined,
    ]);
    // Only the main list decides whether the action fails. Grok's image and video lists aren't
    // checked: an error with an empty body just gives no ids.
    if (!all.isOk) {
      const { status, transportError } = all;
      const text = failureText(all);
      throw failedAt({ provider, model: "", kind: "text", status, text, transportError });
    }
    const reply = { provider, models: modelIdsIn(all.json) };
    if (!images || !videos) return { provider, reply };
    const ids = { image_models: modelIdsIn(images.json), video_models: modelIdsIn(videos.json) };
    return { provider, reply: { ...reply, ...ids } };
  },
};

/**
 * Takes lists under `data` or `models`. An entry without an `id` goes by its name, so "models/abc"
 * becomes "abc"; one with neither is dropped.
 */
function modelIdsIn({ data, models }: Record<string, unknown>): string[] {
  return listIn(data ?? models)
    .filter(isObject)
    .map(({ id, name }) => textIn(id) || textIn(name).replace(/^models\//, ""))
    .filter(Boolean);
}
