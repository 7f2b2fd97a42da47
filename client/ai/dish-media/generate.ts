/*
 * Makes dish photos and short videos, either in the browser with a key kept there or through the
 * AI gateway. Both functions first ask what the chosen provider can do, then take the direct way
 * if there is a local key, and only otherwise check restaurant, demo and mode. `askForMedia` sorts
 * the gateway's answers into replies, refusals and `Unanswered`. Both ways of making a video end
 * in `waitForVideo`, which survives the last of these and gives up at a refusal.
 */
import { fromBase64 } from "../../../relays/ai/base64";
import { type AiProviderId, isAiProvider } from "../../../relays/ai/providers";
import { isPublicDemo } from "../../core/backend/app-mode";
import { blobToBase64 } from "../../core/files/pictures";
import { isPlainObject } from "../../core/plain-object";
import { AiError, type AiErrorCode, aiErrorMessage } from "../ai-error";
import { resizeImageForAi } from "../files";
import { askAiGateway } from "../gateway";
import {
  type MediaCapability,
  resolveDishPhotoCapability,
  resolveDishVideoCapability,
} from "../media-capability";
import { AI_PROVIDERS } from "../providers";
import { type AiRestaurant, isAiDemoContext, resolveAiMode } from "../settings";

export type DishMediaResult = { blob: Blob; model: string; provider: AiProviderId };
export type MediaProgress = {
  stage: "uploading" | "queued" | "rendering" | "downloading";
  /** Says more than the stage's own words. */
  note?: string;
  /** Only where the provider tells. */
  percent?: number;
};
type UserId = string | null | undefined;
type PhotoRequest = { prompt: string; source?: Blob | null };
/**
 * `source` stays optional in the type, but `generateDishVideo` rejects without one.
 */
type VideoRequest = PhotoRequest & { onProgress?: (progress: MediaProgress) => void };

/** A video takes minutes: it is asked for every five seconds, for ten minutes at most. */
export const MEDIA_POLL_TIMING = { interval: 5000, longest: 600_000 };

const notConfigured = (message: string) => new AiError("not_configured", message);

/** A new menu photo or, from a phone's photo, a better one. Rejects with an `AiError`. */
export async function generateDishPhoto(
  restaurant: AiRestaurant,
  userId: UserId,
  { prompt, source }: PhotoRequest,
): Promise<DishMediaResult> {
  const capability = resolveDishPhotoCapability(restaurant, undefined, userId);
  const { name } = AI_PROVIDERS[capability.provider];
  if (!capability.supported) {
    throw new AiError(
      "model",
      `${name} is currently selected in Settings, and ${name} does not support Dish Photo Generation. Switch your selected provider in Settings → AI assistant to OpenAI, Google Gemini, xAI Grok, or MiniMax.`,
      { provider: capability.provider },
    );
  }
  // Scaled down once for both ways. Without a source the photo stays empty, and the picture is
  // made from the prompt alone.
  const photo = source && (await resizeImageForAi(source, { max: 1536, quality: 0.9 }));
  if (capability.localApiKey) {
    // Loaded only when needed. `direct` itself imports from this module, so a plain import at the
    // top would close a circle.
    const { generateImageDirect } = await import("./direct");
    return generateImageDirect(capability, prompt, photo);
  }
  // These checks concern the gateway alone. With a local key the function has returned by now,
  // even if no restaurant is chosen.
  if (!restaurant?.id) throw notConfigured("Select a restaurant before generating AI photos.");
  if (isPublicDemo()) {
    throw notConfigured(
      "Public Instant Demo runs locally — add a session API key in Settings → AI assistant to generate AI dish photos.",
    );
  }
  const mode = resolveAiMode(restaurant, userId);
  if (mode === "off") throw notConfigured("AI assistant is turned off in Settings → AI assistant.");

  const reply = await askForMedia(
    {
      action: "generate_image",
      restaurant_id: restaurant.id,
      mode,
      expected_provider: capability.provider,
      prompt,
      ...(photo && (await asFields(photo))),
    },
    PHOTO_TEXTS,
  );
  const provider = isAiProvider(reply.provider) ? reply.provider : "gemini";
  const blob = blobIn(reply.image_base64, reply.mime_type, "image/png");
  // A reply can call itself a success and still hold no picture; that must not reach the caller as
  // an empty file.
  if (!blob) throw new AiError("failed", PHOTO_TEXTS.otherwise, { provider });
  return { blob, model: String(reply.model ?? ""), provider };
}

