/*
 * Holds the catalogue of AI providers: what each supports, where its keys come from and which
 * models to offer when no live list is at hand. The descriptions here are joined by id with the
 * names and billing pages that the relay code shares. Other code reads the joined table, mostly
 * through a lookup that answers with an empty list where a provider has no models for a
 * capability. It is all fixed data, built once on loading.
 */
import {
  AI_PROVIDER_BILLING_PAGES,
  AI_PROVIDER_NAMES,
  type AiProviderId,
  GEMINI_KEY_PAGE,
} from "../../relays/ai/providers";

/**
 * AI_PROVIDERS is built from this list. An id left out here would have no entry there, and the
 * cast would hide that from the type checker.
 */
export const TEXT_PROVIDER_IDS: readonly AiProviderId[] = [
  "openai",
  "gemini",
  "grok",
  "minimax",
  "openrouter",
];
/**
 * Kept by hand to agree with `supports` below, where OpenRouter has neither image nor video.
 */
export const MEDIA_PROVIDER_IDS: readonly AiProviderId[] = ["openai", "gemini", "grok", "minimax"];
/**
 * OpenAI is absent as well, its video support being false.
 */
export const VIDEO_PROVIDER_IDS: readonly AiProviderId[] = ["gemini", "grok", "minimax"];

/**
 * The type is derived from this tuple, so a new capability makes the compiler ask for an entry in
 * each full Record, such as `supports`.
 */
export const AI_CAPABILITIES = ["text", "vision", "image", "video"] as const;
export type AiCapability = (typeof AI_CAPABILITIES)[number];

export type AiProviderInfo = {
  id: AiProviderId;
  name: string;
  keyUrl: string;
  billingUrl: string;
  keyPlaceholder: string;
  supports: Record<AiCapability, boolean>;
  /** Used while no live list is at hand; the first one is the provider's default. */
  fallbackModels: Partial<Record<AiCapability, readonly string[]>>;
  mediaNote?: string;
  /** Can restyle a photo, not only make a new one. */
  imageFromPhoto?: boolean;
};

/**
 * Order matters: connectAiKey takes the first, and sorting keeps this order whatever the versions,
 * so "gpt-6.1-terra" stays ahead of "gpt-6.2-sol".
 */
const GPT = [
  "gpt-6.1-terra",
  "gpt-6-luna",
  "gpt-6.2-sol",
  "gpt-6.2-astra",
  "gpt-5-mini",
  "gpt-4o-mini",
];
/**
 * The first is not the newest: "gemini-3.5-flash-lite" ranks 305 and "gemini-4-argon" 400, yet
 * place goes before rank.
 */
const GEMINI = [
  "gemini-3.5-flash-lite",
  "gemini-3.1-flash-lite",
  "gemini-3.8-flash",
  "gemini-3.6-flash",
  "gemini-4-argon",
  "gemini-4-hydrogen",
];
/**
 * OpenRouter's ids carry the maker's name; without it pickDefaultModel would not find them in a
 * live list.
 */
const ROUTED = [
  "openai/gpt-6.1-terra",
  "openai/gpt-6-luna",
  "google/gemini-3.5-flash-lite",
  "google/gemini-3.8-flash",
  "openai/gpt-4o-mini",
];

/**
 * Leaves out the fields that AI_PROVIDERS adds from the shared tables.
 */
type Described = Omit<AiProviderInfo, "id" | "name" | "billingUrl">;
const DESCRIBED: Record<AiProviderId, Described> = {
  openai: {
    keyUrl: "https://platform.openai.com/api-keys",
    keyPlaceholder: "sk-…",
    supports: { text: true, vision: true, image: true, video: false },
    fallbackModels: {
      text: GPT,
      vision: GPT,
      image: [
        "gpt-image-2.6-sunburst",
        "gpt-image-2.6-flare",
        "gpt-image-1",
        "gpt-image-1-mini",
        "dall-e-3",
      ],
    },
    mediaNote:
      "Photos only: GPT Image 2.6 / GPT Image 1 (can restyle your photo). OpenAI shut down its Sora video API on 24 Sep 2026 — for videos pick Gemini, Grok or MiniMax.",
    imageFromPhoto: true,
  },
  gemini: {
    keyUrl: GEMINI_KEY_PAGE,
    keyPlaceholder: "AIza…",
    supports: { text: true, vision: true, image: true, video: true },
    fallbackModels: {
      text: GEMINI,
      vision: GEMINI,
      image: [
        "gemini-3-pro-image",
        "gemini-3.1-flash-image",
        "gemini-nano-banana-2.1",
        "gemini-2.5-flash-image",
      ],
      video: ["gemini-omni-1.1-flash"],
    },
    mediaNote:
      "Photos: Gemini 3 Pro Image / Flash Image / Nano Banana (can restyle your photo). Videos: Gemini Omni 1.1 Flash — needs a key from a project with billing (Tier 1 or higher); the Free Tier has no video quota.",
    imageFromPhoto: true,
  },
  grok: {
    keyUrl: "https://console.x.ai/",
    keyPlaceholder: "xai-…",
    supports: { text: true, vision: true, image: true, video: true },
    fallbackModels: {
      text: ["grok-4", "grok-3-mini"],
      vision: ["grok-4", "grok-2-vision-1212"],
      image: ["grok-imagine-image", "grok-2-image"],
      video: ["grok-imagine-video-1.5-lite", "grok-imagine-video-1.5"],
    },
    mediaNote:
      "Photos: Grok Imagine (can restyle your photo). Videos: Grok Imagine Video animates your dish photo.",
    imageFromPhoto: true,
  },
  minimax: {
    keyUrl: "https://platform.minimax.io/user-center/basic-information/interface-key",
    keyPlaceholder: "eyJ… / sk-…",
    supports: { text: true, vision: false, image: true, video: true },
    fallbackModels: {
      text: ["MiniMax-M2"],
      vision: [],
      image: ["image-01"],
      video: ["MiniMax-Hailuo-02", "I2V-01"],
    },
    mediaNote:
      "Photos: image-01 creates a new photo from the description. Videos: Hailuo animates your dish photo.",
    imageFromPhoto: false,
  },
  openrouter: {
    keyUrl: "https://openrouter.ai/keys",
    keyPlaceholder: "sk-or-…",
    supports: { text: true, vision: true, image: false, video: false },
    fallbackModels: { text: ROUTED, vision: ROUTED },
  },
};

/**
 * Object.fromEntries forgets which keys it was given, hence the cast.
 */
export const AI_PROVIDERS = Object.fromEntries(
  TEXT_PROVIDER_IDS.map((id) => [
    id,
    {
      id,
      name: AI_PROVIDER_NAMES[id],
      billingUrl: AI_PROVIDER_BILLING_PAGES[id],
      ...DESCRIBED[id],
    },
  ]),
) as Record<AiProviderId, AiProviderInfo>;

export function fallbackModelsOf(
  provider: AiProviderId,
  capability: AiCapability,
): readonly string[] {
  // OpenAI's video and OpenRouter's image have no list and give [], so callers needn't check for
  // undefined.
  return AI_PROVIDERS[provider].fallbackModels[capability] ?? [];
}

/** Where a key's plan can be changed. */
export const PLAN_BILLING_URLS: Partial<Record<AiProviderId, string>> = { gemini: GEMINI_KEY_PAGE };
