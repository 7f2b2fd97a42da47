/*
 * Saves a restaurant's AI choices, in the browser for a demo and on the server otherwise. The
 * settings are normalised first; the server then gets them by a database function, or, if it lacks
 * that function and no key was typed, as plain settings without keys. After a successful save by
 * whichever way, an event tells the rest of the app to read them again. Connecting a single key
 * fills in the catalogue's models and takes the same path.
 */
import type { Json } from "../../backend/schema";
import type { AiProviderId } from "../../relays/ai/providers";
import { supabase } from "../core/backend/supabase";
import { AI_SETTINGS_CHANGED_EVENT } from "../core/session/ai-demo-session";
import { isMissingRpcError, saveRestaurantSettings } from "../core/session/settings";
import { type AiCapability, fallbackModelsOf } from "./providers";
import {
  type AiMode,
  type AiRestaurant,
  type AiSettings,
  aiDemoStorageKey,
  isAiDemoContext,
  normaliseAiSettings,
  readAiDemoStore,
} from "./settings";

/** Tells the server to go on with the key that it has for the side's provider. */
const KEEP = "__KEEP__";

/**
 * Set these when a key field was left blank on purpose, because the stored key should stay.
 */
type KeptKeys = { keepExistingTextKey?: boolean; keepExistingMediaKey?: boolean };
type Options = KeptKeys & {
  /** What a form would have saved untouched: a colleague may have changed it since. */
  shown?: Json;
};
type Saved = { error: { message: string } | null; status?: number };

/** A choice as the server takes it. */
export function aiConfigOf(
  mode: AiMode,
  given: AiSettings,
  { keepExistingTextKey, keepExistingMediaKey }: KeptKeys = {},
) {
  const { text, media } = normaliseAiSettings(given);
  const { provider, model, visionModel = "" } = text;
  // A typed key wins over the marker, and without either the field goes out empty.
  const textKey = text.apiKey || (keepExistingTextKey ? KEEP : "");
  const mediaKey = media.apiKey || (keepExistingMediaKey ? KEEP : "");
  return {
    mode,
    text: { provider, model, visionModel, apiKey: textKey },
    media: { ...media, apiKey: mediaKey },
  };
}

/** Answers with a sentence for the user if it went wrong. */
export async function saveAiSettings(
  restaurant: AiRestaurant,
  mode: AiMode,
  given: AiSettings,
  userId: string | null | undefined,
  { shown, ...kept }: Options = {},
): Promise<Saved> {
  const settings = normaliseAiSettings(given);
  if (isAiDemoContext(restaurant)) keepInBrowser(mode, settings, userId);
  else {
    if (!restaurant?.id) return { error: { message: "No restaurant selected" } };
    const { text, media } = aiConfigOf(mode, settings, kept);
    // An undefined p_shown drops out of the JSON, so the function isn't sent that argument.
    const saved = await supabase.rpc("save_restaurant_ai_config", {
      p_restaurant_id: restaurant.id,
      p_mode: mode,
      p_text: text,
      p_media: media,
      p_shown: shown,
    });
    if (saved.error) {
      // The direct write has no place for keys. With one typed, the missing function is reported
      // instead of the key being dropped silently.
      const isKeyTyped = settings.text.apiKey || settings.media.apiKey;
      const error =
        isMissingRpcError(saved.error.message) && !isKeyTyped
          ? await writeAiSettingsDirect(restaurant.id, mode, settings)
          : saved.error;
      const message = `Could not save AI settings: ${error?.message}`;
      // A direct write that worked leaves no error, and the save counts as done.
      if (error) return { error: { message }, status: saved.status };
    }
  }
  // Comes last, so listeners find the new settings; failures have returned before this.
  window.dispatchEvent(new Event(AI_SETTINGS_CHANGED_EVENT));
  return { error: null };
}

/** One key for everything, with the models that its provider is best known for. */
export function connectAiKey(
  restaurant: AiRestaurant,
  userId: string | null | undefined,
  provider: AiProviderId,
  apiKey: string,
): Promise<Saved> {
  // Gives "" where the catalogue has nothing, as for OpenAI's videos.
  const modelFor = (capability: AiCapability) => fallbackModelsOf(provider, capability)[0] ?? "";
  const model = modelFor("text");
  // MiniMax has no vision models, so its text model "MiniMax-M2" fills that field.
  const settings: AiSettings = {
    text: { provider, apiKey, model, visionModel: modelFor("vision") || model },
    media: { provider, apiKey, imageModel: modelFor("image"), videoModel: modelFor("video") },
  };
  return saveAiSettings(restaurant, "advanced", settings, userId);
}

/** For a back end that can't keep keys yet: the choices alone. */
async function writeAiSettingsDirect(
  restaurantId: string,
  mode: AiMode,
  { text, media }: AiSettings,
) {
  // Fields are named one by one to keep apiKey out; a new setting has to be added here by hand.
  const ai = {
    mode,
    text: { provider: text.provider, model: text.model, visionModel: text.visionModel ?? "" },
    media: {
      provider: media.provider,
      imageModel: media.imageModel,
      videoModel: media.videoModel,
    },
  };
  const { error } = await saveRestaurantSettings({
    restaurantId,
    settings: { ai: ai as Json },
    section: "ai",
  });
  return error;
}

function keepInBrowser(mode: AiMode, settings: AiSettings, userId: string | null | undefined) {
  const before = readAiDemoStore(userId);
  // Starts from the keys saved earlier, so switching to another provider and back doesn't lose
  // one.
  const savedKeys = { ...before?.savedKeys };
  // Earlier settings go first, so a new key replaces the old one of the same provider, while a
  // blank one erases nothing. If text and media name one provider with different keys, the media
  // key is kept.
  for (const { text, media } of [before?.settings, settings].filter((one) => one !== undefined)) {
    for (const { provider, apiKey } of [text, media]) if (apiKey) savedKeys[provider] = apiKey;
  }
  const store = { uid: userId ?? null, mode, settings, savedKeys };
  localStorage.setItem(aiDemoStorageKey(), JSON.stringify(store));
}
