/*
 * Works out which provider, model and key would make a dish photo or video for a restaurant. Both
 * kinds run through resolveCapability, which treats three cases in turn: managed mode, a demo with
 * keys held in the settings, and a restaurant with saved keys. Only the demo case hands a key back
 * to the browser.
 */
import type { AiProviderId } from "../../relays/ai/providers";
import { AI_PROVIDERS, fallbackModelsOf } from "./providers";
import {
  type AiKeyStatus,
  type AiRestaurant,
  type AiSettings,
  getAiKeyStatus,
  isAiDemoContext,
  resolveAiMode,
  resolveAiSettings,
} from "./settings";

/** Whether, with whom and with which model dish photos or videos can be made. */
export type MediaCapability = {
  provider: AiProviderId;
  supported: boolean;
  /**
   * Empty when the provider can't make this kind of media.
   */
  model: string;
  hasKey: boolean;
  /** For calls from this browser; empty outside demos. */
  localApiKey: string;
};
type UserId = string | null | undefined;

const GEMINI_VIDEO_MODEL = "gemini-omni-1.1-flash";

/** The text side steps in where the media side has no key. */
export function pickMediaProvider(
  { text, media }: AiSettings,
  status: Pick<AiKeyStatus, "textHasKey" | "mediaHasKey">,
  isDemo: boolean,
): AiProviderId {
  const hasMedia = isDemo ? media.apiKey !== "" : status.mediaHasKey;
  const hasText = isDemo ? text.apiKey !== "" : status.textHasKey;
  // Media wins when both sides have a key, and also when neither has. With a Gemini key for text
  // and none for media, the answer is Gemini.
  return !hasMedia && hasText ? text.provider : media.provider;
}

export function pickVideoModel(provider: AiProviderId, chosen: string): string {
  // Google's earlier video models are gone.
  if (provider === "gemini" && (!chosen || /^veo/i.test(chosen))) return GEMINI_VIDEO_MODEL;
  // Empty if nothing was chosen and the provider has no fallback model.
  return chosen || fallbackModelsOf(provider, "video")[0] || "";
}

export const resolveDishPhotoCapability = (
  restaurant: AiRestaurant,
  settings: AiSettings | undefined,
  userId: UserId,
) => resolveCapability("image", restaurant, settings, userId);

export const resolveDishVideoCapability = (
  restaurant: AiRestaurant,
  settings: AiSettings | undefined,
  userId: UserId,
) => resolveCapability("video", restaurant, settings, userId);

function resolveCapability(
  kind: "image" | "video",
  restaurant: AiRestaurant,
  given: AiSettings | undefined,
  userId: UserId,
): MediaCapability {
  const settings = given ?? resolveAiSettings(restaurant, userId);
  const { text, media } = settings;
  const status = getAiKeyStatus(restaurant, userId);
  const isDemo = isAiDemoContext(restaurant);
  const mode = resolveAiMode(restaurant, userId);
  const modelOf = (provider: AiProviderId, chosen: string) =>
    kind === "video"
      ? pickVideoModel(provider, chosen)
      : chosen || fallbackModelsOf(provider, "image")[0] || "";

  // Managed mode passes over the restaurant's own providers and models: the empty choice makes
  // modelOf pick the Gemini default.
  if (!isDemo && mode === "managed") {
    const model = modelOf("gemini", "");
    return { provider: "gemini", supported: true, model, hasKey: true, localApiKey: "" };
  }
  const provider = pickMediaProvider(settings, status, isDemo);
  const supported = AI_PROVIDERS[provider].supports[kind];
  const isMediaSide = provider === media.provider;
  // The chosen models belong to the media provider. When the text provider steps in, its own
  // default is used instead.
  const chosen = !isMediaSide ? "" : kind === "video" ? media.videoModel : media.imageModel;
  const found = { provider, supported, model: supported ? modelOf(provider, chosen) : "" };
  if (isDemo) {
    const textKey = provider === text.provider ? text.apiKey : "";
    // A text key may also serve for media, but only when both sides name the same provider.
    const key = (isMediaSide && media.apiKey) || textKey;
    // An unsupported provider still reports hasKey, so callers can tell "wrong provider" from "no
    // key".
    return { ...found, hasKey: key !== "", localApiKey: supported ? key : "" };
  }
  // A saved key counts only if it belongs to the provider picked above.
  const hasKey =
    (status.mediaProvider === provider && status.mediaHasKey) ||
    (status.textProvider === provider && status.textHasKey);
  return { ...found, hasKey: mode !== "off" && hasKey, localApiKey: "" };
}

export function canGenerateDishMedia(
  restaurant: AiRestaurant,
  settings: AiSettings | undefined,
  userId: UserId,
): boolean {
  const photo = resolveDishPhotoCapability(restaurant, settings, userId);
  const video = resolveDishVideoCapability(restaurant, settings, userId);
  // Checking photo.hasKey is enough, since provider and key are found in the same way for both
  // kinds.
  return photo.hasKey && (photo.supported || video.supported);
}
