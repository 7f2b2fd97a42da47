import {
  type Action,
  AiRefusal,
  checkLength,
  checkRestaurant,
  defaultModelIn,
  demoKey,
  failedAt,
  type Job,
  nameOf,
  type Outcome,
  refusedBy,
  type Usable,
  VIDEO_MODELS,
} from "./action";
import {
  callProvider,
  downloadFrom,
  failureText,
  isHostOf,
  isObject,
  listIn,
  miniMaxStatus,
  objectIn,
  type ProviderReply,
  textIn,
} from "./asking";
import { AI_PROVIDER_BASE_URLS, detectKeyProviderMismatch, isAiProvider } from "./providers";

/**
 * Videos take minutes, longer than a request may last: one request starts the job, and others ask how far it is.
 */

export const startVideo: Action = {
  trace: ["vid_", 16],
  check: (body) =>
    checkRestaurant(body) ??
    (textIn(body.prompt) && textIn(body.source_base64)
      ? checkLength(textIn(body.prompt))
      : "Both a dish photo and video prompt are required."),
  charge: () => ({
    task: "menu_video_generate",
    units: 3,
    refusal: "You do not have permission to generate AI dish videos.",
  }),
  async run(job) {
    const found = await findKey(job);
    if (!found.usable) throw refuseWithoutKey(found);
    const { provider, key, model } = found.usable;
    const name = nameOf(provider);
    const owner = detectKeyProviderMismatch(provider, key);
    if (owner) {
      throw refusedBy(provider, {
        reason: "invalid_key",
        action_hint: "settings",
        provider,
        provider_name: name,
        model,
        message: `Your saved ${name} key looks like a ${nameOf(owner)} key. Open Settings → AI assistant and paste a valid ${name} key.`,
      });
    }
    const data = textIn(job.body.source_base64);
    const mime = /^image\/\w+$/.exec(textIn(job.body.source_mime))?.[0] ?? "image/jpeg";
    const work = { ask: job.ask, logId: job.logId, usable: found.usable };
    return beginVideo(work, textIn(job.body.prompt), { data, mime });
  },
};

export const pollVideo: Action = {
  trace: ["vidpoll_", 12],
  check: (body) =>
    checkRestaurant(body) ??
    (/^[\w.:-]+$/.test(textIn(body.job_id)) ? null : "Valid video job_id is required."),
  async run(job) {
    const { usable } = await findKey(job);
    if (!usable) {
      const message = "Video AI key is no longer configured.";
      throw new AiRefusal({ reason: "not_configured", message }, null);
    }
    return watchVideo({ ask: job.ask, logId: job.logId, usable }, textIn(job.body.job_id));
  },
};

// Whose key --------------------------------------------------------------------------------------

type Found = {
  usable?: Usable;
  /** What the settings name, usable or not. */
  selected: string;
  isMismatch?: boolean;
};

async function findKey(job: Job): Promise<Found> {
  const { body, mode, isDemo, managed, claim } = job;
  const wanted = textIn(body.video_provider).toLowerCase();
  const wantedModel = textIn(body.video_model);
  const found = (provider: string, key: string, model: string): Found => ({
    selected: provider,
    usable: key ? usableWith(provider, key, model) : undefined,
  });
  if (mode === "managed") return found(managed?.provider ?? "", managed?.key ?? "", "");
  if (isDemo) {
    const own = demoKey(job);
    return found(own.provider || wanted, own.key, own.model || wantedModel);
  }
  const media = await claim("media");
  let { provider, key } = media;
  if (!key) {
    const text = await claim("text");
    if (text.key) {
      provider = text.provider;
      // Who chose another provider for videos didn't choose this one.
      if (!media.provider || media.provider === text.provider) key = text.key;
    }
  }
  if (wanted && provider && wanted !== provider) return { selected: provider, isMismatch: true };
  return found(provider, key, wantedModel || media.videoModel);
}

