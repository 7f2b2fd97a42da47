import { askAsRelay } from "./ask-as-relay";
import type { CallFunction, Environment } from "./back-end";
import { doneSoon } from "./patience";

type News = { p_order: string; p_step: string };

/** Tells delivery partners what has become of their orders. Answers how many there were to tell. */
export function partnerNews(call: CallFunction, secret: string) {
  const ask = askAsRelay(call, secret);

  /** The next step of an order waits until the partner knows the one before. */
  async function tellAll(environment: Environment): Promise<number> {
    const due = await ask<News[]>(environment, "due_partner_news");
    // Beside each other: one partner who doesn't answer must not keep the others waiting.
    const telling = due.map((news) => ask<boolean>(environment, "tell_partner", news));
    const told = await doneSoon("Telling a delivery partner", telling);
    return due.length + (told.includes(true) ? await tellAll(environment) : 0);
  }
  return tellAll;
}
