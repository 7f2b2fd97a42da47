/*
 * Finds out whether a provider accepts a key and whether the account can pay, and puts both into
 * one result for the settings. `testAiProviderKey` first makes a request that a wrong key fails,
 * then `checkCredit` asks a model for a single token. These helpers report trouble by throwing an
 * `AiError`, and one catch turns it into a result. OpenRouter goes its own way: its key endpoint
 * tells validity and balance at once, so no model is asked.
 */
import type { AiProviderId } from "../../relays/ai/providers";
import { isPlainObject } from "../core/plain-object";
import {
  AiError,
  type AiErrorCode,
  aiErrorMessage,
  classifyProviderResponseError,
  miniMaxError,
} from "./ai-error";
import { forgetModelLists, listProviderModels } from "./model-lists";
import { pickDefaultModel } from "./models";
import { askProvider, providerGetJson, readReply } from "./provider-transport";
import { AI_PROVIDERS } from "./providers";

/**
 * `code` is "ok" exactly when `ok` is true; otherwise it names the reason.
 */
export type AiKeyTestResult = {
  ok: boolean;
  code: AiErrorCode | "ok";
  /** For the user. */
  message: string;
  /**
   * The underlying error text, where there is one, beside the sentence meant for the user.
   */
  detail?: string;
  /**
   * Set for an account without credit, or when the error brings a page of its own.
   */
  billingUrl?: string;
  /**
   * Ready for display, such as "$3.50 left". Only OpenRouter's check fills it, and only if the
   * reply holds a figure.
   */
  balance?: string;
};

/** Whether a provider takes the key, and whether there is credit, for the price of one word. Never rejects. */
export async function testAiProviderKey(
  provider: AiProviderId,
  typedKey: string,
): Promise<AiKeyTestResult> {
  // Pasted keys often bring blanks or a line break along. The trimmed key is used from here on.
  const key = typedKey.trim();
  if (!key) return { ok: false, code: "invalid_key", message: "Enter an API key first." };
  const { name, billingUrl } = AI_PROVIDERS[provider];
  // Stands before the listing below, because there the request itself is the test of the key.
  forgetModelLists(provider, key);
  try {
    // The await matters: a promise returned without it would reject outside this try, and the
    // function would reject too.
    if (provider === "openrouter") return await testOpenRouterKey(key);
    if (provider === "minimax") await checkMiniMaxKey(key);
    else await listProviderModels(provider, key, "text");
    // Google's list is refused to a wrong key, and its free tier has no credit to run out.
    if (provider !== "gemini") await checkCredit(provider, key);
    // Reached only if none of the checks threw.
    return { ok: true, code: "ok", message: `Connected to ${name}. Key is valid.` };
  } catch (error) {
    if (error instanceof AiError) {
      const { code, message, detail } = error;
      // The error's own page goes first. The provider's general billing page is added for missing
      // credit only, since paying wouldn't help against a wrong key.
      const page = error.billingUrl ?? (code === "no_credit" ? billingUrl : undefined);
      return { ok: false, code, message, detail, billingUrl: page };
    }
    // Whatever isn't an `AiError` says nothing certain about the key, so it is reported as
    // "failed" and not as an invalid key.
    const detail = (error as Error).message;
    return { ok: false, code: "failed", message: `Could not test the ${name} key.`, detail };
  }
}

async function testOpenRouterKey(key: string): Promise<AiKeyTestResult> {
  const provider = "openrouter";
  const { name, billingUrl } = AI_PROVIDERS[provider];
  // If the first path fails for another reason than a wrong key, the second one is tried. If that
  // fails too, its error goes up to `testAiProviderKey`.
  const { data } = await providerGetJson({ provider, key, path: "/key" }).catch((error) => {
    // A refused key is a final answer, so no second request is spent on it.
    if (error instanceof AiError && error.code === "invalid_key") throw error;
    return providerGetJson({ provider, key, path: "/auth/key" });
  });
  // If `data` is no object, all three fields are undefined. The key then counts as working,
  // without a balance.
  const { limit_remaining, limit, usage } = isPlainObject(data) ? data : {};
  // The stated remainder comes first. Otherwise it is the limit less the usage, with a missing
  // usage as 0: 10 - 12 gives -2. Without a numeric limit it stays undefined, which means unknown
  // and not empty.
  const left =
    typeof limit_remaining === "number"
      ? limit_remaining
      : typeof limit === "number"
        ? limit - Number(usage ?? 0)
        : undefined;
  // Undefined has to be told from 0 here: a key without a figure passes, and one with nothing left
  // doesn't. An overdrawn -2 is shown as "$0.00".
  if (left !== undefined && left <= 0) {
    const message = `${name} key works, but there is no credit left.`;
    return { ok: false, code: "no_credit", message, billingUrl, balance: "$0.00" };
  }
  const balance = left === undefined ? undefined : `$${left.toFixed(2)} left`;
  return { ok: true, code: "ok", message: `Connected to ${name}.`, balance };
}

/** MiniMax lists no models. A question for a video that isn't there still tells whether it knows the key. */
async function checkMiniMaxKey(key: string) {
  // Returns quietly if the key is known and throws if it isn't. Credit is left to `checkCredit`.
  const provider = "minimax";
  const response = await askProvider({ provider, key, path: "/query/video_generation?task_id=0" });
  // The body is read whatever the status, because MiniMax can put an error code into a reply with
  // status 200.
  const error = miniMaxError(await readReply(response));
  // Any other error, such as one about the absent video, means that the key was recognised. A
  // status of 401 counts as a wrong key even if the body doesn't say so.
  if (error?.code !== "invalid_key" && response.status !== 401) return;
  const message = aiErrorMessage("invalid_key", provider);
  throw new AiError("invalid_key", message, { provider, detail: error?.detail });
}

/**
 * In order of preference: the first one that the key may use is taken.
 */
const CHEAP_OPENAI_MODELS = ["gpt-4o-mini", "gpt-4.1-nano", "gpt-4.1-mini"];

/**
 * Asks for the shortest possible answer and throws only if the reply speaks against the account or
 * the key.
 */
async function checkCredit(provider: AiProviderId, key: string) {
  // A failed listing is no verdict here and becomes an empty list, from which `pickDefaultModel`
  // may still choose a model.
  const models = await listProviderModels(provider, key, "text").catch((): string[] => []);
  // For providers other than OpenAI nothing is found, and the default model is used.
  const cheap = CHEAP_OPENAI_MODELS.find((id) => provider === "openai" && models.includes(id));
  const model = cheap ?? pickDefaultModel(provider, "text", models);
  // Without a model nothing can be asked. The credit stays untested and the key keeps its good
  // result.
  if (!model) return;
  // OpenAI's newer models refuse `max_tokens`, while the other providers are asked with that name.
  const limit = provider === "openai" ? "max_completion_tokens" : "max_tokens";
  const body = { model, messages: [{ role: "user", content: "Hi" }], [limit]: 1 };
  const response = await askProvider({ provider, key, path: "/chat/completions", body });
  // A reply with status 200 is searched for an error only with MiniMax. Its code 1008 there leads
  // to "no_credit", though the request seems to have succeeded. An "invalid_key" counts only with
  // a failed status.
  const error = response.ok
    ? provider === "minimax" && miniMaxError(await readReply(response), model)
    : await classifyProviderResponseError(provider, response, model);
  // Too many words, a busy model: none of it speaks against the key.
  if (error && (error.code === "no_credit" || (!response.ok && error.code === "invalid_key"))) {
    // Ends up in the catch of `testAiProviderKey`, which adds the billing page.
    throw error;
  }
}
