/*
 * Finds out which models a key can use and sorts out those that suit each task. One path reads a
 * provider's listing for a single capability and remembers the result in memory; the other gathers
 * the lists for all capabilities at once, straight from the provider when a key is typed, through
 * the gateway when none is. Both end in the same filtering step, which puts the built-in catalogue
 * in place of a list where nothing fits. Only the first path reads or fills the cache; the second
 * can merely clear an entry.
 */
import type { AiProviderId } from "../../relays/ai/providers";
import { isPlainObject } from "../core/plain-object";
import { AiError } from "./ai-error";
import { askAiGateway } from "./gateway";
import { filterModelsForCapability, sortModelsForProvider, uniqueNonEmpty } from "./models";
import { providerGetJson } from "./provider-transport";
import { AI_PROVIDERS, type AiCapability, fallbackModelsOf } from "./providers";
import { type AiRestaurant, isAiDemoContext } from "./settings";

export type ProviderModelLists = Record<AiCapability, readonly string[]> & {
  /** They came from the provider. */
  live: boolean;
  /**
   * Distinct ids before any filtering, so it can be larger than the lists together.
   */
  totalRaw: number;
  /** Why they didn't. */
  error?: string;
};

/**
 * Filled one capability at a time, so an entry may hold text models and no image models yet.
 * Nothing expires it while the page lives.
 */
const cache = new Map<string, Partial<Record<AiCapability, readonly string[]>>>();
/**
 * Only the key's last eight characters enter the map. Reading, storing and forgetting must all
 * build the name here, or they would miss each other.
 */
const cacheKey = (provider: AiProviderId, key: string) => `${provider}:${key.slice(-8)}`;

export const forgetModelLists = (provider: AiProviderId, key: string) =>
  cache.delete(cacheKey(provider, key));

const MODEL_PATHS: Partial<Record<AiProviderId, Partial<Record<AiCapability, string>>>> = {
  grok: { image: "/image-generation-models", video: "/video-generation-models" },
};

async function readModelIds(provider: AiProviderId, key: string, capability: AiCapability) {
  // Gemini answers in pages and only one is read, hence the large page size.
  const usual = provider === "gemini" ? "/models?pageSize=1000" : "/models";
  const path = MODEL_PATHS[provider]?.[capability] ?? usual;
  const { data, models } = await providerGetJson({ provider, key, path });
  // Gemini puts its list under "models", OpenAI-style replies under "data"; with neither, the
  // result is empty.
  const entries = Array.isArray(data) ? data : models;
  // Gemini's "models/gemini-4-argon" loses its prefix, so that it equals the catalogue's spelling.
  // An entry without id or name becomes "", which uniqueNonEmpty drops later.
  return (Array.isArray(entries) ? entries : [])
    .filter(isPlainObject)
    .map(({ id, name }) => String(id ?? name ?? "").replace(/^models\//, ""));
}

/** What stops a key from being of any use; everything else may pass. */
export const isFatal = (error: unknown): error is AiError =>
  error instanceof AiError && ["invalid_key", "network", "proxy_missing"].includes(error.code);

function suitable(provider: AiProviderId, capability: AiCapability, ids: readonly string[]) {
  const found = filterModelsForCapability(provider, capability, ids);
  return found.length
    ? sortModelsForProvider(provider, capability, found)
    : fallbackModelsOf(provider, capability);
}

/** Rejects only for a key that can't work; otherwise the catalogue steps in. */
export async function listProviderModels(
  provider: AiProviderId,
  key: string,
  capability: AiCapability,
): Promise<readonly string[]> {
  if (!key) return fallbackModelsOf(provider, capability);
  const place = cacheKey(provider, key);
  const cached = cache.get(place)?.[capability];
  if (cached) return cached;
  // MiniMax is asked for text only; its other capabilities start from an empty list and so take
  // the catalogue without a request.
  const isListed = provider !== "minimax" || capability === "text";
  const ids = !isListed
    ? []
    : await readModelIds(provider, key, capability).catch((error) => {
        // Leaves before anything is stored, so the next call asks again.
        if (isFatal(error)) throw error;
        return [];
      });
  const models = suitable(provider, capability, ids);
  // Reads the entry anew after the wait: a parallel call for another capability may have stored
  // its list meanwhile, and the spread keeps it.
  cache.set(place, { ...cache.get(place), [capability]: models });
  return models;
}

type Ids = { all: readonly string[]; images?: readonly string[]; videos?: readonly string[] };

function buildLists(provider: AiProviderId, { all, images, videos }: Ids): ProviderModelLists {
  // An id in two lists counts once: two ids in `all` and two images, one of them shared, make 3.
  const totalRaw = uniqueNonEmpty([...all, ...(images ?? []), ...(videos ?? [])]).length;
  return {
    live: totalRaw > 0,
    totalRaw,
    text: suitable(provider, "text", all),
    vision: suitable(provider, "vision", all),
    image: suitable(provider, "image", images ?? all),
    video: suitable(provider, "video", videos ?? all),
  };
}

/** All that a key can use: the typed one, or the one that the server keeps. Never rejects. */
export async function listAllProviderModels(
  restaurant: AiRestaurant,
  provider: AiProviderId,
  typedKey: string,
  { force = false } = {},
): Promise<ProviderModelLists> {
  const key = typedKey.trim();
  const { name } = AI_PROVIDERS[provider];
  const fallback = (error?: string) => ({ ...buildLists(provider, { all: [] }), error });
  if (key) {
    // The request below goes out either way; this makes listProviderModels ask afresh too.
    if (force) forgetModelLists(provider, key);
    if (provider === "minimax") return fallback();
    try {
      if (provider !== "grok") {
        return buildLists(provider, { all: await readModelIds(provider, key, "text") });
      }
      // Each listing fails by itself, so a refused video list doesn't cost the text models.
      const [all = [], images, videos] = await Promise.all(
        (["text", "image", "video"] as const).map((capability) =>
          readModelIds(provider, key, capability).catch((): string[] => []),
        ),
      );
      return buildLists(provider, { all, images, videos });
    } catch (error) {
      return fallback((error as Error).message || `Could not query live models from ${name}.`);
    }
  }
  if (!restaurant?.id || isAiDemoContext(restaurant)) return fallback();
  try {
    const action = "list_models";
    const reply = await askAiGateway({ action, restaurant_id: restaurant.id, provider });
    const parsed: unknown = await reply.json().catch(() => null);
    const body = isPlainObject(parsed) ? parsed : {};
    if (!reply.ok || body.ok !== true) {
      const message = typeof body.message === "string" ? body.message : "";
      return fallback(message || `Could not load live models from ${name}.`);
    }
    // A missing list must stay undefined, not []: only then does buildLists pick images or videos
    // out of `all`.
    const listIn = (value: unknown) => (Array.isArray(value) ? value.map(String) : undefined);
    return buildLists(provider, {
      all: listIn(body.models) ?? [],
      images: listIn(body.image_models),
      videos: listIn(body.video_models),
    });
  } catch (error) {
    return fallback(
      (error as Error).message || `Could not reach the server to list ${name} models.`,
    );
  }
}