function usableWith(provider: string, key: string, model: string): Usable | undefined {
  const usual = defaultModelIn(VIDEO_MODELS, provider);
  if (!usual || !isAiProvider(provider)) return undefined;
  const isGone = provider === "gemini" && /^veo/i.test(model);
  return { provider, key, model: (!isGone && model) || usual };
}

function refuseWithoutKey({ selected, isMismatch }: Found): AiRefusal {
  const provider = selected || "openai";
  const name = nameOf(provider);
  const refuse = (reason: string, message: string, more = {}) =>
    new AiRefusal(
      { reason, action_hint: "settings", ...more, message },
      { status: "not_configured", provider: selected || null },
    );
  const named = { provider, provider_name: name };
  if (isMismatch) {
    return refuse(
      "error",
      `Your currently selected AI provider in Settings is ${name}. Refresh the page or check Settings → AI assistant.`,
      named,
    );
  }
  if (!defaultModelIn(VIDEO_MODELS, provider)) {
    return refuse(
      "model_unavailable",
      provider === "openai"
        ? "OpenAI is currently selected in Settings. OpenAI handles text, menu photo scanning, and dish photos, but does not offer video generation (OpenAI discontinued its Sora video API on 24 Sep 2026). To generate AI videos, switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax."
        : `${name} is currently selected in Settings, and ${name} does not offer video generation. Switch your selected provider in Settings → AI assistant to Google Gemini, xAI Grok, or MiniMax.`,
      named,
    );
  }
  return refuse(
    "not_configured",
    "No API key is saved for the currently selected video AI provider. Check Settings → AI assistant.",
  );
}

// The providers ----------------------------------------------------------------------------------

type Work = Pick<Job, "ask" | "logId"> & { usable: Usable };
type Photo = { data: string; mime: string };
type Start = (work: Work, prompt: string, photo: Photo) => Promise<Outcome>;
type Poll = (work: Work, id: string) => Promise<Outcome>;

const never = () => Promise.reject(new Error("This provider makes no videos"));
const START: Record<Usable["provider"], Start> = {
  gemini: startGemini,
  grok: startGrok,
  minimax: startMiniMax,
  openai: never,
  openrouter: never,
};
const POLL: Record<Usable["provider"], Poll> = {
  gemini: pollGemini,
  grok: pollGrok,
  minimax: pollMiniMax,
  openai: never,
  openrouter: never,
};

export const beginVideo: Start = (work, ...photo) => START[work.usable.provider](work, ...photo);
export const watchVideo: Poll = (work, id) =>
  POLL[work.usable.provider](work, id).catch((error) => {
    if (error instanceof Unheard) return running(work, "rendering", {});
    throw error;
  });

/** No word came from the provider. It is asked again: the video is being made, and paid for. */
class Unheard extends Error {}

const GEMINI_HEADERS = { "Api-Revision": "2026-05-20" };

const start = ({ ask, usable }: Work, path: string, body: Record<string, unknown>, headers = {}) =>
  callProvider(ask, {
    ...usable,
    url: AI_PROVIDER_BASE_URLS[usable.provider] + path,
    body: { model: usable.model, ...body },
    headers,
    seconds: 30,
  });

async function poll({ ask, usable }: Work, path: string, headers = {}) {
  const reply = await callProvider(ask, {
    ...usable,
    url: AI_PROVIDER_BASE_URLS[usable.provider] + path,
    headers,
    seconds: 25,
    connectSeconds: 12,
  });
  // A server that is busy or stumbles for a moment says nothing about the video either.
  if (reply.transportError || [408, 429].includes(reply.status) || reply.status >= 500) {
    throw new Unheard(reply.transportError || failureText(reply));
  }
  return reply;
}

function fail({ usable }: Work, text: string, status: number, more = {}) {
  const { provider, model } = usable;
  return failedAt({ provider, model, kind: "video", status, text, ...more });
}

function checkReply(work: Work, reply: ProviderReply) {
  if (reply.isOk) return;
  const { status, transportError } = reply;
  throw fail(work, failureText(reply), status, { transportError });
}

const complain = ({ usable }: Work, message: string) =>
  refusedBy(usable.provider, { reason: "error", message });

