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

type Options = { keepExistingTextKey?: boolean; keepExistingMediaKey?: boolean };

/** Rejects with a sentence for the user. */
export async function saveAiSettings(
  restaurant: AiRestaurant,
  mode: AiMode,
  given: AiSettings,
  userId: string | null | undefined,
  { keepExistingTextKey, keepExistingMediaKey }: Options = {},
): Promise<void> {
  const settings = normaliseAiSettings(given);
  if (isAiDemoContext(restaurant)) keepInBrowser(mode, settings, userId);
  else {
    if (!restaurant?.id) throw new Error("No restaurant selected");
    const { text, media } = settings;
    const { provider, model, visionModel = "" } = text;
    const saved = await supabase.rpc("save_restaurant_ai_config", {
      p_restaurant_id: restaurant.id,
      p_mode: mode,
      p_text: {
        provider,
        model,
        visionModel,
        apiKey: text.apiKey || (keepExistingTextKey ? KEEP : ""),
      },
      p_media: { ...media, apiKey: media.apiKey || (keepExistingMediaKey ? KEEP : "") },
    });
    if (saved.error) {
      const isOlder = isMissingRpcError(saved.error.message) && !text.apiKey && !media.apiKey;
      const error = isOlder
        ? await writeAiSettingsDirect(restaurant.id, mode, settings)
        : saved.error;
      if (error) throw new Error(`Could not save AI settings: ${error.message}`);
    }
  }
  window.dispatchEvent(new Event(AI_SETTINGS_CHANGED_EVENT));
}

/** One key for everything, with the models that its provider is best known for. */
export function connectAiKey(
  restaurant: AiRestaurant,
  userId: string | null | undefined,
  provider: AiProviderId,
  apiKey: string,
): Promise<void> {
  const modelFor = (capability: AiCapability) => fallbackModelsOf(provider, capability)[0] ?? "";
  const model = modelFor("text");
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
  const savedKeys = { ...before?.savedKeys };
  for (const { text, media } of [before?.settings, settings].filter((one) => one !== undefined)) {
    for (const { provider, apiKey } of [text, media]) if (apiKey) savedKeys[provider] = apiKey;
  }
  const store = { uid: userId ?? null, mode, settings, savedKeys };
  localStorage.setItem(aiDemoStorageKey(), JSON.stringify(store));
}
