import {
  type Action,
  type CentralPrompt,
  checkLength,
  checkRestaurant,
  demoKey,
  failedAt,
  type Job,
  nameOf,
  notConfigured,
  refusedBy,
  type Usable,
} from "./action";
import {
  callProvider,
  failureText,
  isObject,
  listIn,
  miniMaxStatus,
  objectIn,
  type ProviderReply,
  textIn,
} from "./asking";
import { recommendedTextModel } from "./provider-errors";
import {
  AI_PROVIDER_BASE_URLS,
  type AiProviderId,
  detectKeyProviderMismatch,
  isAiProvider,
  isAiTask,
  isMediaModelName,
  ONLY_JSON,
} from "./providers";

const DEFAULT_MODELS: Record<AiProviderId, string> = {
  gemini: "gemini-3.5-flash-lite",
  openai: "gpt-6.1-terra",
  grok: "grok-4",
  minimax: "MiniMax-M2",
  openrouter: "openai/gpt-6.1-terra",
};
/** Quick ones that most keys may use. */
const FALLBACK_MODELS: Record<AiProviderId, string[]> = {
  openai: ["gpt-6.1-terra", "gpt-6-luna", "gpt-4o-mini"],
  gemini: ["gemini-3.5-flash-lite", "gemini-3.1-flash-lite"],
  grok: ["grok-4", "grok-3-mini"],
  openrouter: ["openai/gpt-6.1-terra", "google/gemini-3.5-flash-lite", "openai/gpt-4o-mini"],
  minimax: [],
};

/** An operator's choice counts where the provider has that model. */
const MODELS_OF: Partial<Record<AiProviderId, RegExp>> = {
  gemini: /^gemini-/,
  openai: /^(gpt|o\d)/,
};

export const defaultTextModelOf = (provider: string) =>
  isAiProvider(provider) ? DEFAULT_MODELS[provider] : "";

type AiFile = { mime: string; data: string; name: string };
/** What the page asks the AI. */
type Question = {
  system: string;
  prompt: string;
  wantsJson: boolean;
  searchesWeb: boolean;
  maxTokens?: number;
  files: AiFile[];
  /** Of models that take one. */
  temperature: number;
};

const INPUT = "{{input}}";

/** An operator changes how the AI is asked; what it is asked about, and in which form it answers, stays the task's. */
function askedCentrally(question: Question, central?: CentralPrompt | null): Question {
  if (!central) return question;
  const { template, temperature } = central;
  const prompt = template.includes(INPUT)
    ? template.replaceAll(INPUT, () => question.prompt)
    : `${template}\n\n${question.prompt}`;
  const system = question.wantsJson ? `${central.system} ${ONLY_JSON}` : central.system;
  return { ...question, system, prompt, temperature };
}

function readQuestion({ built }: Record<string, unknown>): Question {
  const { system, prompt, json, webSearch, maxTokens, files } = objectIn(built);
  const limit = textIn(maxTokens) || typeof maxTokens === "number" ? Number(maxTokens) : Number.NaN;
  return {
    system: textIn(system),
    prompt: textIn(prompt),
    wantsJson: Boolean(json),
    searchesWeb: Boolean(webSearch),
    maxTokens: Number.isFinite(limit)
      ? Math.min(32_768, Math.max(512, Math.trunc(limit)))
      : undefined,
    files: listIn(files)
      .filter(isObject)
      .map(({ mime, data, name }) => ({
        mime: textIn(mime),
        data: textIn(data),
        name: textIn(name),
      }))
      .filter(({ mime, data }) => mime && data),
    temperature: 0.15,
  };
}

