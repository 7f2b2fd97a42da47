/*
 * Takes a task from a screen to a checked answer or a failure with a sentence for the user. The
 * input is built into a prompt first, then the session and restaurant decide the mode and whose
 * key is used, and only then is the gateway asked, or the browser itself in the public demo. The
 * reply is parsed for its task and searched for figures that the facts don't contain. Each step
 * returns early with the same failure shape, so later steps can rely on the earlier ones. The
 * helpers for trace ids, hashing and redaction serve the request's bookkeeping.
 */
import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";
import { type AiTask, isAiTask } from "../../relays/ai/providers";
import { isPublicDemo } from "../core/backend/app-mode";
import { APP_ENV } from "../core/backend/environments";
import { supabase } from "../core/backend/supabase";
import { isPlainObject } from "../core/plain-object";
import { askAiGateway, isGatewayAnswer } from "./gateway";
import {
  type AiFailure,
  type AiFailureReason,
  classifyAiGatewayError,
  redactSecrets,
} from "./gateway-errors";
import { type AiRestaurant, isAiDemoContext, resolveAiMode, resolveAiSettings } from "./settings";
import {
  type AiTaskInput,
  type AiTaskOutput,
  buildAiTaskRequest,
  parseAiTaskOutput,
} from "./tasks";
import { type AiFact, findUncitedFigures } from "./tasks/questions";
import { AiTaskInputError } from "./tasks/reading";

/**
 * Check `ok` first: it tells TypeScript which of the two shapes is at hand.
 */
export type AiTaskResult<Task extends AiTask = AiTask> =
  { ok: true; output: AiTaskOutput<Task>; traceId: string } | AiFailure;

type Run<Task extends AiTask> = {
  restaurantId: string;
  task: Task;
  input: AiTaskInput<Task>;
  /** Ends the request when the user stops or leaves. */
  signal?: AbortSignal;
};

/** The one way in which screens ask the AI. Never rejects: a failure carries a message for the user. */
export async function runAiTask<Task extends AiTask>(run: Run<Task>): Promise<AiTaskResult<Task>> {
  const traceId = newAiTraceId();
  const { restaurantId, task, input, signal } = run;
  if (!restaurantId?.trim()) return fail("A restaurant must be selected first.");
  if (!isAiTask(task)) return fail("Unsupported AI task.");
  // Comes before the session and restaurant are looked up, so bad input costs no request.
  const built = attempt(() => buildAiTaskRequest(task, input), "Invalid AI task input.");
  if (!built.ok) return built;

  // A session that can't be read counts as signed out.
  const session = await supabase.auth
    .getSession()
    .then(({ data }) => data.session)
    .catch(() => null);
  const userId = session?.user.id;
  const restaurant = await findRestaurant(restaurantId);
  const mode = resolveAiMode(restaurant, userId);
  if (mode === "off") {
    return fail(
      "AI assistant is turned off for this restaurant in Settings → AI assistant.",
      "not_configured",
    );
  }
  // Stays undefined for a restaurant outside demo mode, and the checks and fields below depend on
  // that.
  const own = isAiDemoContext(restaurant) ? resolveAiSettings(restaurant, userId).text : undefined;
  // The public demo needs a personal key in any mode, as no server answers for it.
  if (isPublicDemo() && !own?.apiKey) {
    return fail(
      "Public Instant Demo runs locally in your browser — enter a personal session API key in Settings → AI assistant to test live AI prompts.",
      "not_configured",
    );
  }
  if (mode === "advanced" && own && !own.apiKey) {
    return fail(
      "Add a session API key in Settings → AI assistant to run AI tasks in demo mode.",
      "not_configured",
    );
  }

  const { system, prompt } = built.value;
  // The demo_ fields join only where `own` exists and the mode is advanced or the demo public.
  // Otherwise the spread adds nothing and no key is sent along.
  const request = {
    action: "run",
    restaurant_id: restaurantId,
    task,
    mode,
    trace_id: traceId,
    prompt_hash: hashAiPrompt(task, system, prompt),
    built: built.value,
    ...((mode === "advanced" || isPublicDemo()) &&
      own && {
        demo_provider: own.provider,
        demo_api_key: own.apiKey,
        demo_model: own.model,
        demo_vision_model: own.visionModel ?? "",
      }),
  };
  let reply: Response;
  try {
    // Loaded on demand, so other visitors don't download it. A failed import lands in the same
    // catch as a failed request.
    reply = isPublicDemo()
      ? await import("./answer-in-browser").then((own) => own.answerInBrowser(request))
      : await askAiGateway(request, signal);
  } catch {
    return fail("Could not reach the AI gateway. Check your internet connection.");
  }
  // A 404 from the gateway itself goes on to be classified below; one without its mark came from
  // some other server.
  if (reply.status === 404 && !isGatewayAnswer(reply)) {
    return fail("AI gateway (/ai-gateway) is not deployed on this server yet.", "not_configured");
  }
  // A proxy's HTML page becomes undefined, which leaves the status to tell what went wrong.
  const body = await reply.json().catch(() => undefined);
  if (!reply.ok || !isPlainObject(body) || body.ok !== true) {
    return classifyAiGatewayError(reply.status, body);
  }

  const text = typeof body.text === "string" ? body.text : "";
  const read = attempt(() => parseAiTaskOutput(task, text, input), "Could not parse AI output.");
  if (!read.ok) return read;
  const invented = inventedFigures(task, input, read.value);
  if (invented) return fail(invented);
  // The gateway's id wins if it sends one; a missing or empty one gives way to ours.
  const theirs = typeof body.trace_id === "string" && body.trace_id;
  return { ok: true, output: read.value, traceId: theirs || traceId };
}

