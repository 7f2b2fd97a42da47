/*
 * Makes dish photos and videos straight from the browser with the visitor's own key. A photo is
 * done in one request, or two if the first attempt with a source picture fails. A video is only
 * begun here; `waitForVideo` then calls `watch` until it is finished. Both pass their work through
 * `refused`, so that callers meet the same `AiError` as on the way through the gateway.
 */
import { AiRefusal } from "../../../relays/ai/action";
import { fromBase64 } from "../../../relays/ai/base64";
import { createPhoto } from "../../../relays/ai/photo";
import { beginVideo, watchVideo } from "../../../relays/ai/video";
import { blobToBase64 } from "../../core/files/pictures";
import { AiError } from "../ai-error";
import type { MediaCapability } from "../media-capability";
import { askFromBrowser } from "../provider-transport";
import { type DishMediaResult, type MediaProgress, mediaError, waitForVideo } from "./generate";

/**
 * For a demo's visitor with a key of their own: this browser does what the gateway does elsewhere, with the
 * same code.
 */

const usableOf = ({ provider, model, localApiKey }: MediaCapability) => ({
  provider,
  model,
  key: localApiKey,
});

/**
 * A blob without a type is passed off as JPEG, as `asFields` does for the gateway.
 */
const asPhoto = async (blob: Blob) => ({
  data: await blobToBase64(blob),
  mime: blob.type || "image/jpeg",
});

/** Refusals are meant for the gateway's answers; here they become errors like all others. */
async function refused<T>(work: Promise<T>): Promise<T> {
  // The refusal's own message serves when its answer holds no text. Other errors pass unchanged,
  // which the second attempt in `generateImageDirect` relies on to read their code.
  return work.catch((error) => {
    if (error instanceof AiRefusal) throw mediaError(error.answer, error.message);
    throw error;
  });
}

export async function generateImageDirect(
  capability: MediaCapability,
  prompt: string,
  source?: Blob | null,
): Promise<DishMediaResult> {
  const { provider, model } = capability;
  const usable = usableOf(capability);
  const photo = source ? await asPhoto(source) : undefined;
  // Called without an argument it leaves out the photo and works from the prompt alone.
  const make = (from?: typeof photo) => refused(createPhoto(askFromBrowser, usable, prompt, from));
  const made = await make(photo).catch((error) => {
    // Not every model of theirs takes a photo to start from.
    const isAboutPhoto = error instanceof AiError && ["failed", "model"].includes(error.code);
    // One more attempt at most: its own failure goes to the caller. Errors such as "no_credit" or
    // "policy" are not tried again.
    if (provider === "grok" && photo && isAboutPhoto) return make();
    throw error;
  });
  const blob = new Blob([fromBase64(made.image_base64)], { type: made.mime_type });
  return { blob, model, provider };
}

export async function generateVideoDirect(
  capability: MediaCapability,
  prompt: string,
  source: Blob,
  onProgress?: (progress: MediaProgress) => void,
): Promise<DishMediaResult> {
  const { provider, model } = capability;
  const work = { ask: askFromBrowser, logId: null, usable: usableOf(capability) };
  const started = await refused(beginVideo(work, prompt, await asPhoto(source)));
  // A reply may be complete at once and need no id, as `waitForVideo` looks at it before it ever
  // calls `watch`.
  const id = String(started.reply.job_id ?? "");
  const watch = async () => (await refused(watchVideo(work, id))).reply;
  return waitForVideo({ provider, model, started: started.reply, watch, onProgress });
}
