/*
 * Turns what a restaurant record or the browser holds about AI into fixed shapes: settings, mode,
 * key status and a text summary. In a demo the settings come from the store in localStorage,
 * otherwise from the `ai` section of the restaurant's settings. Both pass through
 * `normaliseAiSettings`, older flat records by way of the migration, so callers get known
 * providers and trimmed strings. Nothing is cached or written here: a call reads its source again.
 */
import { AI_PROVIDER_IDS, type AiProviderId } from "../../relays/ai/providers";
import { isPublicDemo, modeStorageKey } from "../core/backend/app-mode";
import { APP_ENV } from "../core/backend/environments";
import { sectionOf } from "../core/plain-object";
import { AI_DEMO_STORAGE_KEY } from "../core/session/ai-demo-session";
import { AI_PROVIDERS, fallbackModelsOf, MEDIA_PROVIDER_IDS, TEXT_PROVIDER_IDS } from "./providers";

/**
 * How a restaurant's AI works, and what screens may know of its keys. Live, the server keeps the keys; in a demo the
 * visitor's key stays in this browser until they sign out.
 */

const AI_MODES = ["managed", "advanced", "off"] as const;
export type AiMode = (typeof AI_MODES)[number];

export type AiSettings = {
  text: { provider: AiProviderId; apiKey: string; model: string; visionModel?: string };
  media: { provider: AiProviderId; apiKey: string; imageModel: string; videoModel: string };
};

/**
 * A provider without a key has no entry at all, so test for the entry and not for a false
 * `hasKey`.
 */
export type SavedProviders = Partial<Record<AiProviderId, { hasKey: true; keyHint: string }>>;
export type AiKeyStatus = {
  textHasKey: boolean;
  textKeyHint: string;
  mediaHasKey: boolean;
  mediaKeyHint: string;
  textProvider: AiProviderId;
  mediaProvider: AiProviderId;
  savedProviders: SavedProviders;
};

/** What these functions need of a restaurant. */
export type AiRestaurant =
  { id?: string; name?: string; is_demo?: boolean | null; settings?: unknown } | null | undefined;
type UserId = string | null | undefined;

/**
 * Without a restaurant the app mode or the environment can still make this a demo. `is_demo`
 * counts only when it is exactly true, not when it is null or missing.
 */
export function isAiDemoContext(restaurant?: AiRestaurant): boolean {
  return isPublicDemo() || APP_ENV === "demo" || restaurant?.is_demo === true;
}

/**
 * Whatever writes the store must take its key from here too, or `readAiDemoStore` looks in another
 * place and finds nothing.
 */
export function aiDemoStorageKey(): string {
  return isPublicDemo() ? modeStorageKey(AI_DEMO_STORAGE_KEY, "public-demo") : AI_DEMO_STORAGE_KEY;
}

const trimmed = (value: unknown) => (typeof value === "string" ? value.trim() : "");
const isMode = (value: unknown): value is AiMode => AI_MODES.includes(value as AiMode);
const oneOf = (ids: readonly AiProviderId[], value: unknown, fallback: AiProviderId) =>
  ids.find((id) => id === value) ?? fallback;

/**
 * "abcd1234" becomes "••••1234". A key of fewer than four characters gives an empty hint.
 */
export function maskedKeyHint(key: string): string {
  return key.length < 4 ? "" : `••••${key.slice(-4)}`;
}

/**
 * Takes any value, null included. An unknown provider becomes gemini for text and openai for
 * media, and a model or key that is no string becomes empty. A blank `visionModel` is left out
 * altogether, while the other fields stay as empty strings.
 */
export function normaliseAiSettings(value: unknown): AiSettings {
  const text = sectionOf(value, "text");
  const media = sectionOf(value, "media");
  const visionModel = trimmed(text.visionModel);
  return {
    text: {
      provider: oneOf(TEXT_PROVIDER_IDS, text.provider, "gemini"),
      apiKey: trimmed(text.apiKey),
      model: trimmed(text.model),
      ...(visionModel && { visionModel }),
    },
    media: {
      provider: oneOf(MEDIA_PROVIDER_IDS, media.provider, "openai"),
      apiKey: trimmed(media.apiKey),
      imageModel: trimmed(media.imageModel),
      videoModel: trimmed(media.videoModel),
    },
  };
}