function running({ usable }: Work, stage: string, more: Record<string, unknown>): Outcome {
  const { provider, model } = usable;
  return {
    provider,
    isRunning: true,
    reply: { status: "processing", stage, provider, model, ...more },
  };
}

const started = (work: Work, stage: string, id: string) =>
  running(work, stage, { job_id: id, log_id: work.logId });

function finished({ usable }: Work, video: string, mime: string): Outcome {
  const { provider, model } = usable;
  const mime_type = /^video\/[\w.+-]+$/.test(mime) ? mime : "video/mp4";
  return {
    provider,
    reply: { status: "completed", video_base64: video, mime_type, provider, model },
  };
}

const lowerCase = (value: unknown) => textIn(value).toLowerCase();

async function startGemini(work: Work, prompt: string, { data, mime }: Photo): Promise<Outcome> {
  const isMarked = /<FIRST_FRAME>|\[# Sources/i.test(prompt);
  const reply = await start(
    work,
    "/interactions",
    {
      input: [
        { type: "image", data, mime_type: mime },
        { type: "text", text: isMarked ? prompt : `<FIRST_FRAME> ${prompt}` },
      ],
      response_format: { type: "video", aspect_ratio: "16:9", duration: "5s" },
      background: true,
    },
    GEMINI_HEADERS,
  );
  checkReply(work, reply);
  const outcome = await readInteraction(work, reply.json);
  if (outcome) return outcome;
  const id = textIn(reply.json.id);
  if (!id) throw complain(work, "Google Gemini did not return a video job ID. Please try again.");
  return started(work, "rendering", id);
}

async function pollGemini(work: Work, id: string): Promise<Outcome> {
  const reply = await poll(work, `/interactions/${encodeURIComponent(id)}`, GEMINI_HEADERS);
  checkReply(work, reply);
  return (await readInteraction(work, reply.json)) ?? running(work, "rendering", {});
}

/** Nothing while the provider is still at it, or while its video doesn't arrive. */
async function readInteraction(work: Work, json: Record<string, unknown>) {
  const status = lowerCase(json.status);
  if (status === "failed" || status === "cancelled") {
    const { hint, text } = interactionError(json);
    throw fail(work, text, hint);
  }
  if (status !== "completed") return undefined;

  const contents = listIn(json.steps)
    .filter(isObject)
    .filter(({ type }) => type === "model_output")
    .flatMap(({ content }) => listIn(content));
  const own = isObject(json.output_video) ? [{ ...json.output_video, type: "video" }] : [];
  const items = [...contents, ...listIn(json.outputs), ...own].filter(isObject);
  const videos = items.filter(({ type }) => type === "video");
  for (const { data, uri, mime_type, mimeType } of videos) {
    const mime = textIn(mime_type) || textIn(mimeType);
    if (textIn(data)) return finished(work, textIn(data), mime);
    const loaded = textIn(uri) && (await downloadFrom(work.ask, textIn(uri), 45, work.usable));
    if (loaded) return finished(work, loaded.base64, mime);
  }
  if (videos.some(({ uri }) => isHostOf(work.usable.provider, textIn(uri)))) return undefined;
  const words = items
    .map(({ text }) => textIn(text))
    .join(" ")
    .trim();
  const isRefusal = /safety|policy|cannot|can't/i.test(words);
  throw fail(work, isRefusal ? `safety: ${words}` : words || "No video output returned.", 400);
}

function interactionError({ errors, error }: Record<string, unknown>) {
  const listed = listIn(errors).filter(isObject);
  const single = isObject(error)
    ? [{ code: error.code ?? error.status, message: error.message ?? JSON.stringify(error) }]
    : [];
  const found = (listed.length ? listed : single).map(({ code, message }) => ({
    code: String(code ?? ""),
    message: String(message ?? ""),
  }));
  const isLimit = found.some(({ code }) =>
    /RESOURCE_EXHAUSTED|too_many_requests|^429$/i.test(code),
  );
  const texts = found.map(({ code, message }) => (code ? `${code}: ${message}` : message));
  const text = texts.join(" | ") || textIn(error) || "Gemini video generation failed.";
  return { hint: isLimit ? 429 : 400, text };
}

async function startGrok(work: Work, prompt: string, { data, mime }: Photo): Promise<Outcome> {
  const reply = await start(work, "/videos/generations", {
    prompt,
    image: { url: `data:${mime};base64,${data}` },
    duration: 6,
    resolution: "720p",
    aspect_ratio: "16:9",
  });
  checkReply(work, reply);
  const id = textIn(reply.json.request_id) || textIn(reply.json.id);
  if (!id) throw complain(work, "xAI Grok did not return a video job ID. Please try again.");
  return started(work, "queued", id);
}

async function pollGrok(work: Work, id: string): Promise<Outcome> {
  const reply = await poll(work, `/videos/${encodeURIComponent(id)}`);
  checkReply(work, reply);
  const { json } = reply;
  const status = lowerCase(json.status);
  if (["failed", "error", "expired", "cancelled"].includes(status)) {
    const { error } = json;
    const said = isObject(error) ? textIn(error.message) || JSON.stringify(error) : textIn(error);
    throw fail(work, said || "Grok video generation failed.", 400);
  }
  const places = [
    objectIn(json.video).url,
    json.video_url,
    json.url,
    objectIn(listIn(json.data)[0]).url,
  ];
  const url = places.map(textIn).find(Boolean);
  if (url && ["", "done", "completed", "succeeded", "success"].includes(status)) {
    const loaded = await downloadFrom(work.ask, url, 45);
    if (loaded) return finished(work, loaded.base64, "video/mp4");
    throw new Unheard("The finished video didn't arrive");
  }
  const percent = typeof json.progress === "number" ? json.progress : null;
  const isWaiting = status === "pending" || status === "queued";
  return running(work, isWaiting ? "queued" : "rendering", { percent });
}

function checkMiniMax(work: Work, reply: ProviderReply, otherwise: string) {
  const { code, message } = miniMaxStatus(reply);
  if (code)
    throw fail(work, message || otherwise, reply.isOk ? 200 : reply.status, { miniMaxCode: code });
}

async function startMiniMax(work: Work, prompt: string, { data, mime }: Photo): Promise<Outcome> {
  const isHailuo = /hailuo/i.test(work.usable.model);
  const reply = await start(work, "/video_generation", {
    prompt,
    first_frame_image: `data:${mime};base64,${data}`,
    prompt_optimizer: true,
    ...(isHailuo && { duration: 6, resolution: "768P" }),
  });
  checkMiniMax(work, reply, "MiniMax video failed.");
  checkReply(work, reply);
  const id = String(reply.json.task_id ?? "").trim();
  if (!id) throw complain(work, "MiniMax did not return a video task ID. Please try again.");
  return started(work, "queued", id);
}

async function pollMiniMax(work: Work, id: string): Promise<Outcome> {
  const reply = await poll(work, `/query/video_generation?task_id=${encodeURIComponent(id)}`);
  checkReply(work, reply);
  checkMiniMax(work, reply, "MiniMax poll failed.");
  const status = textIn(reply.json.status);
  if (status === "Fail") {
    throw fail(work, miniMaxStatus(reply).message || "MiniMax could not create the video.", 400);
  }
  const file = String(reply.json.file_id ?? "").trim();
  if (status !== "Success" || !file) {
    const isWaiting = status === "Queueing" || status === "Preparing";
    return running(work, isWaiting ? "queued" : "rendering", {});
  }
  const found = await poll(work, `/files/retrieve?file_id=${encodeURIComponent(file)}`);
  const url = textIn(objectIn(found.json.file).download_url);
  if (!url) throw complain(work, "MiniMax finished without a download link. Please try again.");
  const loaded = await downloadFrom(work.ask, url, 45);
  if (loaded) return finished(work, loaded.base64, "video/mp4");
  throw new Unheard("The finished video didn't arrive");
}
