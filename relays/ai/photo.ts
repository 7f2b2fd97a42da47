/*
 * Makes a dish photo and returns it as base64 with its type, whichever provider drew it. The
 * action first settles provider, key and model from the managed set-up, the demo's own key or the
 * restaurant's saved choice, and stops at a key that has another provider's form. `createPhoto`
 * needs only these and a way to ask, not the whole job: it builds the request in the provider's
 * dialect, sends it, and turns failures into refusals. Answers differ in shape and may hold just a
 * link, which is downloaded before anything is returned.
 */
import {
  type Action,
  checkLength,
  checkRestaurant,
  defaultModelIn,
  demoKey,
  failedAt,
  IMAGE_MODELS,
  type Job,
  nameOf,
  notConfigured,
  refusedBy,
  type Usable,
} from "./action";
import {
  callProvider,
  downloadFrom,
  failureText,
  isObject,
  listIn,
  miniMaxStatus,
  objectIn,
  textIn,
} from "./asking";
import { fromBase64 } from "./base64";
import {
  AI_PROVIDER_BASE_URLS,
  type AiProviderId,
  detectKeyProviderMismatch,
  isAiProvider,
} from "./providers";

type Photo = { data: string; mime: string };
/**
 * `data` is empty where the provider gave just a link; `createPhoto` then fills it from `url`.
 */
type Made = { data: string; mime: string; url?: string };

/** A dish photo, new or from another photo. */
export const makePhoto: Action = {
  trace: ["img_", 16],
  // The first complaint wins: the restaurant is checked before the prompt, and the length only of
  // a prompt that isn't empty.
  check: (body) =>
    checkRestaurant(body) ??
    (textIn(body.prompt) ? checkLength(textIn(body.prompt)) : "Image prompt is required."),
  charge: () => ({
    task: "menu_photo_generate",
    units: 2,
    refusal: "You do not have permission to generate AI dish photos.",
  }),
  async run(job) {
    const { body, ask } = job;
    const found = await findKey(job);
    const { provider, key } = found;
    // A saved model goes first. `findKey` gives an empty one where it has no image model to name,
    // and then the provider's default steps in.
    const model = found.model || (IMAGE_MODELS[provider] ?? "");
    const name = nameOf(provider);
    // Looked at before anything is sent, so a key that starts with `xai-` while Gemini is selected
    // never goes to Gemini: `owner` is then `grok`, and the message names both.
    const owner = detectKeyProviderMismatch(provider, key);
    if (owner) {
      throw refusedBy(provider, {
        reason: "invalid_key",
        action_hint: "settings",
        provider,
        provider_name: name,
        model,
        message: `Your saved photo AI key looks like a ${nameOf(owner)} key, but ${name} is currently selected. Open Settings → AI assistant and paste your ${name} key (or switch to ${nameOf(owner)} and click Save).`,
      });
    }

    const data = textIn(body.source_base64);
    // Without a source the photo is made from the prompt alone. A type outside the allowed list
    // counts as JPEG.
    const source = data ? { data, mime: imageType(body.source_mime, "image/jpeg") } : undefined;
    const photo = await createPhoto(ask, { provider, key, model }, textIn(body.prompt), source);
    return { provider, reply: { ...photo, provider, model } };
  },
};

/**
 * Resolves only with picture data that isn't empty; whatever else happens is thrown. The request
 * may take 50 seconds, and a download after it 30 more.
 */