/**
 * One object shared by all demos without a readable store, so callers must not change it in place.
 */
export const DEFAULT_AI_SETTINGS = normaliseAiSettings(null);

/** Settings from before the two sides existed. */
export function migrateLegacyAiSettings(stored: Record<string, unknown>): AiSettings {
  // Older records say "google" for what is now "gemini". A word that is no provider id gives
  // undefined, which lets the next choice step in.
  const mapped = (word: unknown) =>
    AI_PROVIDER_IDS.find((id) => id === (word === "google" ? "gemini" : word));
  // Openrouter counts as no provider on the media side. If it is the only one stored, media falls
  // back to the default provider without a key.
  const media = (id: AiProviderId | undefined) => (id === "openrouter" ? undefined : id);
  const photoProvider = mapped(stored.photo_provider);
  const textProvider = mapped(stored.text_provider) ?? photoProvider;
  const videoProvider = media(mapped(stored.video_provider));
  const mediaProvider = videoProvider ?? media(textProvider);
  // The video key goes only with a usable video provider. With just `photo_provider` "google" and
  // `photo_api_key` "k1", both sides are passed on as gemini with "k1".
  const mediaKey = videoProvider ? stored.video_api_key : stored.photo_api_key;
  return normaliseAiSettings({
    text: textProvider && {
      provider: textProvider,
      apiKey: stored.text_api_key || stored.photo_api_key,
    },
    media: mediaProvider && { provider: mediaProvider, apiKey: mediaKey },
  });
}

/**
 * Only `settings` is normalised. `mode` and the values in `savedKeys` are as they were parsed, so
 * their readers must check them.
 */
type DemoStore = { mode: unknown; settings: AiSettings; savedKeys: Record<string, unknown> };

/** `undefined`: nothing was saved. `null`: what was saved is another person's, or can't be read. */
export function readAiDemoStore(userId: UserId): DemoStore | null | undefined {
  try {
    const text = localStorage.getItem(aiDemoStorageKey());
    if (text === null) return undefined;
    const { uid, mode, settings, savedKeys } = sectionOf(JSON.parse(text));
    // Refused only when both ids are known and differ; a store without a `uid` is accepted.
    if (uid && userId && uid !== userId) return null;
    return { mode, settings: normaliseAiSettings(settings), savedKeys: sectionOf(savedKeys) };
  } catch {
    return null;
  }
}

const storedAi = (restaurant: AiRestaurant) => sectionOf(restaurant?.settings, "ai");

export function resolveAiSettings(restaurant: AiRestaurant, userId: UserId): AiSettings {
  if (isAiDemoContext(restaurant)) return readAiDemoStore(userId)?.settings ?? DEFAULT_AI_SETTINGS;
  const stored = storedAi(restaurant);
  // One of the two sections is enough to count as the newer shape, and the flat older fields are
  // then ignored.
  return stored.text || stored.media
    ? normaliseAiSettings(stored)
    : migrateLegacyAiSettings(stored);
}

export function resolveAiMode(restaurant: AiRestaurant, userId: UserId): AiMode {
  const stored = storedAi(restaurant);
  if (isAiDemoContext(restaurant)) {
    const store = readAiDemoStore(userId);
    // The restaurant's own "off" counts in a demo only until something is saved in this browser.
    if (store === undefined) {
      if (stored.mode === "off") return "off";
      return isPublicDemo() ? "advanced" : "managed";
    }
    // `store` can be null here. Both checks then see undefined, and the mode is "managed".
    if (isMode(store?.mode)) return store.mode;
    return store?.settings.text.apiKey ? "advanced" : "managed";
  }
  if (isMode(stored.mode)) return stored.mode;
  const text = sectionOf(stored, "text");
  // For records without a valid mode. `hasKey` is asked as well, because a record can state that a
  // key exists without holding it.
  const hasOwnKey = text.hasKey || text.apiKey || stored.text_api_key || stored.photo_api_key;
  return hasOwnKey ? "advanced" : "managed";
}