export const textTask: Action = {
  trace: ["ai_", 16],
  check(body) {
    if (!isAiTask(textIn(body.task))) return "Unsupported AI task.";
    const { system, prompt, files } = readQuestion(body);
    const words = files.filter(({ mime }) => !/^image\/|^application\/pdf$/i.test(mime));
    return (
      checkRestaurant(body) ??
      (system && prompt ? null : "Prompt payload is incomplete.") ??
      checkLength(system, prompt, ...words.map(({ data }) => data))
    );
  },
  charge: (body) => ({
    task: textIn(body.task),
    units: readQuestion(body).files.length ? 2 : 1,
    promptHash:
      textIn(body.prompt_hash)
        .replace(/[^\da-f]/gi, "")
        .slice(0, 64) || null,
    refusal: "You do not have permission to run AI tools for this restaurant.",
  }),
  async run(job) {
    const question = askedCentrally(readQuestion(job.body), job.central);
    const { provider, key, model } = await findModel(job, question.files.length > 0);
    const describe = { provider, provider_name: nameOf(provider), model };
    const refuse = (reason: string, message: string) =>
      refusedBy(provider, { reason, action_hint: "settings", ...describe, message });

    if (isMediaModelName(model)) {
      throw refuse(
        "vision_unsupported",
        `The selected model (${model}) is an Image/Video generator and cannot read menu text or photos. Open Settings → AI assistant and choose a Vision (Image → Text) model like ${recommendedTextModel(provider)}.`,
      );
    }
    const owner = detectKeyProviderMismatch(provider, key);
    if (owner) {
      const name = nameOf(provider);
      throw refuse(
        "invalid_key",
        `Your saved AI key looks like a ${nameOf(owner)} key, but ${name} is currently selected. Open Settings → AI assistant and paste your ${name} key (or switch to ${nameOf(owner)} and click Save).`,
      );
    }
    if (provider === "minimax" && question.files.length > 0) {
      throw refuse(
        "vision_unsupported",
        "MiniMax cannot read menu photos or PDFs. Open Settings → AI assistant and choose Google Gemini, OpenAI, or xAI Grok instead.",
      );
    }

    const answered = await askWithFallback(job, { provider, key, model }, question);
    const { reply } = answered;
    const failure = { provider, model: answered.model, kind: "text" as const };
    const miniMax = miniMaxStatus(reply);
    if (!reply.isOk) {
      throw failedAt({
        ...failure,
        status: reply.status,
        text: failureText(reply),
        transportError: reply.transportError,
        miniMaxCode: miniMax.code,
      });
    }
    if (provider === "minimax" && miniMax.code) {
      const text = miniMax.message || "MiniMax request failed.";
      throw failedAt({ ...failure, status: 200, text, miniMaxCode: miniMax.code });
    }
    const text = answerOf(provider, reply);
    if (!text) {
      throw refusedBy(provider, {
        reason: "error",
        message: "The AI provider returned an empty response. Please try again.",
      });
    }
    return { provider, reply: { text, provider, model: answered.model } };
  },
};

/** Whose key and which model the restaurant's mode leads to. */
async function findModel(job: Job, hasFiles: boolean): Promise<Usable> {
  const found = await findKey(job);
  const provider = isAiProvider(found.provider) ? found.provider : "gemini";
  const chosen = (hasFiles && found.visionModel) || found.model;
  // A restaurant that pays for its AI has chosen a model itself.
  const central = job.mode === "managed" && job.central ? job.central.model : "";
  const model = MODELS_OF[provider]?.test(central) ? central : chosen;
  return { provider, key: found.key, model: model || DEFAULT_MODELS[provider] };
}

async function findKey(job: Job) {
  if (job.mode === "managed") {
    if (job.managed) return { ...job.managed, visionModel: "" };
    throw notConfigured(
      "Dizodad Managed AI is not configured on this server yet (deploy/ai-managed.env). Switch to Advanced Provider mode in Settings → AI assistant to use your own API key.",
    );
  }
  if (job.isDemo) {
    const own = demoKey(job);
    if (own.key) return own;
    throw notConfigured(
      "Add a session API key in Settings → AI assistant to use Advanced Provider mode in demo.",
    );
  }
  const claim = await job.claim("text");
  if (claim.key) return claim;
  throw notConfigured(
    "No provider API key is saved on the server for this restaurant yet. Configure it in Settings → AI assistant.",
  );
}

function answerOf(provider: AiProviderId, { json }: ProviderReply): string {
  if (provider === "gemini") {
    const parts = listIn(objectIn(objectIn(listIn(json.candidates)[0]).content).parts);
    return parts
      .filter(isObject)
      .map(({ text, thought }) => (typeof text === "string" && !thought ? text : ""))
      .join("")
      .trim();
  }
  const { content } = objectIn(objectIn(listIn(json.choices)[0]).message);
  return textIn(content)
    .replace(/<think>[\s\S]*?<\/think>/gi, "")
    .trim();
}

// Asking --------------------------------------------------------------------------------------

type Body = Record<string, unknown>;

function bodyFor(provider: AiProviderId, model: string, question: Question): Body {
  return provider === "gemini" ? geminiBody(model, question) : chatBody(provider, model, question);
}

function geminiBody(model: string, question: Question): Body {
  const { system, prompt, files, searchesWeb } = question;
  const pictures = files.map(({ mime, data }) => ({ inline_data: { mime_type: mime, data } }));
  return {
    systemInstruction: { parts: [{ text: system }] },
    contents: [{ role: "user", parts: [...pictures, { text: prompt }] }],
    generationConfig: geminiConfig(model, question),
    ...(searchesWeb && { tools: [{ google_search: {} }] }),
  };
}

function geminiConfig(model: string, question: Question): Body {
  const { maxTokens, wantsJson, searchesWeb, temperature } = question;
  const id = model.trim().toLowerCase();
  const isLite = id.includes("flash-lite");
  const isRecent = /gemini-[34]/.test(id);
  // These think and answer within one limit.
  const isThinker = /gemini-3\.[6-9]|gemini-4/.test(id) && !isLite;
  const thinking = /gemini-3\.[5-9]-flash-lite/.test(id)
    ? { thinkingLevel: "MINIMAL" }
    : isRecent && !isLite
      ? { thinkingLevel: "LOW" }
      : id.includes("gemini-2.5")
        ? { thinkingBudget: 0 }
        : undefined;
  return {
    ...(!isRecent && { temperature }),
    ...(maxTokens && { maxOutputTokens: isThinker ? Math.max(24_576, maxTokens) : maxTokens }),
    ...(wantsJson && !searchesWeb && { responseMimeType: "application/json" }),
    ...(thinking && { thinkingConfig: thinking }),
  };
}

