import { hmac } from "@noble/hashes/hmac.js";
import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, randomBytes, utf8ToBytes } from "@noble/hashes/utils.js";
import { base64url } from "jose";
import { createAllowance } from "../../backend/allowance";
import { parseJson, readText, Unacceptable } from "../../backend/incoming";
import { counted, type Holding, NoRoom } from "../../backend/memory";
import { asEnvironment, type CallFunction, type Environment, json } from "../back-end";
import {
  type Action,
  AiRefusal,
  type CentralPrompt,
  type Fields,
  isUuid,
  type ManagedAi,
  readCentralPrompt,
  readClaim,
} from "./action";
import { isObject, objectIn, textIn } from "./asking";
import { listModels } from "./list-models";
import { paymentPhotoCheck, type ReadPicture } from "./payment-photo";
import { makePhoto } from "./photo";
import type { AskProvider } from "./provider-hosts";
import { redactKeys } from "./providers";
import { defaultTextModelOf, textTask } from "./text-task";
import { pollVideo, startVideo } from "./video";

type Options = {
  call: CallFunction;
  readPicture: ReadPicture;
  ask: AskProvider;
  /** Read for each request: a key takes effect as soon as the operator has written it down. */
  readManaged: () => Promise<ManagedAi>;
  /** Proves to the back end that this gateway claims a key, and no page. */
  secret: string;
  now?: () => number;
};

const LARGEST = 25 * 1024 * 1024;
/** What somebody may send before it is known who he is. */
const LARGEST_OF_STRANGERS = 64 * 1024;
/** What one person may send that is refused, or that isn't counted as usage: eight times the largest. */
const MOST_IN_VAIN = 8 * LARGEST;
/** A body is read, taken apart, put together for the provider and sent. */
const COPIES = 3;

/** Everything else is a text task. */
const ACTIONS: Record<string, Action> = {
  list_models: listModels,
  generate_image: makePhoto,
  start_video: startVideo,
  poll_video: pollVideo,
};

const HEADERS = {
  "x-ai-gateway": "1",
  // The Android wrapper's page comes from the device itself. A token speaks for the caller, and no cookie: another
  // page may ask too, and gains nothing.
  "access-control-allow-origin": "*",
  "access-control-allow-methods": "GET, POST, OPTIONS",
  "access-control-allow-headers": "Authorization, Content-Type, x-supabase-env",
  "access-control-expose-headers": "x-ai-gateway",
};

const answer = (body: Fields, status = 200) => json(status, body, HEADERS);
const refuse = (status: number, message: string, more: Fields = {}) =>
  answer({ ok: false, reason: "error", message, ...more }, status);

