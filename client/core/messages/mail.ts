/*
 * Posts relay tokens to the web host, which delivers the mail behind each one. sendRelayEmails
 * awaits runEmailRelayJob for one token at a time and catches what it throws, so a lost connection
 * becomes one more counted failure and doesn't end the batch. The mode helpers at the end share
 * nothing with this; they reduce a stored setting to one of two choices.
 */
import { isPublicDemo } from "../backend/app-mode";
import { APP_ENV } from "../backend/environments";
import { toPublicAppUrl } from "../public-url";

export type EmailRelayResult = {
  ok: boolean;
  latency_ms?: number;
  greeting?: string;
  error?: string;
};

/** Has the web host deliver a mail that a server function has queued. A lost connection is thrown. */
export async function runEmailRelayJob(relayToken: string): Promise<EmailRelayResult> {
  if (isPublicDemo() || relayToken.startsWith("local-demo-")) {
    const greeting = "220 mail.demo.localhost ready (simulated locally in Instant Demo)";
    return { ok: true, latency_ms: 4, greeting };
  }
  const response = await fetch(toPublicAppUrl("/smtp-relay"), {
    method: "POST",
    headers: { "content-type": "application/json", "x-supabase-env": APP_ENV },
    body: JSON.stringify({ relay_token: relayToken, env: APP_ENV }),
  });
  // A body that isn't JSON, such as an HTML error page, becomes null here, and the error text is
  // then made from the HTTP status.
  const reply: Partial<EmailRelayResult> | null = await response.json().catch(() => null);
  if (!response.ok || reply?.ok !== true) {
    const error =
      reply?.error ||
      `Email relay returned HTTP ${response.status}. Ensure public/smtp-relay is deployed on your web host.`;
    return { ok: false, error, latency_ms: reply?.latency_ms };
  }
  return { ok: true, latency_ms: reply.latency_ms ?? 0, greeting: reply.greeting };
}

/** One after another: a mail server refuses who comes with many at once. */
export async function sendRelayEmails(relayTokens: readonly string[]) {
  const result = { sent: 0, failed: 0, lastError: "" };
  for (const token of relayTokens) {
    // Empty tokens count neither as sent nor as failed.
    if (!token) continue;
    const { ok, error } = await runEmailRelayJob(token).catch((failure: Error) => ({
      ok: false,
      error: failure.message,
    }));
    if (ok) result.sent++;
    else {
      result.failed++;
      result.lastError = error ?? "";
    }
  }
  return result;
}

/**
 * Case and outer spaces don't matter: " Custom " is custom, while null or any other text means
 * platform.
 */
const isCustom = (mode: unknown) => typeof mode === "string" && /^\s*custom\s*$/i.test(mode);
export const normalizeEmailMode = (mode: unknown) => (isCustom(mode) ? "custom" : "platform");
export const emailModeLabel = (mode: unknown) =>
  isCustom(mode) ? "Custom SMTP" : "Dizodad managed email";
