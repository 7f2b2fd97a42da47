import { objectIn, textIn } from "./asking";
import { describeProviderFailure, type ProviderFailure } from "./provider-errors";
import type { AskProvider } from "./provider-hosts";
import { AI_PROVIDER_NAMES, type AiProviderId, isAiProvider } from "./providers";

export type Fields = Record<string, unknown>;

/** The operator's own AI, which restaurants use without a key. */
export type ManagedAi = { provider: string; key: string; model: string };

/** A key that a restaurant saved, with what it chose for it. The key is empty where none is saved. */
export type Claim = {
  key: string;
  /** As it was saved; a side without a choice has none. */
  provider: string;
  model: string;
  visionModel: string;
  imageModel: string;
  videoModel: string;
};

export type Job = {
  body: Fields;
  mode: "managed" | "advanced";
  /** The demo keeps no keys: whoever tries one sends it along. */
  isDemo: boolean;
  ask: AskProvider;
  managed: ManagedAi | null;
  /** `text`, `media` or `provider:` and an id. */
  claim: (group: string) => Promise<Claim>;
  /** The usage that this job is counted as. */
  logId: string | null;
  /** What the platform's operator made of the task's prompt, where he changed it. */
  central?: CentralPrompt | null;
  now: () => number;
};

export type CentralPrompt = {
  system: string;
  template: string;
  /** "default": as it would be without him. */
  model: string;
  temperature: number;
};

export function readCentralPrompt(reply: unknown): CentralPrompt | null {
  const { system, template, model, temperature } = objectIn(reply);
  if (!textIn(system)) return null;
  return {
    system: textIn(system),
    template: textIn(template),
    model: textIn(model),
    temperature: Number(temperature) || 0,
  };
}

export type Outcome = {
  reply: Fields;
  provider: string;
  /** The provider is still at it: the usage stays open. */
  isRunning?: boolean;
};

export type Action = {
  /** What is wrong with the request; nothing is charged then. */
  check: (body: Fields) => string | null;
  /** What the action counts as. The refusal is for whoever may not use it. */
  charge?: (body: Fields) => {
    task: string;
    units: number;
    promptHash?: string | null;
    refusal: string;
  };
  /** Needed for what isn't counted; `ai_tools` unless named. */
  permission?: string;
  /** Begins the ids that the gateway makes, with so many random digits behind it. */
  trace?: [prefix: string, digits: number];
  run: (job: Job) => Promise<Outcome>;
};

type Refused = Fields & { reason: string; message: string };

/** Ends an action with an answer for the user. */
export class AiRefusal extends Error {
  constructor(
    readonly answer: Refused,
    /** How the usage is closed. */
    readonly usage: { status: "error" | "not_configured"; provider: string | null } | null,
  ) {
    super(answer.message);
  }
}

export const notConfigured = (message: string, more: Fields = {}) =>
  new AiRefusal(
    { reason: "not_configured", message, ...more },
    { status: "not_configured", provider: null },
  );

export const refusedBy = (provider: string, answer: Refused) =>
  new AiRefusal(answer, { status: "error", provider });

export const failedAt = (failure: ProviderFailure) =>
  refusedBy(failure.provider, describeProviderFailure(failure));

/**
 * Far more than any screen writes. An AI charges for every word it reads, whatever units the operator counts. Photos and PDFs
 * have a price of their own; other files are words too.
 */
const LONGEST_PROMPT = 100_000;

export const checkLength = (...texts: string[]) =>
  texts.reduce((sum, text) => sum + text.length, 0) > LONGEST_PROMPT
    ? "This is too much text for the AI. Ask about less at a time."
    : null;

export const isUuid = (value: unknown) =>
  /^[\da-f]{8}-([\da-f]{4}-){3}[\da-f]{12}$/i.test(textIn(value));

export const checkRestaurant = ({ restaurant_id }: Fields) =>
  isUuid(restaurant_id) ? null : "Valid restaurant_id is required.";

/** What the visitor of a demo sent along. */
export const demoKey = ({ body }: Job) => ({
  provider: textIn(body.demo_provider).toLowerCase(),
  key: textIn(body.demo_api_key),
  model: textIn(body.demo_model),
  visionModel: textIn(body.demo_vision_model),
});

export const nameOf = (provider: string) =>
  AI_PROVIDER_NAMES[isAiProvider(provider) ? provider : "gemini"];

export function readClaim(reply: unknown): Claim {
  const fields = objectIn(reply);
  return {
    key: fields.configured ? textIn(fields.api_key) : "",
    provider: textIn(fields.provider).toLowerCase(),
    model: textIn(fields.model),
    visionModel: textIn(fields.vision_model),
    imageModel: textIn(fields.image_model),
    videoModel: textIn(fields.video_model),
  };
}

export type Usable = { provider: AiProviderId; key: string; model: string };

/** The default models that make something, by provider. */
export const IMAGE_MODELS: Partial<Record<AiProviderId, string>> = {
  gemini: "gemini-3.1-flash-image",
  openai: "gpt-image-2.6-sunburst",
  grok: "grok-imagine-image",
  minimax: "image-01",
};
export const VIDEO_MODELS: Partial<Record<AiProviderId, string>> = {
  gemini: "gemini-omni-1.1-flash",
  grok: "grok-imagine-video-1.5-lite",
  minimax: "MiniMax-Hailuo-02",
};
export const defaultModelIn = (models: Partial<Record<AiProviderId, string>>, provider: string) =>
  isAiProvider(provider) ? models[provider] : undefined;