/** The models that reason take an effort in place of a temperature. */
const isReasoner = (model: string) => /^(o\d|gpt-[56]|terra|luna|sol|astra)/i.test(model);

function effortFor(provider: AiProviderId, model: string, { temperature }: Question): Body {
  if (!isReasoner(model)) return { temperature };
  return provider === "openai" ? { reasoning_effort: "low" } : {};
}

function chatBody(provider: AiProviderId, model: string, question: Question): Body {
  const { system, prompt, files, maxTokens, wantsJson } = question;
  const parts = files.map(({ mime, data, name }) => {
    const url = `data:${mime};base64,${data}`;
    return mime === "application/pdf"
      ? { type: "file", file: { filename: name || "document.pdf", file_data: url } }
      : { type: "image_url", image_url: { url, detail: "high" } };
  });
  const limit = provider === "openai" ? "max_completion_tokens" : "max_tokens";
  return {
    model,
    messages: [
      { role: "system", content: system },
      {
        role: "user",
        content: files.length ? [...parts, { type: "text", text: prompt }] : prompt,
      },
    ],
    ...(maxTokens && { [limit]: maxTokens }),
    ...effortFor(provider, model, question),
    ...(wantsJson && provider !== "minimax" && { response_format: { type: "json_object" } }),
  };
}

/**
 * Asks the chosen model, once more without what it refuses to be told, and then quicker ones. All of it fits
 * into the minute after which web servers on the way give up.
 */
async function askWithFallback(job: Job, usable: Usable, question: Question) {
  const { provider, key } = usable;
  const isGemini = provider === "gemini";
  const start = job.now();
  const secondsPassed = () => (job.now() - start) / 1000;
  let { model } = usable;
  let body = bodyFor(provider, model, question);

  const send = (seconds: number) => {
    const path = isGemini
      ? `/models/${encodeURIComponent(model)}:generateContent`
      : "/chat/completions";
    const url = AI_PROVIDER_BASE_URLS[provider] + path;
    return callProvider(job.ask, { provider, key, url, body, seconds });
  };

  const isHeavy = isGemini && !model.toLowerCase().includes("flash-lite");
  let reply = await send(isHeavy ? 28 : 46);
  if (reply.status === 400) {
    const plainer = isGemini ? withoutGeminiExtras(body, question) : withoutNamed(body, reply.text);
    if (plainer) {
      body = plainer;
      reply = await send(isGemini ? 28 : 42);
    }
  }

  const isStuck =
    [0, 403, 404, 502, 503, 529].includes(reply.status) ||
    (isGemini && question.wantsJson && reply.isOk && isCutOff(reply));
  if (!isStuck || secondsPassed() >= 34) return { reply, model };
  // What was cut off still holds whatever came before the cut.
  const first = { reply, model };
  for (const next of FALLBACK_MODELS[provider]) {
    if (next.toLowerCase() === model.toLowerCase()) continue;
    if (secondsPassed() >= 42) break;
    model = next;
    body = bodyForNext(body, provider, model, question);
    reply = await send(Math.min(30, Math.max(14, Math.floor(52 - secondsPassed()))));
    if (reply.isOk || [401, 402, 429].includes(reply.status)) break;
  }
  return !reply.isOk && first.reply.isOk && answerOf(provider, first.reply)
    ? first
    : { reply, model };
}

/** What the model before refused to be told stays out. */
function bodyForNext(before: Body, provider: AiProviderId, model: string, question: Question) {
  if (provider === "gemini") {
    const searchesWeb = question.searchesWeb && "tools" in before;
    return geminiBody(model, { ...question, searchesWeb });
  }
  const { temperature, reasoning_effort, ...rest } = before;
  return { ...rest, model, ...effortFor(provider, model, question) };
}

function withoutGeminiExtras(body: Body, { wantsJson }: Question): Body | undefined {
  const { tools, generationConfig, ...rest } = body;
  const { thinkingConfig, temperature, ...config } = objectIn(generationConfig);
  if (!tools && !thinkingConfig && temperature === undefined) return undefined;
  return {
    ...rest,
    generationConfig: { ...config, ...(wantsJson && { responseMimeType: "application/json" }) },
  };
}

function withoutNamed(body: Body, complaint: string): Body | undefined {
  const refused = ["reasoning_effort", "temperature", "response_format"].filter(
    (name) => name in body && complaint.includes(name),
  );
  if (!refused.length) return undefined;
  return Object.fromEntries(Object.entries(body).filter(([name]) => !refused.includes(name)));
}

function isCutOff(reply: ProviderReply): boolean {
  const text = answerOf("gemini", reply);
  if (!text) return true;
  if (objectIn(listIn(reply.json.candidates)[0]).finishReason !== "MAX_TOKENS") return false;
  try {
    JSON.parse(text);
    return false;
  } catch {
    return true;
  }
}