/** Carries AI work from the pages to the providers, so that no key reaches a browser that did not type it. */
export function aiGateway(options: Options) {
  const { call, ask, readManaged, secret, now = Date.now } = options;
  const checkPhoto = paymentPhotoCheck({ ...options, now });
  const inVain = createAllowance(MOST_IN_VAIN);
  return async (request: Request, sender?: string, holding?: Holding): Promise<Response> => {
    const hold = (bytes: number) => holding?.take(COPIES * bytes);
    const load: Load = { bytes: 0, person: "", isCounted: false };
    try {
      return await carry(request, sender, hold, load);
    } catch (error) {
      if (!(error instanceof NoRoom)) throw error;
      return refuse(429, error.message, { reason: "rate_limited" });
    } finally {
      if (load.bytes && !load.isCounted) inVain.use(load.person, load.bytes);
    }
  };

  async function carry(request: Request, sender: string | undefined, hold: Hold, load: Load) {
    if (request.method === "OPTIONS") {
      const headers = { ...HEADERS, "content-type": "application/json" };
      return new Response(null, { status: 204, headers });
    }
    const [, token] = /^bearer\s+(\S+)$/i.exec(request.headers.get("authorization") ?? "") ?? [];
    const inHeader = request.headers.get("x-supabase-env");
    const isKnown = async () => {
      const environments = inHeader ? [asEnvironment(inHeader)] : (["live", "demo"] as const);
      for (const environment of environments) {
        const ask = backEndOf(call, environment, token ?? "", sender);
        const { status } = await ask("has_restaurant_permission", {
          p_restaurant: null,
          p_key: "",
        });
        if (status === 200) return true;
      }
      return false;
    };
    const takeIn = (bytes: number) => {
      if (bytes > LARGEST_OF_STRANGERS) {
        const person = personIn(token);
        if (inVain.isUsedUp(person)) throw new NoRoom();
        Object.assign(load, { bytes, person });
      }
      hold(bytes);
    };
    const body = await readBody(request, takeIn, token ? isKnown : undefined);
    if (body instanceof Response) return body;

    const name = new URL(request.url).searchParams.get("action") || textIn(body.action);
    if (request.method === "GET" || name === "status") return describeStatus(await readManaged());
    if (request.method !== "POST") return refuse(405, "Method not allowed.");
    const environment = asEnvironment(inHeader ?? body.env);
    // Guests send these too. The back end's own token speaks for them.
    if (name === "check_payment_photo") {
      return answer(await checkPhoto(textIn(body.relay_token), environment, sender));
    }
    if (!token) return refuse(401, "Sign in is required to use AI tools.");

    const backEnd = backEndOf(call, environment, token, sender);
    const action = Object.hasOwn(ACTIONS, name) ? (ACTIONS[name] as Action) : textTask;
    const problem = action.check(body);
    if (problem) return refuse(400, problem);

    const restaurantId = textIn(body.restaurant_id).toLowerCase();
    const mode = body.mode === "advanced" ? "advanced" : "managed";
    const trace = action.trace && { trace_id: traceIdOf(body.trace_id, action.trace) };
    const credit = await takeCredit(backEnd, action, {
      body,
      restaurantId,
      mode,
      traceId: trace?.trace_id,
    });
    if ("refusal" in credit) return answer({ ...credit.refusal, ...trace }, credit.status);

    load.isCounted = Boolean(action.charge);
    const { logId, central } = credit;
    const closeUsage = (status: string, provider: string | null) =>
      logId &&
      backEnd("ai_complete_usage", { p_log_id: logId, p_status: status, p_provider: provider });
    const managed = await readManaged();
    try {
      const { reply, provider, isRunning } = await action.run({
        body,
        mode,
        isDemo: environment === "demo",
        async ask(asked) {
          const answer = await ask(asked);
          return { ...answer, body: answer.body && counted(answer.body, hold) };
        },
        managed: managed.key ? managed : null,
        async claim(group) {
          const proof = hmac(sha256, utf8ToBytes(secret), utf8ToBytes(`${restaurantId}:${group}`));
          const { json } = await backEnd("claim_ai_gateway_secret", {
            p_restaurant_id: restaurantId,
            p_group: group,
            p_relay_hmac: bytesToHex(proof),
          });
          return readClaim(json);
        },
        logId,
        central,
        now,
      });
      if (!isRunning) await closeUsage("ok", provider);
      return answer({ ok: true, ...reply, ...trace });
    } catch (error) {
      const isExpected = error instanceof AiRefusal;
      const usage = isExpected ? error.usage : { status: "error", provider: null };
      if (usage) await closeUsage(usage.status, usage.provider);
      if (!isExpected) throw error;
      return answer({ ok: false, ...error.answer, ...trace });
    }
  }
}

type Hold = (bytes: number) => void;
/** A long body, and whether the back end counts it as usage. */
type Load = { bytes: number; person: string; isCounted: boolean };

/** Whose token it is. The back end has said already that it is a true one. */
function personIn(token = "") {
  try {
    const claims = new TextDecoder().decode(base64url.decode(token.split(".")[1] ?? ""));
    return String(JSON.parse(claims).sub);
  } catch {
    return token;
  }
}

