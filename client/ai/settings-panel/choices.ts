/*
 * Turns a half-filled draft of AI settings into choices that can be saved, and tells whether a
 * draft differs from what is stored. When model lists arrive, repickText and repickMedia keep or
 * replace the current models; on saving, finishChoices fills the gaps from the fallback lists and,
 * in universal mode, lets the media side follow the text side through followText. The text side is
 * settled before the media side, because the media side may copy its provider and key. The
 * functions share no state and return new objects instead of changing the settings passed in.
 */
import { type AiProviderId, isMediaModelName } from "../../../relays/ai/providers";
import { pickDefaultModel } from "../models";
import {
  AI_PROVIDERS,
  type AiCapability,
  fallbackModelsOf,
  MEDIA_PROVIDER_IDS,
} from "../providers";
import type { AiSettings } from "../settings";

/** What the panel decides about providers, keys and models, apart from drawing and asking. */

export type Side = "text" | "media";
/**
 * A capability may be missing when no list for it has come. The repick functions treat a missing
 * list like an empty one.
 */
export type ModelLists = Partial<Record<AiCapability, readonly string[]>>;

/**
 * This decides whether one key can serve both sides: followText and finishChoices both branch on
 * it, so they have to keep using the same test.
 */
export const makesMedia = (provider: AiProviderId) => MEDIA_PROVIDER_IDS.includes(provider);

/** The media side goes along where the provider makes pictures; otherwise it is left without a key. */
export function followText({ text, media }: AiSettings): AiSettings["media"] {
  // Models are cleared in both branches, since a name picked for one provider need not exist at
  // another. Callers that want models must fill them in afterwards, as finishChoices does after a
  // switch.
  const models = { imageModel: "", videoModel: "" };
  // With text on "gemini" and key "k", the media side becomes "gemini" with "k". With text on
  // "openrouter" and media on "grok", it stays "grok" but its key is emptied, even if one had been
  // typed.
  return makesMedia(text.provider)
    ? { provider: text.provider, apiKey: text.apiKey, ...models }
    : { provider: media.provider, apiKey: "", ...models };
}

/**
 * Gives an empty string for a picture or video model as well as for undefined, so callers can
 * treat "not chosen" and "not allowed here" alike and move on to a default with ||. Using ?? there
 * would keep the empty string.
 */
const usable = (model = "") => (isMediaModelName(model) ? "" : model);

/** New lists came: what they lack goes, unless the choice is to stay. */
export function repickText(
  text: AiSettings["text"],
  lists: ModelLists,
  isFresh: boolean,
): AiSettings["text"] {
  const { provider } = text;
  // Used for both text slots, so that a model for words and a model for reading images obey the
  // same rule. The current vision model may be undefined, which counts as no choice.
  const pick = (capability: "text" | "vision", current: string | undefined) => {
    // The filter comes first, so a picture model is dropped even when the lists are not fresh or
    // when a list happens to contain it.
    const kept = usable(current);
    // With fresh lists, a capability that has no list ends up with an empty one, so its current
    // choice cannot be found and is replaced by the default.
    const list = lists[capability] ?? [];
    // Say the current model is "a" and the list is ["b"]. With isFresh false, "a" stays; with
    // isFresh true, it is missing from the list and the default pick takes its place. An empty
    // choice never returns here.
    if (kept && (!isFresh || list.includes(kept))) return kept;
    return pickDefaultModel(provider, capability, list);
  };
  // Some providers cannot read images. Their vision model is set to an empty string below, so a
  // choice left over from another provider does not linger.
  const readsImages = AI_PROVIDERS[provider].supports.vision;
  // The spread comes first so that provider, key and other text fields pass through unchanged
  // while the two models after it win.
  return {
    ...text,
    model: pick("text", text.model),
    visionModel: readsImages ? pick("vision", text.visionModel) : "",
  };
}

/**
 * The same keep-or-replace rule as repickText for the image and video slots, but without its name
 * filter: picture and video models are exactly what belongs here. Both slots are repicked,
 * whatever the provider offers.
 */
export function repickMedia(
  media: AiSettings["media"],
  lists: ModelLists,
  isFresh: boolean,
): AiSettings["media"] {
  const pick = (capability: "image" | "video", current: string) => {
    const list = lists[capability] ?? [];
    // With isFresh false any non-empty choice stays, listed or not. With isFresh true it has to be
    // in the list, compared by exact name. An empty choice goes on to the default in both cases.
    if (current && (!isFresh || list.includes(current))) return current;
    // The provider is the one on the media side, which can differ from the text provider when each
    // side has its own.
    return pickDefaultModel(media.provider, capability, list);
  };
  // Only the models are replaced; provider and key are carried over by the spread, which therefore
  // has to stand before them.
  return {
    ...media,
    imageModel: pick("image", media.imageModel),
    videoModel: pick("video", media.videoModel),
  };
}