/** A short film from a dish photo. Rejects with an `AiError`. */
export async function generateDishVideo(
  restaurant: AiRestaurant,
  userId: UserId,
  { prompt, source, onProgress }: VideoRequest,
): Promise<DishMediaResult> {
  if (!source) throw new AiError("bad_request", "Pick a dish photo to animate first.");
  const capability = resolveDishVideoCapability(restaurant, undefined, userId);
  if (!capability.supported) throw videoNotOffered(capability);
  // A function, so that no photo is scaled before the checks of the way taken have passed. Each
  // way calls it once.
  const photo = () => resizeImageForAi(source, { max: 1280, quality: 0.88 });
  if (capability.localApiKey) {
    onProgress?.({ stage: "uploading" });
    const { generateVideoDirect } = await import("./direct");
    return generateVideoDirect(capability, prompt, await photo(), onProgress);
  }
  const { name } = AI_PROVIDERS[capability.provider];
  if (isAiDemoContext(restaurant)) {
    throw notConfigured(
      `Enter a ${name} API key in Settings → AI assistant to generate dish videos in demo mode.`,
    );
  }
  if (!restaurant?.id) throw notConfigured("Select a restaurant before generating AI videos.");
  const mode = resolveAiMode(restaurant, userId);
  if (mode === "off") throw notConfigured("AI assistant is turned off in Settings → AI assistant.");

  onProgress?.({ stage: "uploading" });
  // The start and each later question must name the same restaurant and mode.
  const common = { restaurant_id: restaurant.id, mode };
  const started = await askForMedia(
    {
      action: "start_video",
      ...common,
      video_provider: capability.provider,
      video_model: capability.model,
      prompt,
      ...(await asFields(await photo())),
    },
    {
      ...VIDEO_TEXTS,
      otherwise:
        "Could not start dish video generation. Check your video AI key and billing in Settings → AI assistant.",
    },
  );
  // The gateway may have picked another provider or model than the one asked for. What it names is
  // used from here on, so that the questions go to where the job runs. An empty name falls back to
  // the choice made here.
  const provider = isAiProvider(started.provider) ? started.provider : capability.provider;
  const model = String(started.model || capability.model);
  const job = textOf(started.job_id);
  // Without an id nobody could ask for the video later. Only a job that is complete already can do
  // without.
  if (!job && started.status !== "completed") {
    throw new AiError(
      "no_output",
      "The AI video service did not return a job ID. Please try again.",
      { provider },
    );
  }
  // `waitForVideo` calls this once per round. The log id goes along only if the start returned
  // one.
  const watch = async () =>
    askForMedia(
      {
        action: "poll_video",
        ...common,
        video_provider: provider,
        video_model: model,
        job_id: job,
        ...(textOf(started.log_id) && { log_id: textOf(started.log_id) }),
      },
      {
        ...VIDEO_TEXTS,
        otherwise:
          "Could not complete dish video generation. Check your video AI key and billing in Settings → AI assistant.",
      },
    );
  return waitForVideo({ provider, model, started, watch, onProgress });
}

type Waiting = {
  provider: AiProviderId;
  model: string;
  /**
   * The answer to the start, treated as the first reply: if it is complete, `watch` is never
   * called.
   */
  started: Record<string, unknown>;
  watch: () => Promise<Record<string, unknown>>;
  onProgress?: (progress: MediaProgress) => void;
};

/** Neither yes nor no: the gateway wasn't reached, or another server answered in its place. */
export class Unanswered extends AiError {}

/** Asks again and again until the video is there. What nobody answered counts as "still at it": the job is paid for. */
export async function waitForVideo({ provider, model, started, watch, onProgress }: Waiting) {
  const note = `${AI_PROVIDERS[provider].name} is animating your dish photo — this usually takes 1–3 minutes.`;
  const start = Date.now();
  const ask = () =>
    watch().catch((error): Record<string, unknown> => {
      // An empty reply has no status, so the loop reports "rendering", pauses and asks again.
      // Other errors leave the loop and end the wait.
      if (error instanceof Unanswered) return {};
      throw error;
    });
  // The loop has no condition; it ends by returning the video or by throwing.
  for (let reply = started; ; reply = await ask()) {
    if (reply.status === "completed") {
      onProgress?.({ stage: "downloading" });
      const blob = blobIn(reply.video_base64, reply.mime_type, "video/mp4");
      if (blob) return { blob, model: String(reply.model || model), provider };
      // Asking again wouldn't help: the job says it is complete but brought no video.
      throw new AiError("no_output", aiErrorMessage("no_output", provider), { provider });
    }
    const percent = typeof reply.percent === "number" ? reply.percent : undefined;
    // Each stage but "queued" counts as rendering, a missing one too.
    const stage = reply.stage === "queued" ? "queued" : "rendering";
    // The longer note comes with the first reply only, which is recognised by being the same
    // object as `started`.
    onProgress?.({ stage, note: reply === started ? note : undefined, percent });
    await sleep(MEDIA_POLL_TIMING.interval);
    // Checked between the pause and the next question, so none is asked once the limit has passed.
    // A question under way is not cut short, so the whole wait can last longer than `longest`.
    if (Date.now() - start > MEDIA_POLL_TIMING.longest) {
      throw new AiError("timeout", aiErrorMessage("timeout", provider, model), { provider });
    }
  }
}

