import { createHmac } from "node:crypto";
import { LARGEST, readJson } from "../backend/incoming";
import { asEnvironment, type CallFunction, type Environment, json } from "./back-end";
import { type MailJob, readJob } from "./mail-message";
import { deliverMail, type Reach } from "./smtp";

type Options = {
  call: CallFunction;
  /** Proves to the back end that this relay asks, and nobody else who found a token. */
  secret: string;
  /** The name by which this computer greets mail servers. */
  name: string;
  /** Opens the way to a mail server, or refuses. `isManaged`: the operator's own, which may stand anywhere. */
  reach: (host: string, isManaged: boolean) => Reach;
};

const CORS = {
  "access-control-allow-origin": "*",
  "access-control-allow-methods": "POST, OPTIONS",
  "access-control-allow-headers": "Content-Type, x-supabase-env",
};

/** Delivers one mail that a server function has queued. The password of its server never reaches a browser. */
export function mailRelay({ call, secret, name, reach }: Options) {
  async function send(token: string, environment: Environment, sender?: string) {
    const proof = {
      p_relay_token: token,
      p_relay_hmac: createHmac("sha256", secret).update(token).digest("hex"),
    };
    const ask = (what: string, more = {}) =>
      call(
        environment,
        `${what}_outbound_email_relay_job`,
        { ...proof, ...more },
        { signal: AbortSignal.timeout(15_000), sender },
      );

    let job: MailJob;
    try {
      const answer = await ask("claim");
      const claimed = await answer.json().catch(() => null);
      if (!answer.ok) return refuse(claimed?.message || "Failed to claim SMTP relay job");
      const read = readJob(claimed);
      if (!read) return refuse("Invalid SMTP job payload");
      job = read;
    } catch (error) {
      return refuse((error as Error).message || "Failed to claim SMTP relay job");
    }

    const start = performance.now();
    const latency = () => Math.round(performance.now() - start);
    // The mail is on its way or lost, whatever becomes of this message.
    const complete = (p_ok: boolean, p_error: string | null) =>
      ask("complete", { p_ok, p_error }).catch(() => null);
    try {
      const greeting = await deliverMail(job, name, reach(job.host, job.isManaged));
      const latency_ms = latency();
      await complete(true, null);
      return json(200, { ok: true, latency_ms, greeting }, CORS);
    } catch (error) {
      const latency_ms = latency();
      const { message } = error as Error;
      await complete(false, message);
      return json(400, { ok: false, latency_ms, error: message }, CORS);
    }
  }

  async function answer(request: Request, sender?: string): Promise<Response> {
    if (request.method === "OPTIONS") return new Response(null, { status: 204, headers: CORS });
    if (request.method !== "POST") return refuse("Method not allowed", 405);
    const body = (await readJson(request, LARGEST.account).catch(() => null)) as Record<
      string,
      unknown
    > | null;
    const token = typeof body?.relay_token === "string" ? body.relay_token.trim() : "";
    if (!token) return refuse("Missing relay_token");
    return send(token, asEnvironment(request.headers.get("x-supabase-env") ?? body?.env), sender);
  }
  return { answer, send };
}

const refuse = (error: string, status = 400) => json(status, { ok: false, error }, CORS);
