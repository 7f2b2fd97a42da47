import { createHmac, randomUUID } from "node:crypto";
import type { CallFunction, Environment } from "./back-end";

/** Calls what the database opens to its own server alone, which proves itself by the secret that both know. */
export function askAsRelay(call: CallFunction, secret: string) {
  return async <Answer>(environment: Environment, name: string, more = {}): Promise<Answer> => {
    const p_relay_token = randomUUID();
    const p_relay_hmac = createHmac("sha256", secret).update(p_relay_token).digest("hex");
    const args = { ...more, p_relay_token, p_relay_hmac };
    const answer = await call(environment, name, args, { signal: AbortSignal.timeout(30_000) });
    // Some do what they are asked to and have nothing to say.
    const reply = answer.status === 204 ? null : await answer.json();
    if (!answer.ok) throw new Error(reply.message);
    return reply;
  };
}