const sleep = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
/**
 * Makes one empty string of all that is no text, so callers can test it with `||` or `!`. A number
 * counts as missing, too.
 */
const textOf = (value: unknown) => (typeof value === "string" ? value.trim() : "");

async function asFields(photo: Blob) {
  return { source_base64: await blobToBase64(photo), source_mime: photo.type || "image/jpeg" };
}

function blobIn(base64: unknown, type: unknown, otherwise: string): Blob | undefined {
  // Nothing to decode. The callers turn `undefined` into an error of their own.
  if (typeof base64 !== "string" || !base64) return undefined;
  return new Blob([fromBase64(base64)], { type: textOf(type) || otherwise });
}

function videoNotOffered({ provider }: MediaCapability): AiError {
  const { name } = AI_PROVIDERS[provider];
  const message =
    provider === "openai"
      ? "OpenAI is currently selected in Settings. OpenAI handles text, menu scanning, and dish photos, but does not offer video generation (OpenAI discontinued its Sora video API on 24 Sep 2026). To create AI videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax."
      : `${name} is currently selected in Settings, and ${name} does not support video generation. Switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.`;
  return new AiError("model", message, { provider });
}

// What the gateway says ---------------------------------------------------------------------------

type Texts = { late: string; busy: string; otherwise: string };

const PHOTO_TEXTS: Texts = {
  late: "Creating this dish photo took too long. Please try again in a moment, or switch to a faster image model in Settings → AI assistant.",
  busy: "The AI photo service is temporarily busy right now. Please wait a minute and try again.",
  otherwise:
    "Could not create the dish photo right now. Check your AI key and balance in Settings → AI assistant, then try again.",
};
/**
 * Without `otherwise`, because starting a video and asking for it each add their own sentence.
 */
const VIDEO_TEXTS = {
  late: "The AI video service took too long to respond. Please try again in a moment.",
  busy: "The AI video service is temporarily busy right now. Please wait a minute and try again.",
};

/**
 * From the gateway's reasons to the codes of `AiError`. Several reasons can share a code; one that
 * isn't listed becomes "failed".
 */
const CODES: Record<string, AiErrorCode> = {
  not_configured: "not_configured",
  no_credit: "no_credit",
  quota: "no_credit",
  invalid_key: "invalid_key",
  model_unavailable: "model",
  vision_unsupported: "model",
  rate_limited: "rate_limit",
  timeout: "timeout",
  policy: "policy",
};

/** A refusal of the gateway, or of the code that it shares with demos. */
export function mediaError(reply: Record<string, unknown>, otherwise: string): AiError {
  const provider = isAiProvider(reply.provider) ? reply.provider : undefined;
  // A reply with the reason "quota" and the provider "grok" becomes "no_credit". If it brings no
  // `billing_url`, the constructor of `AiError` fills in the provider's own page.
  const code = CODES[textOf(reply.reason)] ?? "failed";
  const billingUrl = textOf(reply.billing_url) || undefined;
  return new AiError(code, textOf(reply.message) || otherwise, { provider, billingUrl });
}

async function askForMedia(body: Parameters<typeof askAiGateway>[0], texts: Texts) {
  // Only a request that got no response at all ends here. A response with an error status goes on
  // below.
  const reply = await askAiGateway(body).catch((error: Error) => {
    const detail = error.message;
    throw new Unanswered(
      "network",
      "Could not reach the AI gateway. Check your internet connection.",
      { detail },
    );
  });
  const parsed: unknown = await reply.json().catch(() => null);
  // A body that isn't a JSON object didn't come from the gateway's own code but, for example, from
  // a proxy before it. The five statuses named here pass as `Unanswered`, so a video is asked for
  // again; with others, such as a 404, the wait ends.
  if (!isPlainObject(parsed)) {
    const { status } = reply;
    if (status === 504 || status === 524) throw new Unanswered("timeout", texts.late);
    if ([500, 502, 503].includes(status)) throw new Unanswered("failed", texts.busy);
    throw new AiError("failed", texts.otherwise);
  }
  // A JSON object is the gateway's own word, so even with status 503 it is a refusal and ends the
  // wait for a video. Both the HTTP status and `ok` have to agree before a reply counts as a
  // success.
  if (!reply.ok || parsed.ok !== true) throw mediaError(parsed, texts.otherwise);
  return parsed;
}