function fail(message: string, reason: AiFailureReason = "error"): AiFailure {
  return { ok: false, reason, message };
}

function attempt<T>(work: () => T, otherwise: string): { ok: true; value: T } | AiFailure {
  try {
    return { ok: true, value: work() };
  } catch (error) {
    const { message } = error as Error;
    // Input errors are shown word for word. Other messages are redacted first, and an empty one is
    // replaced by the caller's sentence.
    return fail(error instanceof AiTaskInputError ? message : redactSecrets(message) || otherwise);
  }
}

async function findRestaurant(id: string): Promise<AiRestaurant> {
  // The demo environment has no row to look up, so a bare demo restaurant stands in.
  if (APP_ENV === "demo") return { id, is_demo: true, settings: {} };
  const { data } = await supabase
    .from("restaurants")
    .select("id, is_demo, settings")
    .eq("id", id)
    .maybeSingle();
  return data;
}

/** An answer with a figure that nobody calculated is withheld whole. */
function inventedFigures(task: AiTask, input: unknown, output: unknown): string | undefined {
  const { facts = [] } = input as { facts?: AiFact[] };
  const { answer, notes, insufficient } = output as Record<string, string | boolean | undefined>;
  // Names at most four figures, to keep the message short; a field that isn't text has none.
  const figuresOf = (text: unknown) =>
    typeof text === "string" ? findUncitedFigures(text, facts).slice(0, 4).join(", ") : "";
  // An answer that calls its own facts insufficient is let through unchecked.
  if ((task === "report_qa" || task === "report_question") && !insufficient) {
    const figures = figuresOf(answer);
    if (figures) {
      return `Answer withheld: the AI draft included figure(s) not present in your report facts (${figures}).`;
    }
  }
  // Of a prep suggestion only the notes are searched.
  if (task === "prep_suggestion") {
    const figures = figuresOf(notes);
    if (figures) {
      return `Prep notes withheld: the AI draft included quantities not present in your calculated prep figures (${figures}).`;
    }
  }
  return undefined;
}

export function newAiTraceId(): string {
  // Each byte becomes one base-36 character: 255 % 36 = 3 gives "3", and 46 % 36 = 10 gives "a".
  const letters = Array.from(crypto.getRandomValues(new Uint8Array(8)), (byte) =>
    (byte % 36).toString(36),
  );
  return `ai_${Date.now().toString(36)}_${letters.join("")}`;
}

/** Names the question in the quota log without telling it; who asked about which guest makes no difference. */
export function hashAiPrompt(task: string, system: string, prompt: string): string {
  // Redaction has to come before hashing: two prompts that differ only in a phone number both read
  // "[PHONE]" and share a digest.
  const text = [task, redactPersonalData(system), redactPersonalData(prompt)].join("\n");
  return bytesToHex(sha256(utf8ToBytes(text)));
}

export function redactPersonalData(text: string): string {
  // Emails go before phone numbers. Otherwise an address that starts with a long number would lose
  // that part first and its domain would stay. A phone number needs at least nine characters, so
  // small amounts survive.
  return redactSecrets(text)
    .replace(/[\w.%+-]+@[a-z\d.-]+\.[a-z]{2,}/gi, "[EMAIL]")
    .replace(/\+?\d[\d\s().-]{7,}\d/g, "[PHONE]");
}