export async function createPhoto(
  ask: Job["ask"],
  { provider, key, model }: Usable,
  prompt: string,
  source?: Photo,
) {
  const request = photoRequest(provider, model, prompt, source);
  const url = AI_PROVIDER_BASE_URLS[provider] + request.path;
  const reply = await callProvider(ask, { provider, key, url, body: request.body, seconds: 50 });
  const { code, message } = miniMaxStatus(reply);
  const failure = { provider, model, kind: "image" as const, miniMaxCode: code };
  if (!reply.isOk) {
    const { status, transportError } = reply;
    throw failedAt({ ...failure, status, transportError, text: failureText(reply) });
  }
  // MiniMax can report a failure inside an answer that HTTP calls a success. The status is
  // therefore passed on as 200, and the code tells what went wrong.
  if (code) {
    throw failedAt({ ...failure, status: 200, text: message || "MiniMax image request failed." });
  }

  const made = photoIn(provider, reply.json);
  if (!made.data && made.url) {
    // A failed download leaves `data` empty and so ends in the refusal below. The type that the
    // download names replaces the expected one only if it is an allowed picture type.
    const loaded = await downloadFrom(ask, made.url, 30);
    made.data = loaded?.base64 ?? "";
    made.mime = imageType(loaded?.type, made.mime);
  }
  if (!made.data) {
    const text = "The AI provider did not return an image. Please try again.";
    throw refusedBy(provider, { reason: "error", message: text });
  }
  return { image_base64: made.data, mime_type: made.mime };
}

/** What is named as a picture becomes one on our pages: nothing else may. */
const imageType = (given: unknown, otherwise: string) =>
  /^image\/(png|jpeg|webp|gif|avif)$/.test(textIn(given)) ? textIn(given) : otherwise;

/**
 * Finds a key for a provider that has an entry in `IMAGE_MODELS`, or throws a refusal that says
 * what to change. Managed and demo jobs are settled without a claim; the others claim the media
 * settings first and the text settings only when those hold no key.
 */
async function findKey(job: Job): Promise<{ provider: AiProviderId; key: string; model: string }> {
  const { body, mode, isDemo, managed, claim } = job;
  if (mode === "managed") {
    const provider = managed?.provider;
    if (managed && isAiProvider(provider) && IMAGE_MODELS[provider]) {
      // The empty model makes `run` take the provider's default image model.
      return { provider, key: managed.key, model: "" };
    }
    throw notConfigured(
      "Configure an image-capable AI provider (Gemini, OpenAI, Grok, or MiniMax) in Settings → AI assistant to generate dish photos.",
    );
  }
  if (isDemo) {
    const own = demoKey(job);
    // A demo key without a named provider is taken for one of Gemini.
    const provider = own.provider || "gemini";
    if (own.key && isAiProvider(provider) && IMAGE_MODELS[provider]) return { ...own, provider };
    throw notConfigured(
      "Add an image-capable AI key (Gemini, OpenAI, Grok, or MiniMax) in Settings → AI assistant.",
    );
  }

  const media = await claim("media");
  let found = { provider: media.provider, key: media.key, model: media.imageModel };
  // The key for texts may stand in for a missing photo key, but only with a provider that can make
  // pictures. With no media provider, or the same one, it is borrowed and its text model dropped.
  // With OpenAI chosen for photos and a key saved only for Gemini texts, `found` stays at OpenAI
  // without a key and ends in the last refusal.
  if (!media.key) {
    const text = await claim("text");
    const name = nameOf(text.provider);
    if (text.key && !defaultModelIn(IMAGE_MODELS, text.provider)) {
      throw refusedBy(text.provider, {
        reason: "model_unavailable",
        action_hint: "settings",
        provider: text.provider,
        provider_name: name,
        message: `${name} is currently selected in Settings, and ${name} does not support Dish Photo Generation. Switch your selected provider in Settings → AI assistant to OpenAI, Google Gemini, xAI Grok, or MiniMax.`,
      });
    }
    // Who chose another provider for photos didn't choose this one.
    if (!media.provider || media.provider === text.provider) found = { ...text, model: "" };
  }
  // The page may still show a provider that has since been changed. The comparison needs a found
  // key, so that a missing key gets its own message at the end.
  const expected = textIn(body.expected_provider).toLowerCase();
  if (found.key && expected && expected !== found.provider) {
    throw refusedBy(found.provider, {
      reason: "error",
      action_hint: "settings",
      provider: found.provider,
      message: `Your active AI provider in Settings is ${nameOf(found.provider)}. Refresh the page or verify your selected provider in Settings → AI assistant.`,
    });
  }
  const { provider, key, model } = found;
  if (key && isAiProvider(provider) && IMAGE_MODELS[provider]) return { provider, key, model };
  throw notConfigured(
    "No API key is saved for the currently selected photo AI provider. Check Settings → AI assistant.",
  );
}

