/*
 * Sends AI requests to the gateway and keeps track of whether it can be reached. Requests go out
 * with the user's session token if there is one, and the raw Response is left to the caller. The
 * status is held in module state: a finished answer serves for 30 seconds, and callers who ask
 * meanwhile share the probe under way.
 */
import { isPublicDemo } from "../core/backend/app-mode";
import { APP_ENV } from "../core/backend/environments";
import { supabase } from "../core/backend/supabase";
import { isPlainObject } from "../core/plain-object";
import { toPublicAppUrl } from "../core/public-url";

export const AI_GATEWAY_URL = toPublicAppUrl("/ai-gateway");

/** The gateway marks its answers: another server's "not found" page has no such header. */
export const isGatewayAnswer = ({ headers }: Response) => headers.get("x-ai-gateway") === "1";

/** One request to the gateway, in the name of who is signed in. */
export async function askAiGateway(
  body: Record<string, unknown> & { action: string },
  signal?: AbortSignal,
): Promise<Response> {
  // A failed session lookup doesn't stop the request; it goes out without an Authorization header.
  const session = await supabase.auth
    .getSession()
    .then(({ data }) => data.session)
    .catch(() => null);
  const request = {
    method: "POST",
    headers: {
      "Content-Type": "application/json",
      "x-supabase-env": APP_ENV,
      ...(session?.access_token && { Authorization: `Bearer ${session.access_token}` }),
    },
    body: JSON.stringify({ env: APP_ENV, ...body }),
    signal,
  };
  const address = `${AI_GATEWAY_URL}?action=${encodeURIComponent(body.action)}`;
  return fetch(address, request);
}

export type AiGatewayStatus = {
  checked: boolean;
  reachable: boolean;
  managedConfigured: boolean;
  provider: string | null;
  model: string | null;
};

export const UNCHECKED: AiGatewayStatus = {
  checked: false,
  reachable: false,
  managedConfigured: false,
  provider: null,
  model: null,
};
/**
 * Differs from UNCHECKED in one flag: the question was asked, and the answer was no.
 */
const UNREACHABLE = { ...UNCHECKED, checked: true };
const AI_GATEWAY_STATUS_TTL_MS = 30_000;

let cached: { at: number; value: AiGatewayStatus } | undefined;
let underWay: Promise<AiGatewayStatus> | undefined;

/**
 * Answers at once and starts no probe, so the value may be older than the 30 seconds.
 */
export const lastAiGatewayStatus = () => cached?.value ?? UNCHECKED;

/** All screens share one question; `force` asks anew. */
export async function getAiGatewayStatus(force = false): Promise<AiGatewayStatus> {
  // Returned before the cache is touched, so in the demo no probe is sent.
  if (isPublicDemo()) return UNREACHABLE;
  if (!force && cached && Date.now() - cached.at < AI_GATEWAY_STATUS_TTL_MS) return cached.value;
  if (!force && underWay) return underWay;
  const probe = probeGateway().then((value) => {
    cached = { at: Date.now(), value };
    // A forced probe may have replaced this one meanwhile; then the newer promise must stay for
    // others to share.
    if (underWay === probe) underWay = undefined;
    return value;
  });
  underWay = probe;
  return probe;
}

/**
 * Turns every failure into UNREACHABLE and so never rejects, which means underWay is always
 * cleared and a failure is cached like any other answer.
 */
async function probeGateway(): Promise<AiGatewayStatus> {
  try {
    const reply = await fetch(`${AI_GATEWAY_URL}?action=status`, {
      headers: { Accept: "application/json", "x-supabase-env": APP_ENV },
    });
    if (!reply.ok || !isGatewayAnswer(reply)) return UNREACHABLE;
    // Unreadable JSON from a genuine gateway still counts as reachable, only with nothing
    // configured.
    const body = await reply.json().catch(() => null);
    const { managed_configured, provider, model } = isPlainObject(body) ? body : {};
    return {
      checked: true,
      reachable: true,
      managedConfigured: Boolean(managed_configured),
      provider: typeof provider === "string" ? provider : null,
      model: typeof model === "string" ? model : null,
    };
  } catch {
    return UNREACHABLE;
  }
}