/**
 * The first entry of a provider's fallback list counts as its default, so the order of those lists
 * matters. An empty list gives an empty string rather than undefined, which keeps the model fields
 * strings.
 */
const firstOf = (provider: AiProviderId, capability: AiCapability) =>
  fallbackModelsOf(provider, capability)[0] ?? "";

/**
 * What saving needs beyond the settings themselves: an empty media key can mean "keep the saved
 * one" or "there is none", and the settings alone cannot tell these apart.
 */
type Finished = {
  /**
   * The text side is complete as far as the fallbacks go. The media models can be empty when the
   * media side was left without a key.
   */
  settings: AiSettings;
  /** The provider whose saved key the media side goes on with. */
  keepsMediaKeyOf?: AiProviderId;
};

/** The choices as they are saved: no side without a model, and one provider for both where one key serves both. */
export function finishChoices(draft: AiSettings, isUniversal: boolean): Finished {
  const { provider } = draft.text;
  // A blank or picture model gives way to the provider's first text fallback. This runs before the
  // vision model is worked out, because that one may borrow the result.
  const model = usable(draft.text.model) || firstOf(provider, "text");
  // The order of preference is the chosen vision model, then the text model, then the vision
  // fallback. The last is reached only if the text model is still empty after its own fallback.
  // For example, "gpt-image-1" in both slots becomes "gpt-6.1-terra" in both. A provider without
  // vision gets an empty string.
  const visionModel = AI_PROVIDERS[provider].supports.vision
    ? usable(draft.text.visionModel) || model || firstOf(provider, "vision")
    : "";
  // The repaired text side is built once and used from here on, so the media side copies its
  // provider and key from the same object that is returned.
  const text = { ...draft.text, model, visionModel };
  // One key was meant to serve both sides, but this provider makes no pictures. This has to be
  // settled before the code below, which would otherwise put the text provider and its key on the
  // media side.
  if (isUniversal && !makesMedia(provider)) {
    // followText keeps the media provider but empties its key and models. keepsMediaKeyOf is left
    // out on purpose, so the media side does not go on with a saved key, and no fallback models
    // are added.
    return { settings: { text, media: followText({ text, media: draft.media }) } };
  }
  // True only when the media side really moves to another provider. If both sides already agree,
  // the chosen image and video models still fit and should survive.
  const isSwitched = isUniversal && draft.media.provider !== provider;
  // For sides that already share a provider: the key comes from the text side, while the image and
  // video models of the draft stay. If the text key is empty, the media key becomes empty too,
  // even if one was typed there.
  const followed = { ...draft.media, provider, apiKey: text.apiKey };
  // Three outcomes. Universal with text on "gemini" and media on "grok" switches to "gemini" and
  // clears the models. Universal with both on "gemini" copies the key and keeps the models.
  // Without universal mode the media draft is taken as it is, key included.
  const media = isSwitched
    ? followText({ text, media: draft.media })
    : isUniversal
      ? followed
      : draft.media;
  // Fills only empty slots, from the fallbacks of the media provider as just decided. Reading
  // draft.media.provider here instead would give a switched side the models of its old provider. A
  // provider without a fallback for a capability leaves that slot empty.
  const withModels = {
    ...media,
    imageModel: media.imageModel || firstOf(media.provider, "image"),
    videoModel: media.videoModel || firstOf(media.provider, "video"),
  };
  // The provider is named even when a media key was typed, so a caller has to look at the key as
  // well. After a switch this is the text provider, not the one in the draft.
  return { settings: { text, media: withModels }, keepsMediaKeyOf: media.provider };
}

/**
 * Compares providers and models of both sides as one piece of text, then looks at the keys by a
 * rule that depends on the kind of account. One difference is enough to make the draft count as
 * changed.
 */
export function isChanged(draft: AiSettings, stored: AiSettings, isDemo: boolean): boolean {
  // Joining with a line break keeps neighbouring fields apart: without it "ab" and "c" would equal
  // "a" and "bc". A missing vision model compares equal to an empty one. Keys are left out because
  // they need their own rule below. A new setting that should count as a change has to be added to
  // this list.
  const choicesOf = ({ text, media }: AiSettings) =>
    [
      text.provider,
      text.model,
      text.visionModel ?? "",
      media.provider,
      media.imageModel,
      media.videoModel,
    ].join("\n");
  // In a demo the draft key is compared with the stored one, so clearing a stored "k" is a change.
  // Elsewhere an empty field means nothing was typed and is no change, while any typed key counts,
  // even without a look at the stored settings.
  const isKeyTyped = (side: Side) =>
    isDemo ? draft[side].apiKey !== stored[side].apiKey : draft[side].apiKey !== "";
  // Each side's key is checked separately, so a new media key alone is enough even when all
  // providers and models are the same.
  return choicesOf(draft) !== choicesOf(stored) || isKeyTyped("text") || isKeyTyped("media");
}
