/** What the browser and the gateway both know about the AI providers. */

export const AI_PROVIDER_IDS = ["openai", "gemini", "grok", "minimax", "openrouter"] as const;
export type AiProviderId = (typeof AI_PROVIDER_IDS)[number];

export const isAiProvider = (value: unknown): value is AiProviderId =>
  AI_PROVIDER_IDS.includes(value as AiProviderId);

export const AI_PROVIDER_NAMES: Record<AiProviderId, string> = {
  openai: "OpenAI",
  gemini: "Google Gemini",
  grok: "xAI Grok",
  minimax: "MiniMax",
  openrouter: "OpenRouter",
};

export const AI_PROVIDER_BASE_URLS: Record<AiProviderId, string> = {
  openai: "https://api.openai.com/v1",
  gemini: "https://generativelanguage.googleapis.com/v1beta",
  grok: "https://api.x.ai/v1",
  minimax: "https://api.minimax.io/v1",
  openrouter: "https://openrouter.ai/api/v1",
};

/** Where an account adds credit or turns on billing. */
export const AI_PROVIDER_BILLING_PAGES: Record<AiProviderId, string> = {
  openai: "https://platform.openai.com/settings/organization/billing/overview",
  gemini: "https://aistudio.google.com/usage",
  grok: "https://console.x.ai/",
  minimax: "https://platform.minimax.io/user-center/basic-information",
  openrouter: "https://openrouter.ai/settings/credits",
};

/** Also shows the plan of each key's project. */
export const GEMINI_KEY_PAGE = "https://aistudio.google.com/apikey";

/** The fifteen things that screens ask the AI for. */
export const AI_TASKS = [
  "menu_description",
  "menu_translation",
  "allergen_suggest",
  "menu_import",
  "menu_enrich",
  "receipt_ocr",
  "supplier_invoice",
  "stock_count",
  "report_qa",
  "report_question",
  "settings_help",
  "sop_answer",
  "review_reply_draft",
  "complaint_cluster",
  "prep_suggestion",
] as const;
export type AiTask = (typeof AI_TASKS)[number];

/** Ends what every task tells the AI about itself. */
export const ONLY_JSON = "Answer with one single JSON object and nothing else.";

export const isAiTask = (value: unknown): value is AiTask => AI_TASKS.includes(value as AiTask);

export function providerAuthHeaders(provider: AiProviderId, key: string): Record<string, string> {
  return provider === "gemini" ? { "x-goog-api-key": key } : { authorization: `Bearer ${key}` };
}

/** The provider whose form a key has, when that is not the chosen one. */
export function detectKeyProviderMismatch(
  chosen: AiProviderId,
  typedKey: string,
): AiProviderId | undefined {
  const key = typedKey.trim();
  const unlessChosen = (owner: AiProviderId) => (owner === chosen ? undefined : owner);
  // These begin like a key of OpenAI.
  if (/^sk-or-/i.test(key)) return unlessChosen("openrouter");
  if (/^AIza[\w-]{8}/.test(key)) return unlessChosen("gemini");
  if (/^xai-/i.test(key)) return unlessChosen("grok");
  // MiniMax has keys of this form too.
  const isOpenAi = /^sk-[\w-]{8}/.test(key) && chosen !== "openai" && chosen !== "minimax";
  return isOpenAi ? "openai" : undefined;
}

/** Models that make pictures, films or sound: none of them answers in words. */
export function isMediaModelName(model: string): boolean {
  return /gpt-image|dall-e|imagen|nano-banana|image-01|imagine-image|imagine-video|sora|veo-|hailuo|lyria-|whisper|-tts|transcribe|embedding|moderation|genie-|-image(?!\w)|(?<!\w)image-|(?<!\w)(veo|i2v|s2v|lyria|tts)(?!\w)/i.test(
    model.trim(),
  );
}

export function redactKeys(text: string): string {
  return text.replace(
    /sk-[\w-]{8,}|AIza[\w-]{12,}|xai-[\w-]{8,}|eyJ[\w.-]{20,}/g,
    "[REDACTED_KEY]",
  );
}