/**
 * Gives the path below the provider's base URL and the body in its dialect. What is neither
 * Gemini, MiniMax nor Grok gets OpenAI's form.
 */
function photoRequest(provider: AiProviderId, model: string, prompt: string, given?: Photo) {
  // This one only makes new photos.
  const source = /^dall-e-3/i.test(model) ? undefined : given;
  const dataUrl = source && `data:${source.mime};base64,${source.data}`;
  if (provider === "gemini") {
    const photo = source && { inline_data: { mime_type: source.mime, data: source.data } };
    return {
      path: `/models/${encodeURIComponent(model)}:generateContent`,
      body: {
        contents: [{ role: "user", parts: [...(photo ? [photo] : []), { text: prompt }] }],
        generationConfig: {
          responseModalities: ["TEXT", "IMAGE"],
          imageConfig: { aspectRatio: "1:1" },
        },
      },
    };
  }
  if (provider === "minimax") {
    return {
      path: "/image_generation",
      body: {
        model,
        prompt,
        aspect_ratio: "1:1",
        response_format: "base64",
        n: 1,
        prompt_optimizer: true,
      },
    };
  }
  // With a source the photo is edited, without one it is generated; Grok and OpenAI share both
  // paths.
  const path = source ? "/images/edits" : "/images/generations";
  if (provider === "grok") {
    const more = dataUrl ? { image: { url: dataUrl } } : { n: 1 };
    return { path, body: { model, prompt, ...more, response_format: "b64_json" } };
  }
  // Only the DALL-E models are asked for base64 by name: OpenAI's GPT image models send it anyway
  // and don't accept this field.
  const fields = {
    model,
    prompt,
    size: "1024x1024",
    ...(/^dall-e/i.test(model) && { response_format: "b64_json" }),
  };
  if (!source) return { path, body: { ...fields, n: 1 } };
  // An edit at OpenAI goes as a form with the picture as a file. Form values are text, hence `n`
  // as "1" here and as a number in the JSON body above.
  const form = new FormData();
  for (const [name, value] of Object.entries({ ...fields, n: "1" })) form.set(name, value);
  form.set("image", new Blob([fromBase64(source.data)], { type: source.mime }), "dish.jpg");
  return { path, body: form };
}

/**
 * Brings the answers into one shape without throwing for a missing picture: `data` is then empty,
 * and `createPhoto` decides what follows.
 */
function photoIn(provider: AiProviderId, json: Record<string, unknown>): Made {
  if (provider === "gemini") {
    const parts = listIn(objectIn(objectIn(listIn(json.candidates)[0]).content).parts);
    // The request allows text beside the picture, so the picture needn't be the first part: the
    // first one with data is taken. Both spellings of the field are read.
    const pictures = parts
      .filter(isObject)
      .map(({ inlineData, inline_data }) => objectIn(inlineData ?? inline_data));
    const picture = pictures.find(({ data }) => textIn(data)) ?? {};
    const type = picture.mimeType ?? picture.mime_type;
    return { data: textIn(picture.data), mime: imageType(type, "image/png") };
  }
  if (provider === "minimax") {
    const { image_base64, image_urls } = objectIn(json.data);
    // One picture was asked for, so the first entry of each list is enough.
    const [data, url] = [image_base64, image_urls].map((list) => textIn(listIn(list)[0]));
    return { data: data ?? "", mime: "image/jpeg", url };
  }
  const { b64_json, url } = objectIn(listIn(json.data)[0]);
  // An assumption by provider, since no type is read from this answer; a download may correct it.
  const mime = provider === "grok" ? "image/jpeg" : "image/png";
  return { data: textIn(b64_json), mime, url: textIn(url) };
}
