import { createHmac, randomUUID } from "node:crypto";
import type { CallFunction, Environment } from "./back-end";

type News = { p_order: string; p_step: string };

/** Tells delivery partners what has become of their orders. Answers how many there were to tell. */
export function partnerNews(call: CallFunction, secret: string) {
  async function ask<Answer>(environment: Environment, name: string, more = {}): Promise<Answer> {
    const p_relay_token = randomUUID();
    const p_relay_hmac = createHmac("sha256", secret).update(p_relay_token).digest("hex");
    const args = { ...more, p_relay_token, p_relay_hmac };
    const answer = await call(environment, name, args, { signal: AbortSignal.timeout(30_000) });
    if (!answer.ok) throw new Error(await answer.text());
    return (await answer.json()) as Answer;
  }

  /** The next step of an order waits until the partner knows the one before. */
  async function tellAll(environment: Environment): Promise<number> {
    const due = await ask<News[]>(environment, "due_partner_news");
    // Beside each other: one partner who doesn't answer must not keep the others waiting.
    const told = await Promise.allSettled(
      due.map((news) => ask<boolean>(environment, "tell_partner", news)),
    );
    const hasMore = told.some((one) => one.status === "fulfilled" && one.value);
    return due.length + (hasMore ? await tellAll(environment) : 0);
  }
  return tellAll;
}