/** Strangers ask for the status and nothing else, which needs few words. */
async function readBody(
  request: Request,
  hold: Hold,
  isKnown: (() => Promise<boolean>) | undefined,
): Promise<Fields | Response> {
  if (request.method === "GET") return {};
  const length = Number(request.headers.get("content-length") ?? LARGEST);
  const tooLarge = () => refuse(413, "Uploaded file is too large (max 25 MB).");
  const unknown = () => refuse(401, "Sign in is required to use AI tools.");
  if (length > LARGEST) return tooLarge();
  if (isKnown && length > LARGEST_OF_STRANGERS && !(await isKnown())) return unknown();
  const largest = isKnown ? LARGEST : LARGEST_OF_STRANGERS;
  hold(Math.min(length, largest));
  try {
    return objectIn(parseJson(await readText(request, largest)));
  } catch (error) {
    if (!(error instanceof Unacceptable) || error.status !== 413) return {};
    return isKnown ? tooLarge() : unknown();
  }
}

function describeStatus({ provider, key, model }: ManagedAi) {
  return answer({
    ok: true,
    managed_configured: key !== "",
    provider: key ? provider : null,
    model: key ? model || defaultTextModelOf(provider) : null,
    config_hint: "deploy/ai-managed.env",
  });
}

type BackEnd = ReturnType<typeof backEndOf>;

/** Server functions, called with the rights of whoever asks. An answer that doesn't come is none. */
function backEndOf(call: CallFunction, environment: Environment, token: string, sender?: string) {
  return async (name: string, args: Fields) => {
    try {
      const signal = AbortSignal.timeout(15_000);
      const reply = await call(environment, name, args, { signal, sender, token });
      const body: unknown = await reply.json().catch(() => null);
      return { status: reply.status, json: reply.ok ? body : null, refusal: objectIn(body) };
    } catch {
      return { status: 0, json: null, refusal: {} as Fields };
    }
  };
}

type Charged = {
  body: Fields;
  restaurantId: string;
  mode: string;
  traceId?: string;
};
type Credit =
  { logId: string | null; central?: CentralPrompt | null } | { refusal: Fields; status: number };

/** Without the back end's word nobody is asked: it knows who may, and how much is left. */
async function takeCredit(backEnd: BackEnd, action: Action, asked: Charged): Promise<Credit> {
  const { body, restaurantId, mode, traceId } = asked;
  if (!action.charge) {
    // The operator's key works for those who may use AI here, also where nothing is counted.
    const asked = { p_restaurant: restaurantId, p_key: action.permission ?? "ai_tools" };
    const { json } = await backEnd("has_restaurant_permission", asked);
    if (json === true) return { logId: isUuid(body.log_id) ? textIn(body.log_id) : null };
    const message = "You do not have permission to run AI tools for this restaurant.";
    return { refusal: { ok: false, reason: "error", message }, status: 403 };
  }
  const { task, units, promptHash = null, refusal } = action.charge(body);
  const {
    status,
    json,
    refusal: refused,
  } = await backEnd("ai_consume_quota", {
    p_restaurant_id: restaurantId,
    p_task: task,
    p_units: units,
    p_mode: mode,
    p_provider: null,
    p_prompt_hash: promptHash,
    p_trace_id: traceId ?? null,
  });
  if (isObject(json) && json.ok === true) {
    return { logId: textIn(json.log_id) || null, central: readCentralPrompt(json.prompt) };
  }
  if (isObject(json) && json.ok === false) {
    const reason =
      json.reason === "quota" || json.reason === "rate_limited" ? json.reason : "error";
    const message = textIn(json.message) || "AI limit reached.";
    return { refusal: { ok: false, reason, message }, status: 200 };
  }
  const isRefused = status === 401 || status === 403 || refused.code === "42501";
  const said = isRefused ? redactKeys(textIn(refused.message)).slice(0, 600) : "";
  return { refusal: { ok: false, reason: "error", message: said || refusal }, status: 403 };
}

function traceIdOf(given: unknown, [prefix, digits]: [string, number]): string {
  const kept = textIn(given).replace(/[^\w-]/g, "");
  return kept.slice(0, 100) || prefix + bytesToHex(randomBytes(digits / 2));
}
