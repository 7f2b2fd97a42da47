/*
 * Works from model names alone: patterns decide what suits a capability, numbers in the name
 * decide what is newer. Filtering comes first and returns names in alphabetical order; sorting
 * then moves the catalogue's models to the front. The default is picked separately, from the
 * catalogue if possible and by the same sorting otherwise.
 */
import type { AiProviderId } from "../../relays/ai/providers";
import { type AiCapability, fallbackModelsOf } from "./providers";

/** Which of a provider's models suit a task, and which to take first. Their names are all that providers tell. */

const OPENAI_TEXT = /^(gpt-|o\d|chatgpt|terra|luna|sol|astra)/;
/**
 * Matches anywhere in a name: "gpt-4o-mini-tts" passes the prefix test above and is stopped here
 * by "tts".
 */
const NO_OPENAI_TEXT =
  /image|audio|realtime|live|tts|transcribe|search|embedding|moderation|instruct|codex|dall-e|sora|whisper|computer|cyber|babbage|davinci|curie|ada/;
const NO_GEMINI_TEXT =
  /image|nano-banana|imagen|tts|audio|embedding|live|omni|veo|lyria|genie|decision|robotics|transcribe|computer|native/;
const NO_ROUTED_TEXT =
  /dall-e|gpt-image|imagen|flux|midjourney|stable-diffusion|whisper|tts|embedding|moderation|sora|veo/;

/**
 * Expects a lower-case id; filterModelsForCapability sees to that and returns the original
 * spelling.
 */
type Suits = (id: string) => boolean;
const never: Suits = () => false;
const openAiText: Suits = (id) => OPENAI_TEXT.test(id) && !NO_OPENAI_TEXT.test(id);
const geminiText: Suits = (id) => id.includes("gemini") && !NO_GEMINI_TEXT.test(id);
const grokText: Suits = (id) => id.includes("grok") && !/image|video|imagine/.test(id);
const routedText: Suits = (id) => !NO_ROUTED_TEXT.test(id);

const SUITS: Record<AiProviderId, Record<AiCapability, Suits>> = {
  openai: {
    text: openAiText,
    vision: (id) => openAiText(id) && !/gpt-3\.5|o1-mini|o3-mini/.test(id),
    image: (id) => /gpt-image|dall-e/.test(id),
    video: (id) => id.includes("sora"),
  },
  gemini: {
    text: geminiText,
    vision: geminiText,
    // "imagen" contains "image", so it has to be excluded by name.
    image: (id) => /image|nano-banana/.test(id) && !id.includes("imagen"),
    video: (id) => /omni|veo/.test(id),
  },
  grok: {
    text: grokText,
    vision: (id) => grokText(id) && /grok-4|grok-3|vision/.test(id),
    // "grok-imagine-video" doesn't match, as "imagine" doesn't contain "image".
    image: (id) => id.includes("image"),
    video: (id) => id.includes("video"),
  },
  minimax: {
    text: (id) => /minimax-m|text|abab/.test(id),
    vision: never,
    image: (id) => id.includes("image"),
    video: (id) => /hailuo|video|i2v|s2v/.test(id),
  },
  openrouter: { text: routedText, vision: routedText, image: never, video: never },
};

export const uniqueNonEmpty = (ids: readonly string[]) => [...new Set(ids)].filter(Boolean);

export function filterModelsForCapability(
  provider: AiProviderId,
  capability: AiCapability,
  ids: readonly string[],
): string[] {
  const suits = SUITS[provider][capability];
  return uniqueNonEmpty(ids)
    .filter((id) => suits(id.toLowerCase()))
    .sort();
}

/** Higher is newer. */
export function modelVersionRank(model: string): number {
  const id = model.toLowerCase();
  // Not anchored, so a maker's prefix does no harm: "openai/gpt-6.1-terra" gives 6 × 100 + 1 =
  // 601. Without its own alternative "gpt-image-1" would find no number after "gpt".
  const version = /(?:gpt-image|gpt|gemini|grok|veo|minimax-m)[-_]?(\d+)(?:\.(\d+))?/.exec(id);
  if (version) return Number(version[1]) * 100 + Number(version[2] ?? 0);
  // The o-series falls between GPT generations: o3 gets 453, above GPT-4.1 with 401 and below
  // GPT-5 with 500.
  const [, reasoner] = /^o(\d+)/.exec(id) ?? [];
  return reasoner ? 450 + Number(reasoner) : 0;
}

export function sortModelsForProvider(
  provider: AiProviderId,
  capability: AiCapability,
  ids: readonly string[],
): string[] {
  const recommended = fallbackModelsOf(provider, capability).map((id) => id.toLowerCase());
  const placeOf = (id: string) => {
    const place = recommended.indexOf(id.toLowerCase());
    // Unknown models share the place after the last recommended one.
    return place < 0 ? recommended.length : place;
  };
  const isDated = (id: string) => Number(/\d{4}-\d{2}-\d{2}/.test(id));
  return uniqueNonEmpty(ids).sort((a, b) => {
    const place = placeOf(a) - placeOf(b);
    // Past this line both models are unknown to the catalogue; the newer goes first, then the
    // undated, then the alphabet decides.
    if (place || placeOf(a) < recommended.length) return place;
    return (
      modelVersionRank(b) - modelVersionRank(a) || isDated(a) - isDated(b) || a.localeCompare(b)
    );
  });
}

export function pickDefaultModel(
  provider: AiProviderId,
  capability: AiCapability,
  available: readonly string[],
): string {
  const recommended = fallbackModelsOf(provider, capability);
  // Catalogue order decides here, not version, and the spelling must match exactly.
  const known = recommended.find((id) => available.includes(id));
  if (known) return known;
  if (capability === "text" || capability === "vision") {
    const sorted = sortModelsForProvider(provider, capability, available);
    // Prefers a general, moderately sized model over the newest; "gpt-4.1-mini" passes,
    // "gpt-4.1-nano" doesn't.
    const universal = sorted.find(
      (id) => /terra|luna|hydrogen|flash|mini/i.test(id) && !/lite|nano|preview|exp/i.test(id),
    );
    if (universal ?? sorted[0]) return universal ?? sorted[0] ?? "";
  }
  // Images and videos take the first available model in the order given; "" means that there is
  // none at all.
  return available[0] ?? recommended[0] ?? "";
}
