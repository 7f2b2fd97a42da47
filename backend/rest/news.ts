import type { Database } from "../database";
import type { Request } from "./request";

/** Functions whose callers may wait for news: the database calls out the value of this argument when there is some. */
const CALLED_OUT = new Map([
  ["qr_get_payment_transaction_status", "p_transaction_id"],
  ["online_store_get_order_status", "p_tracking_token"],
]);

/** Whoever waits holds a connection. Beyond this many the others ask again and again, as they do elsewhere. */
const MOST_WAITING = 5_000;
const LONGEST_SECONDS = 20;
/** What happened while a phone was between two questions is still news to it. */
const FRESH_MS = 5_000;

/**
 * Answers how to wait with a question that says `Prefer: wait=6`: until there is news, and for so many seconds at most.
 * A thousand phones that wait for their payments then hardly ask, and hear of them at once.
 */
export function createNews(database: Pick<Database, "listen">) {
  const waiting = new Map<string, Set<() => void>>();
  const fresh = new Map<string, ReturnType<typeof setTimeout>>();
  let count = 0;

  database.listen("news", (subject) => {
    // Without a subject anything may have been missed.
    const subjects = subject ? [subject] : [...waiting.keys()];
    for (const one of subjects) for (const go of waiting.get(one) ?? []) go();
    if (!subject) return;
    clearTimeout(fresh.get(subject));
    fresh.set(
      subject,
      setTimeout(() => fresh.delete(subject), FRESH_MS),
    );
  });

  return async (name: string, { prefer, body }: Request, gone: AbortSignal) => {
    const seconds = Math.min(Number(prefer.get("wait")), LONGEST_SECONDS);
    const subject = seconds > 0 ? subjectOf(name, body) : undefined;
    if (!subject || fresh.has(subject) || count >= MOST_WAITING || gone.aborted) return;

    const together = waiting.get(subject) ?? new Set();
    waiting.set(subject, together);
    count++;
    await new Promise<void>((resolve) => {
      const timer = setTimeout(go, seconds * 1000);
      gone.addEventListener("abort", go);
      function go() {
        clearTimeout(timer);
        gone.removeEventListener("abort", go);
        together.delete(go);
        resolve();
      }
      together.add(go);
    });
    count--;
    if (together.size === 0 && waiting.get(subject) === together) waiting.delete(subject);
  };
}

function subjectOf(name: string, body: string): string | undefined {
  const argument = CALLED_OUT.get(name);
  // The function itself says what is wrong with arguments that can't be read.
  const value = argument && new RegExp(`"${argument}"\\s*:\\s*"([0-9a-f-]{36})"`).exec(body)?.[1];
  return value || undefined;
}