export function getAiKeyStatus(restaurant: AiRestaurant, userId: UserId): AiKeyStatus {
  const { text, media } = resolveAiSettings(restaurant, userId);
  const sides = { textProvider: text.provider, mediaProvider: media.provider };
  const savedProviders: SavedProviders = {};

  if (isAiDemoContext(restaurant)) {
    const savedKeys = readAiDemoStore(userId)?.savedKeys ?? {};
    // A copy, with the keys of the two sides laid over the saved ones. If both sides use one
    // provider, the media key comes last and gives the hint.
    const keys = { ...savedKeys };
    for (const side of [text, media]) if (side.apiKey) keys[side.provider] = side.apiKey;
    for (const id of AI_PROVIDER_IDS) {
      const key = trimmed(keys[id]);
      if (key) savedProviders[id] = { hasKey: true, keyHint: maskedKeyHint(key) };
    }
    return {
      textHasKey: text.apiKey !== "",
      textKeyHint: maskedKeyHint(text.apiKey),
      mediaHasKey: media.apiKey !== "",
      mediaKeyHint: maskedKeyHint(media.apiKey),
      ...sides,
      savedProviders,
    };
  }

  const stored = storedAi(restaurant);
  for (const id of AI_PROVIDER_IDS) {
    const saved = sectionOf(stored, "savedProviders", id);
    if (saved.hasKey) savedProviders[id] = { hasKey: true, keyHint: trimmed(saved.keyHint) };
  }
  // Also fills `savedProviders`, so both calls must come before the return. `??=` keeps an entry
  // that the record lists itself; if both sides share a provider, the text side is called first
  // and sets the entry.
  const keyOf = (side: unknown, provider: AiProviderId) => {
    const { hasKey, keyHint, apiKey } = sectionOf(side);
    const found = Boolean(hasKey) || trimmed(apiKey) !== "";
    const hint = trimmed(keyHint) || maskedKeyHint(trimmed(apiKey));
    if (found) savedProviders[provider] ??= { hasKey: true, keyHint: hint };
    return { found, hint };
  };
  const textKey = keyOf(stored.text, text.provider);
  const mediaKey = keyOf(stored.media, media.provider);
  return {
    textHasKey: textKey.found,
    textKeyHint: textKey.hint,
    mediaHasKey: mediaKey.found,
    mediaKeyHint: mediaKey.hint,
    ...sides,
    savedProviders,
  };
}

/** The key that this browser keeps for a provider during a demo. */
export function getDemoSavedKey(provider: AiProviderId, userId: UserId): string {
  const store = readAiDemoStore(userId);
  if (!store) return "";
  const { text, media } = store.settings;
  // The text side wins where both sides use this provider.
  const side = text.provider === provider ? text : media.provider === provider ? media : undefined;
  return trimmed(store.savedKeys[provider]) || (side?.apiKey ?? "");
}

export function getTextAiSummary(restaurant: AiRestaurant, userId: UserId) {
  // `chosen` stays apart from `model` so that a default text model doesn't hide the provider's
  // vision model: with nothing chosen, `visionModel` is the first vision fallback, and `model`
  // only the last resort.
  const { provider, model: chosen, visionModel } = resolveAiSettings(restaurant, userId).text;
  const model = chosen || fallbackModelsOf(provider, "text")[0] || "";
  return {
    mode: resolveAiMode(restaurant, userId),
    provider,
    providerName: AI_PROVIDERS[provider].name,
    model,
    visionModel: visionModel || chosen || fallbackModelsOf(provider, "vision")[0] || model,
    hasKey: getAiKeyStatus(restaurant, userId).textHasKey,
  };
}

/**
 * Normalised keys are trimmed, so one made of spaces counts as none.
 */
export const hasTextKey = ({ text }: AiSettings) => text.apiKey !== "";
export const hasMediaKey = ({ media }: AiSettings) => media.apiKey !== "";
